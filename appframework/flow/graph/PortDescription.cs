using Zell.Engine.Content;

namespace Orvane.Flow;

[Authored]
public sealed class PortDescription : IInspectablePort
{
    public int Id { get; set; }

    public string Name { get; set; } = "";
}

/// <summary>A way from a port to another one.</summary>
[Authored]
public sealed class LinkDescription : IInspectableLink
{
    /// <summary>The inner state that the link leads to.</summary>
    public string TargetGuid { get; set; } = "";

    /// <summary>Whether the link leads to an output port of the containing state instead.</summary>
    public bool TargetIsParent { get; set; }

    public int SourcePoint { get; set; }

    public int TargetPoint { get; set; }

    public LinkType LinkType { get; set; }
}

[Authored]
public sealed class StringPair
{
    public string Key { get; set; } = "";

    public string Value { get; set; } = "";
}
