namespace Orvane.Injection;

/// <summary>Finds bindings that need each other, which would be built into each other for ever.</summary>
internal static class BindingCircle
{
    /// <summary>The bindings whose objects are being built on this thread, in any container.</summary>
    [ThreadStatic]
    private static List<BindingInfo>? underConstruction;

    public static void Enter(BindingInfo binding)
    {
        var path = underConstruction ??= [];
        var start = path.IndexOf(binding);
        if (start >= 0)
        {
            var names = path.Skip(start).Append(binding).Select(member => $"\"{member.GetValueType()}\"");
            throw new InjectorException($"These types need each other, so none of them can be built first: {string.Join(", ", names)}.");
        }

        path.Add(binding);
    }

    public static void Leave() => underConstruction!.RemoveAt(underConstruction.Count - 1);
}
