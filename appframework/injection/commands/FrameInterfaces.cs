namespace Orvane.Injection;

// What plain objects implement to hear of frames, once their container has an EventCallerContainerExtension.

public interface IUpdatable
{
    /// <summary>Each frame, unless the game's time stands still.</summary>
    void Update();
}

public interface ILateUpdatable
{
    /// <summary>After the updates of each frame, unless the game's time stands still.</summary>
    void LateFrameUpdate();
}

public interface IFixedUpdatable
{
    void FixedStepUpdate();
}

public interface IFocusable
{
    void OnFocusChanged(bool hasFocus);
}

public interface IPausable
{
    void OnPauseChanged(bool isPaused);
}

public interface IQuitable
{
    void OnQuitting();
}
