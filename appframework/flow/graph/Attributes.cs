namespace Orvane.Flow;

// Marks on logic classes. Tools read them all; the running program reads StateConfig only.

public interface ICountInterface
{
    int Count { get; }
}

/// <summary>How many input ports a state with this logic has.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NumInputsAttribute(int count) : Attribute, ICountInterface
{
    public int Count => count;
}

/// <summary>How many output ports a state with this logic has.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NumOutputsAttribute(int count) : Attribute, ICountInterface
{
    public int Count => count;
}

/// <summary>Marks a property that is set from the state's configuration, under its own name.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class StateConfigAttribute(string displayName = "") : Attribute
{
    public string DisplayName => displayName;

    /// <summary>The value, as text, for states that configure none.</summary>
    public string DefaultValue { get; set; } = "";
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class LoadableDescriptionAttribute(string displayName) : Attribute
{
    public string DisplayName => displayName;

    public string DefaultValue { get; set; } = "";
}
