namespace Orvane.Flow;

// The common look of running states and of the graphs they are built from, for tools.

public interface IInspectableState
{
    string Guid { get; }

    string Name { get; }

    int NumInputs { get; }

    int NumOutputs { get; }

    IReadOnlyList<IInspectableInnerState> InnerStates { get; }

    /// <summary>Links from the state's own input ports to its children.</summary>
    IReadOnlyList<IInspectableLink> InputLinks { get; }

    IReadOnlyList<IInspectablePort> InputPorts { get; }

    IReadOnlyList<IInspectablePort> OutputPorts { get; }

    StateStatus CurrentStatus { get; }

    string GetInputName(int index);

    string GetOutputName(int index);
}

/// <summary>A state placed inside another.</summary>
public interface IInspectableInnerState
{
    string Name { get; }

    string Guid { get; }

    IReadOnlyList<IInspectableLink> OutputLinks { get; }

    /// <summary>The state itself, or none while it is not loaded.</summary>
    IInspectableState? RuntimeStateReference { get; }
}

public interface IInspectableLink
{
    /// <summary>The state that the link leads to; empty if that is the parent.</summary>
    string TargetGuid { get; }

    bool TargetIsParent { get; }

    /// <summary>The identities of the ports at both ends.</summary>
    int SourcePoint { get; }

    int TargetPoint { get; }

    LinkType LinkType { get; }
}

public interface IInspectablePort
{
    /// <summary>What links refer to; signals use the index of the port.</summary>
    int Id { get; }

    string Name { get; }
}
