/*
 * Checks which entities the local controls drive. A test wakes initializers with their controls
 * already set, creates entities that hold a PlayerInputComponent with or without a mark, presses W
 * on the runtime's keyboard and runs one frame. The throttle read back afterwards tells whose
 * input was written.
 */
using Zell.Clankers.Input;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Input;

public sealed class LocalInputTests : IDisposable
{
    private readonly Runtime runtime = new();

    private EntityManager Entities => runtime.DefaultWorld.Entities;

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void TheFirstControlsDriveWhatIsMarked()
    {
        AddAsleep<PlayerInputSystemInitializer>(first => first.controlShemeManager = Controls());
        // This manager has no schemes, so if the second initializer took over, the marked entity
        // would read 0 instead of 1.
        AddAsleep<PlayerInputSystemInitializer>(second => second.controlShemeManager = new ControlSchemeManagerBehaviour());
        var (driven, other) = (Create(new LocalPlayerFlag()), Entities.Create());
        // Without a LocalPlayerFlag the input component alone must not be driven, so its throttle
        // stays 0.
        Entities.Add<PlayerInputComponent>(other);
        runtime.Devices.Keyboard.Press(Key.W);
        runtime.RunFrame(0.1f);
        Assert.Equal((1, 0), (ThrottleOf(driven), ThrottleOf(other)));
    }

    [Fact]
    public void EachLocalPlayerHasHisOwnControls()
    {
        AddAsleep<MultiPlayerInputSystemInitializer>(players => players.controlShemeManager = [Controls()]);
        // The id is an index into the controls: 0 finds the only entry, 1 finds none and stays at
        // 0. Creating id 1 first rules out that creation order decides.
        var (first, second) = (Create(new LocalPlayerIdComponent { Value = 1 }), Create(new LocalPlayerIdComponent { Value = 0 }));
        runtime.Devices.Keyboard.Press(Key.W);
        runtime.RunFrame(0.1f);
        Assert.Equal((0, 1), (ThrottleOf(first), ThrottleOf(second)));
    }

    /// <summary>
    /// The scheme is added to the manager's own, still inactive object. The manager is awake before
    /// an enclosing AddAsleep activates its initializer.
    /// </summary>
    private static ControlSchemeManagerBehaviour Controls() =>
        AddAsleep<ControlSchemeManagerBehaviour>(manager => manager.controlSchemes = [manager.Owner.Add<KeyboardControlScheme>()]);

    /// <summary>Sets fields as content does: before the behaviour wakes up.</summary>
    private static T AddAsleep<T>(Action<T> fill) where T : Behaviour, new()
    {
        var owner = new SceneObject(typeof(T).Name) { IsActive = false };
        var behaviour = owner.Add<T>();
        fill(behaviour);
        owner.SetActive(true);
        return behaviour;
    }

    private Entity Create<T>(T mark) where T : struct, IComponent
    {
        var entity = Entities.Create();
        Entities.Add<PlayerInputComponent>(entity);
        Entities.Add(entity, mark);
        return entity;
    }

    private float ThrottleOf(Entity entity) => Entities.Read<PlayerInputComponent>(entity).input.Throttle;
}
