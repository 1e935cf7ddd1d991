namespace Zell.Engine.Transport;

/// <summary>What is promised of a message on its way.</summary>
public enum Pipeline
{
    /// <summary>It may be lost, doubled or overtaken.</summary>
    Unreliable,

    /// <summary>It arrives once and in order.</summary>
    Reliable,
}
