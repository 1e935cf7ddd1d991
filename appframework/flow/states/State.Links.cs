namespace Orvane.Flow;

public partial class State
{
    /// <summary>The links from each input port to children, by the identity of the port.</summary>
    private readonly Dictionary<int, List<Link>> inLinks = [];

    /// <summary>The links from each output port to siblings and to output ports of the parent.</summary>
    private readonly Dictionary<int, List<Link>> outLinks = [];

    public IReadOnlyList<IInspectablePort> InputPorts
    {
        get => field ??= SourceDescription is null ? [] : [.. SourceDescription.InputPorts];
        set;
    }

    public IReadOnlyList<IInspectablePort> OutputPorts
    {
        get => field ??= SourceDescription is null ? [] : [.. SourceDescription.OutputPorts];
        set;
    }

    public IReadOnlyList<IInspectableInnerState> InnerStates => [.. childStates.Select(child => new InnerStateWrapper(child))];

    public IReadOnlyList<IInspectableLink> InputLinks => Inspect(inLinks);

    internal IReadOnlyList<IInspectableLink> OutputLinks => Inspect(outLinks);

    /// <summary>What the logic has asked for and is still to happen.</summary>
    internal Directive? PendingDirective => directiveRequest?.Directive;

    public static void AddLink(Dictionary<int, List<Link>> linkDictionary, int portId, Link link)
    {
        if (!linkDictionary.TryGetValue(portId, out var links))
        {
            linkDictionary.Add(portId, links = []);
        }

        links.Add(link);
    }

    /// <summary>Sends what arrives at an input port of this state on to a child.</summary>
    public void LinkChildToInPoint(State childState, int parentInPortId, int childInPortId, LinkType linkType) =>
        AddLink(inLinks, parentInPortId, new Link(childState, childInPortId, true, linkType));

    /// <summary>Makes this state leave through an output port when a child sends a signal.</summary>
    public void LinkChildToOutPoint(State childState, int parentOutPortId, int childOutPortId, LinkType linkType) =>
        AddLink(childState.outLinks, childOutPortId, new Link(this, parentOutPortId, false, linkType));

    /// <summary>Lets one child enter another.</summary>
    public void LinkChildToChild(State sourceState, int outPortId, State destinationState, int inPortId, LinkType linkType) =>
        AddLink(sourceState.outLinks, outPortId, new Link(destinationState, inPortId, true, linkType));

    /// <summary>Sends a signal through an output port at the end of this frame's update. Only the last one of a frame counts.</summary>
    public void SendSignal(int outPortIndex) =>
        directiveRequest = new Request(GetOutputDirective(OutputPorts[outPortIndex].Id), outPortIndex);

    /// <summary>Sends a signal through the output port of that name; nothing if there is none.</summary>
    public void SendSignal(string outPointName)
    {
        for (var i = 0; i < OutputPorts.Count; i++)
        {
            if (OutputPorts[i].Name == outPointName)
            {
                SendSignal(i);
                return;
            }
        }
    }

    /// <summary>Whether a signal through the port makes the state leave.</summary>
    public Directive GetOutputDirective(int portId)
    {
        if (outLinks.TryGetValue(portId, out var links))
        {
            foreach (var link in links)
            {
                if (link.LinkType == LinkType.Transition)
                {
                    return Directive.Exit;
                }
            }

            return Directive.SignalOut;
        }

        return Directive.Exit;
    }

    public string GetInputName(int index) =>
        index < 0 ? "None" : SourceDescription?.GetInputName(index) ?? $"Input {index}";

    public string GetOutputName(int index) =>
        index < 0 ? "None" : SourceDescription?.GetOutputName(index) ?? $"Output {index}";

    public string GetPointNameFromSignal(Directive signal, int portIndex) => signal switch
    {
        Directive.LoadRecursive or Directive.Unload or Directive.SignalIn => GetInputName(portIndex),
        Directive.SignalOut or Directive.Exit => GetOutputName(portIndex),
        _ => "Unknown",
    };

    private static IReadOnlyList<IInspectableLink> Inspect(Dictionary<int, List<Link>> links) =>
        [.. links.SelectMany(port => port.Value.Select(link => new LinkWrapper(link, port.Key)))];

    private static List<Link>? LinksAt(Dictionary<int, List<Link>> links, IReadOnlyList<IInspectablePort> ports, int portIndex) =>
        portIndex >= 0 && portIndex < ports.Count ? links.GetValueOrDefault(ports[portIndex].Id) : null;

    private static int IndexOf(IReadOnlyList<IInspectablePort> ports, int portId)
    {
        for (var i = 0; i < ports.Count; i++)
        {
            if (ports[i].Id == portId)
            {
                return i;
            }
        }

        return -1;
    }

    private void SendInSignalViaPoint(Dictionary<int, List<Link>> linkIndex, int portIndex)
    {
        if (LinksAt(linkIndex, InputPorts, portIndex) is not { } links)
        {
            return;
        }

        foreach (var link in links)
        {
            if (link.TargetPointIsEntry)
            {
                link.TargetState.IssueStateDirective(Directive.SignalIn, IndexOf(link.TargetState.InputPorts, link.TargetPoint));
            }
        }
    }

    private void SendOutSignalViaPoint(Dictionary<int, List<Link>> linkIndex, int portIndex)
    {
        if (LinksAt(linkIndex, OutputPorts, portIndex) is not { } links)
        {
            return;
        }

        foreach (var link in links)
        {
            if (link.TargetPointIsEntry)
            {
                link.TargetState.IssueStateDirective(Directive.SignalIn, IndexOf(link.TargetState.InputPorts, link.TargetPoint));
            }
            else
            {
                link.TargetState.IssueStateDirective(Directive.Exit, IndexOf(link.TargetState.OutputPorts, link.TargetPoint));
            }
        }
    }
}
