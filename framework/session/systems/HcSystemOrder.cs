namespace Zell.Halcyon.Session;

/// <summary>The published order of the framework's own systems, for sessions that bring no order of their own.</summary>
public static class HcSystemOrder
{
    public static IReadOnlyList<Type> Framework { get; } =
    [
        typeof(HcPlayerInputSystem),
    ];
}
