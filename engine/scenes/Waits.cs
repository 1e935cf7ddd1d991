namespace Zell.Engine.Scenes;

/// <summary>Yielded by a step routine: goes on after so many game seconds. One object may be yielded again and again.</summary>
public sealed record WaitSeconds(float Seconds);

/// <summary>Yielded by a step routine: goes on in the first frame after the next fixed step.</summary>
public sealed class WaitFixedStep
{
    public static readonly WaitFixedStep Next = new();
}
