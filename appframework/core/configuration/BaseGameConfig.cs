using Zell.Engine.Content;

namespace Orvane.Core;

/// <summary>Settings that differ from one environment to another. Subclasses add them; what is here is for the tools that build.</summary>
public abstract class BaseGameConfig : DataAsset
{
    public string Environment { get; set; } = "";

    /// <summary>The configuration that this one is based on.</summary>
    public BaseGameConfig? ReferenceConfig { get; set; }

    public bool AvailableAtRuntime { get; set; }

    /// <summary>The properties that differ from those of the reference.</summary>
    public List<string> OverriddenProperties { get; set; } = [];

    public List<string> PropertiesExposedToBuildScripts { get; set; } = [];
}
