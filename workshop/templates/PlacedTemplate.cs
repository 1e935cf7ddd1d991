using System.Numerics;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>An entity of a level, made from a template: where it stands, and the values that the template asks for.</summary>
internal sealed class PlacedTemplate(JsonValue json)
{
    private static readonly string[] OwnMembers = ["template", "name", "at", "turn", "single"];

    /// <summary>Its key.</summary>
    public string Template { get; } = json["template"].AsText();

    public Vector3 At { get; } = new(json["at"].AsFloats(3));

    /// <summary>Degrees to the right.</summary>
    public float Turn { get; } = json.Find("turn")?.AsFloat() ?? 0;

    /// <summary>In a level with twins: there is only this one.</summary>
    public bool Single { get; } = json.Find("single")?.AsBool() ?? false;

    /// <summary>What other entities of the level call it; may be nothing.</summary>
    public string? Name { get; } = json.Find("name")?.AsText();

    public IReadOnlyDictionary<string, JsonValue> Values { get; } =
        json.Members.Where(member => !OwnMembers.Contains(member.Key)).ToDictionary(member => member.Key, member => member.Value);

    public JsonValue Json => json;
}
