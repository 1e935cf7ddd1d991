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
