namespace Zell.Clankers.Backend.Limits;

/// <summary>Somebody asks for more than is good for the others. Answered with 429 and the time to wait.</summary>
internal sealed class TooManyException(TimeSpan wait) : Exception("Too many requests.")
{
    public TimeSpan Wait { get; } = wait;
}
