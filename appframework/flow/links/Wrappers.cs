/*
 * Adapters that give running states and links the interfaces which graphs also have, so tools can
 * read both alike. The properties ask the wrapped state again at each read, so a wrapper doesn't
 * go stale.
 */
namespace Orvane.Flow;

/// <summary>A running child as tools see it.</summary>
internal sealed class InnerStateWrapper(State state) : IInspectableInnerState
{
    public string Name => state.Name;

    public string Guid => state.Guid;

    public int NumInputs => state.NumInputs;

    public int NumOutputs => state.NumOutputs;

    public IReadOnlyList<IInspectablePort> InputPorts => state.InputPorts;

    public IReadOnlyList<IInspectablePort> OutputPorts => state.OutputPorts;

    public IReadOnlyList<IInspectableLink> OutputLinks => state.OutputLinks;

    public IInspectableState RuntimeStateReference => state;
}

/// <summary>A link between running states as tools see it.</summary>
internal sealed class LinkWrapper(Link link, int sourcePoint) : IInspectableLink
{
    /// <summary>
    /// A link to input port 3 of state G gives G; one to an output port of the parent gives an
    /// empty text.
    /// </summary>
    public string TargetGuid => link.TargetPointIsEntry ? link.TargetState.Guid : "";

    public bool TargetIsParent => !link.TargetPointIsEntry;

    /// <summary>
    /// Passed in separately, because a Link knows only its target end.
    /// </summary>
    public int SourcePoint => sourcePoint;

    public int TargetPoint => link.TargetPoint;

    public LinkType LinkType => link.LinkType;
}
