using Zell.Engine.Content;

namespace Orvane.Flow;

/// <summary>
/// The graph of a state, as its content file has it: what it loads, its ports, the states inside it and the links between them.
/// Running states are built from it and never change it.
/// </summary>
public sealed class StateDescription : DataAsset, IInspectableState, IDisposable
{
    private readonly string runtimeGuid = System.Guid.NewGuid().ToString();

    /// <summary>What the state loads; none for a state that only holds others.</summary>
    public StateLoadableDescription? Loadable { get; set; }

    /// <summary>For tools only, like <see cref="OutputNames"/>.</summary>
    public List<string> InputNames { get; set; } = [];

    public List<string> OutputNames { get; set; } = [];

    public List<PortDescription> InputPorts { get; set; } = [];

    public List<PortDescription> OutputPorts { get; set; } = [];

    /// <summary>Links from the state's own input ports to inner states.</summary>
    public List<LinkDescription> InputLinks { get; set; } = [];

    public List<StateConfigItem> DynamicData { get; set; } = [];

    public List<InnerStateDescription> InnerStates { get; set; } = [];

    /// <summary>The lasting identity of the file.</summary>
    public string AssetId => base.Guid;

    string IInspectableState.Guid => runtimeGuid;

    int IInspectableState.NumInputs => InputPorts.Count;

    int IInspectableState.NumOutputs => OutputPorts.Count;

    IReadOnlyList<IInspectableInnerState> IInspectableState.InnerStates => [.. InnerStates];

    IReadOnlyList<IInspectableLink> IInspectableState.InputLinks => [.. InputLinks];

    IReadOnlyList<IInspectablePort> IInspectableState.InputPorts => [.. InputPorts];

    IReadOnlyList<IInspectablePort> IInspectableState.OutputPorts => [.. OutputPorts];

    StateStatus IInspectableState.CurrentStatus => StateStatus.Data;

    public string GetInputName(int index) => NameOf(InputPorts, index, "Input");

    public string GetOutputName(int index) => NameOf(OutputPorts, index, "Output");

    public InnerStateDescription? GetInnerState(string innerGuid) => InnerStates.Find(inner => inner.Guid == innerGuid);

    /// <summary>Gives back the graphs of the inner states.</summary>
    public void Dispose() => InnerStates.ForEach(inner => inner.ReferencedStateRef.Release());

    protected override void OnLoaded()
    {
        for (var i = 0; i < InputPorts.Count; i++)
        {
            InputPorts[i].Name = GetInputName(i);
        }

        for (var i = 0; i < OutputPorts.Count; i++)
        {
            OutputPorts[i].Name = GetOutputName(i);
        }
    }

    private static string NameOf(List<PortDescription> ports, int index, string kind) =>
        index < ports.Count && ports[index].Name.Length > 0 ? ports[index].Name : $"{kind} {index}";
}
