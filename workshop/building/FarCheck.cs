using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Refuses what a slip of the keyboard has made kilometres large: building it would take all memory of the machine.</summary>
internal static class FarCheck
{
    private const float Furthest = 2000;

    /// <summary>The JSON, if no number in it is too large for a length or a place.</summary>
    public static JsonValue Pass(JsonValue json)
    {
        if (json.IsNumber && MathF.Abs(json.AsFloat()) > Furthest)
        {
            throw json.Error($"{json} is too much: nothing is larger or further away than {Furthest} m.");
        }

        foreach (var part in json.Items.Concat(json.Members.Select(member => member.Value)))
        {
            Pass(part);
        }

        return json;
    }
}
