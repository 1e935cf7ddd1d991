using System.Collections;
using Zell.Engine.Content;

namespace Orvane.Core;

/// <summary>A step of the program's start. Which steps there are, and in which order, is content.</summary>
public abstract class StartupInitializer : DataAsset
{
    public event Action? OnInitialized;

    /// <summary>Brings what went wrong.</summary>
    public event Action<string>? OnInitializationError;

    public event Action? OnWillBeDestroyed;

    public event Action? OnDestroyed;

    /// <summary>The step ended well.</summary>
    public bool IsInitialized { get; private set; }

    public bool HasFailedToInitialize { get; private set; }

    /// <summary>Does the step: at once, or in the routine that it returns.</summary>
    public abstract IEnumerator? Init();

    /// <summary>Undoes the step when the program ends.</summary>
    public virtual void Destroy()
    {
    }

    protected internal void InitializedInstance()
    {
        IsInitialized = true;
        OnInitialized?.Invoke();
    }

    /// <summary>Says that the step failed. The steps behind it are not started.</summary>
    protected internal void NotifyInitializationError(string errorMessage)
    {
        HasFailedToInitialize = true;
        OnInitializationError?.Invoke(errorMessage);
    }

    protected internal void WillDestroyInstance()
    {
        OnWillBeDestroyed?.Invoke();
        IsInitialized = false;
        HasFailedToInitialize = false;
    }

    protected internal void DestroyedInstance() => OnDestroyed?.Invoke();
}
