using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>
/// The links of a flow name the ports that they join, so that everybody can read where a key leads. The game knows ports by their
/// numbers: those take the place of the names.
/// </summary>
/// <param name="files">All content, as states are described in files of their own.</param>
internal sealed class FlowLinks(IReadOnlyCollection<SourceFile> files)
{
    private const string Inputs = "inputPorts";
    private const string Outputs = "outputPorts";

    public void WriteOut(SourceFile flow)
    {
        RefuseEqual(flow, "innerStates", "guid");
        RefuseEqual(flow, Inputs, "id");
        RefuseEqual(flow, Inputs, "name");
        RefuseEqual(flow, Outputs, "id");
        RefuseEqual(flow, Outputs, "name");

        var numbers = new Dictionary<JsonValue, string>();
        foreach (var link in ItemsOf(flow.Json, "inputLinks"))
        {
            Number(link, "sourcePoint", Inputs, () => flow);
            Number(link, "targetPoint", Inputs, () => TargetOf(link, flow));
        }

        foreach (var state in ItemsOf(flow.Json, "innerStates"))
        {
            foreach (var link in ItemsOf(state, "outgoingLinks"))
            {
                var leaves = link.Find("targetIsParent")?.ToString() == "true";
                Number(link, "sourcePoint", Outputs, () => DescriptionOf(state));
                Number(link, "targetPoint", leaves ? Outputs : Inputs, () => leaves ? flow : TargetOf(link, flow));
            }
        }

        flow.Replace(numbers);

        void Number(JsonValue link, string end, string ports, Func<SourceFile?> findState) => flow.Try(() =>
        {
            // Some number must stand there, or who reads on finds a mistake that nobody made.
            numbers[link[end]] = "0";
            numbers[link[end]] = findState() is { } state ? NumberOf(link[end], state, ports) : "0";
        });
    }

    /// <summary>Links could mean only the first of them.</summary>
    private static void RefuseEqual(SourceFile flow, string list, string member)
    {
        var known = new HashSet<string>();
        foreach (var name in ItemsOf(flow.Json, list).Select(item => item.Find(member)).OfType<JsonValue>())
        {
            if (!known.Add(name.ToString()))
            {
                flow.Report(name.Error($"Two {list} have the {member} {name}. Each needs its own."));
            }
        }
    }

    private SourceFile? TargetOf(JsonValue link, SourceFile flow)
    {
        var (name, states) = (link["targetGuid"], ItemsOf(flow.Json, "innerStates"));
        return Find(states, "guid", name) is { } state
            ? DescriptionOf(state)
            : throw name.Error($"There is no state {name} here to link to. There are {NamesOf(states, "guid")}.");
    }

    /// <summary>The file with the ports of a state; nothing if there is none, which is told of every key that leads nowhere.</summary>
    private SourceFile? DescriptionOf(JsonValue state)
    {
        var reference = state["referencedStateRef"];
        var key = (reference.Find("stateDescription") ?? reference["stateDescriptionAddress"]).AsText();
        return files.FirstOrDefault(file => (file.Key == key || file.Guid == key) && file.IsJson);
    }

    private static string NumberOf(JsonValue name, SourceFile state, string list)
    {
        var ports = state.Json[list].Items;
        return Find(ports, "name", name) is { } port
            ? port["id"].ToString()
            : throw name.Error($"'{state.Key}' has no {name} among its {list}. There are {NamesOf(ports, "name")}.");
    }

    private static IReadOnlyList<JsonValue> ItemsOf(JsonValue json, string list) => json.Find(list)?.Items ?? [];

    private static JsonValue? Find(IEnumerable<JsonValue> items, string member, JsonValue value) =>
        items.FirstOrDefault(item => item[member].ToString() == value.ToString());

    private static string NamesOf(IEnumerable<JsonValue> items, string member) =>
        string.Join(", ", items.Select(item => item[member]));
}
