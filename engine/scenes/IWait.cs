namespace Zell.Engine.Scenes;

/// <summary>What a step routine yields to sleep until something has happened. It is asked once a frame.</summary>
public interface IWait
{
    bool KeepWaiting { get; }
}
