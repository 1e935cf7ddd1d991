/*
 * Sits on a scene object and turns the engine's callbacks into calls on the extension's lists,
 * which resolved objects and kept-alive commands fill. The extension creates this behaviour and
 * must set Extension before the first callback.
 */
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Injection;

/// <summary>Passes the frame on to the objects of an <see cref="EventCallerContainerExtension"/>.</summary>
internal sealed class EventCallerBehaviour : Behaviour
{
    private const float NoTime = 1e-8f;

    /// <summary>Who is called in this frame.</summary>
    private readonly List<IUpdatable> updated = [];

    internal EventCallerContainerExtension Extension { get; set; } = null!;

    /// <summary>
    /// Read again before each member, so that once the delta time falls below the limit the rest of
    /// the frame's calls are left out.
    /// </summary>
    private static bool StandsStill => Runtime.Current.Time.DeltaTime < NoTime;

    protected override void OnUpdate()
    {
        // A command may end itself or others, which takes them off the list.
        updated.Clear();
        updated.AddRange(Extension.Updateable);
        foreach (var member in updated)
        {
            // If A, B and C are listed and A releases B, B is skipped and C is still called.
            // Members added meanwhile wait for the next frame.
            if (!StandsStill && Extension.Updateable.Contains(member))
            {
                member.Update();
            }
        }
    }

    protected override void OnLateUpdate()
    {
        // The count is read on each turn, so an object resolved during the loop is called in the
        // same pass.
        for (var i = 0; i < Extension.LateUpdateable.Count && !StandsStill; i++)
        {
            Extension.LateUpdateable[i].LateFrameUpdate();
        }
    }

    protected override void OnFixedUpdate()
    {
        for (var i = 0; i < Extension.FixedUpdateable.Count; i++)
        {
            Extension.FixedUpdateable[i].FixedStepUpdate();
        }
    }

    protected override void OnFocusChanged(bool hasFocus)
    {
        for (var i = 0; i < Extension.Focusable.Count; i++)
        {
            Extension.Focusable[i].OnFocusChanged(hasFocus);
        }
    }

    protected override void OnPauseChanged(bool isPaused)
    {
        for (var i = 0; i < Extension.Pausable.Count; i++)
        {
            Extension.Pausable[i].OnPauseChanged(isPaused);
        }
    }

    protected override void OnQuit()
    {
        for (var i = 0; i < Extension.Quitable.Count; i++)
        {
            Extension.Quitable[i].OnQuitting();
        }
    }

    /// <summary>
    /// Unregistering the extension disposes too, but DisposeAll empties the list as it goes, so a
    /// second run finds only what is left.
    /// </summary>
    protected override void OnDestroy() => Extension.DisposeAll();
}
