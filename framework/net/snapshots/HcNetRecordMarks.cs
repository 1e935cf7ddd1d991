namespace Zell.Halcyon.Net;

/// <summary>Marks what a client knows by itself, so that it stays at home when the record around it is sent.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class UnsentAttribute : Attribute;

/// <summary>Marks a field that as a rule is another one of the record in coarser steps, and then costs next to nothing.</summary>
/// <param name="source">The other field, which has as many numbers.</param>
/// <param name="coarser">How many of its steps make one.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FollowsFromAttribute(string source, int coarser) : Attribute
{
    public string Source => source;

    public int Coarser => coarser;
}

/// <summary>Marks where a body is. That follows from where it was, and how fast it moved since.</summary>
/// <param name="velocity">The field that says how fast, in thousandths a second.</param>
/// <param name="rotation">The field that says how it is turned.</param>
/// <param name="finer">How many steps of the place make a thousandth.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MovedByAttribute(string velocity, string rotation, int finer) : Attribute
{
    public string Velocity => velocity;

    public string Rotation => rotation;

    public int Finer => finer;

    /// <summary>The field with the point about which the body turns, in thousandths of its own space; none if that is its place.</summary>
    public string? Center { get; init; }
}

/// <summary>Marks how a body is turned. That follows from how it was turned, and how fast it spun since.</summary>
/// <param name="spin">The field that says how fast, in thousandths a second.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TurnedByAttribute(string spin) : Attribute
{
    public string Spin => spin;
}
