using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>The one behaviour of its kind in a program. A destroyed one counts as absent.</summary>
internal sealed class SingleBehaviour<T>
    where T : Behaviour, new()
{
    private readonly PerEngine<Slot> slot = new();

    public T? Instance
    {
        get => slot.Value.Behaviour.OrNull();
        set => slot.Value.Behaviour = value;
    }

    /// <summary>Finds the behaviour or makes it, on an object of that name which outlives all scenes.</summary>
    public T GetOrCreate(string objectName)
    {
        if (Instance is not { } instance)
        {
            var home = new SceneObject(objectName);
            home.MoveTo(Runtime.Current.Scenes.Lasting);
            Instance = instance = home.Add<T>();
        }

        return instance;
    }

    private sealed class Slot
    {
        public T? Behaviour { get; set; }
    }
}
