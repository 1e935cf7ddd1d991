using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>How one kind of stun is seen.</summary>
[Authored]
public sealed class StunnedStateVisuals
{
    public StunnedStateConfiguration stunnedStateLogic = null!;

    public GenericGadgetVisualsEventData shown = new();

    internal int Id { get; set; }
}

/// <summary>Shows on a vehicle how it is stunned, so that everybody can tell from afar.</summary>
public sealed class StunnedTargetVisuals : Behaviour
{
    public StunnedStateVisuals[] states = [];

    public void OnStartStunnedState(int currentStunnedStateId) => Find(currentStunnedStateId)?.shown.Start();

    public void OnEndStunnedState(int currentStunnedStateId) => Find(currentStunnedStateId)?.shown.Stop();

    public void UpdateStunnedState(int currentStunnedStateId, float timeRemainingStunned)
    {
    }

    protected override void OnAwake()
    {
        foreach (var state in states)
        {
            state.Id = state.stunnedStateLogic.GetId();
            state.shown.Init();
        }
    }

    protected override void OnUpdate()
    {
        foreach (var state in states)
        {
            state.shown.Update(Runtime.Current.Time.DeltaTime);
        }
    }

    private StunnedStateVisuals? Find(int id)
    {
        foreach (var state in states)
        {
            if (state.Id == id)
            {
                return state;
            }
        }

        return null;
    }
}
