namespace Orvane.Flow;

/// <summary>Tells tools what loads a class, and which of its fields a state's configuration fills.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrvaneBindableAttribute : Attribute
{
    public Type? LoadableType { get; set; }

    public string LoadableContextToBindTo { get; set; } = "";

    public string SceneObjectStateConfig { get; set; } = "";

    public StringPair[] UsableFieldBinders { get; private set; } = [];

    /// <summary>The same pairs as texts, "key,value", as an attribute can write them.</summary>
    public string[] FieldBindingPairs
    {
        get => [.. UsableFieldBinders.Select(pair => $"{pair.Key},{pair.Value}")];
        set => UsableFieldBinders =
        [
            .. value.Select(text => text.Split(','))
                .Where(parts => parts.Length == 2)
                .Select(parts => new StringPair { Key = parts[0], Value = parts[1] }),
        ];
    }
}
