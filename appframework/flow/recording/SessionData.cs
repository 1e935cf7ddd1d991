using System.Runtime.Serialization;

namespace Orvane.Flow;

/// <summary>A recording: the states of a machine and what happened to them.</summary>
public sealed class SessionData
{
    [DataMember(Name = "m_tree")]
    public List<HierarchyElement> Tree = [];

    [DataMember(Name = "m_log")]
    public LogRecord Log = new();
}

/// <summary>A running state as recordings keep it.</summary>
public sealed class HierarchyElement
{
    /// <summary>The state of this run.</summary>
    [DataMember(Name = "id")]
    public string Id = "";

    /// <summary>The graph that it was built from.</summary>
    [DataMember(Name = "aid")]
    public string? AssetId;

    /// <summary>Its place in the graph of its parent.</summary>
    [DataMember(Name = "iid")]
    public string? InnerStateId;

    [DataMember(Name = "name")]
    public string Name = "";

    [DataMember(Name = "parent")]
    public string? Parent;

    [DataMember(Name = "children")]
    public List<string> Children = [];
}
