using Zell.Engine.Content;

namespace Orvane.Flow;

/// <summary>A state's place inside another.</summary>
[Authored]
public sealed class InnerStateDescription : IInspectableInnerState
{
    /// <summary>The identity of the place, to which links refer.</summary>
    public string Guid { get; set; } = System.Guid.NewGuid().ToString();

    /// <summary>The graph of the state that is placed here.</summary>
    public StateDescriptionReference ReferencedStateRef { get; set; } = new();

    public string Name { get; set; } = "";

    /// <summary>Whether the state loads as soon as its parent does, and stays loaded as long.</summary>
    public bool LoadOnParentEnter { get; set; }

    public bool InheritAllParentStateConfig { get; set; }

    public List<LinkDescription> OutgoingLinks { get; set; } = [];

    public List<StateConfigItem> StateConfig { get; set; } = [];

    /// <summary>Which configuration of the containing state this one takes over (key), and under which name (value).</summary>
    public List<StringPair> InheritanceAliases { get; set; } = [];

    IReadOnlyList<IInspectableLink> IInspectableInnerState.OutputLinks => [.. OutgoingLinks];

    IInspectableState? IInspectableInnerState.RuntimeStateReference => ReferencedStateRef.LoadedStateDescription;
}
