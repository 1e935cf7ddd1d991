using Orvane.Flow;

namespace Zell.Clankers.Tests.Flow;

/// <summary>Writes graphs for tests: states with named ports, placed in each other and linked by names.</summary>
internal sealed class FlowGraph
{
    private readonly StateDescription description = new();

    public FlowGraph(string name, string inputs = "In", string outputs = "Out")
    {
        description.Name = name;
        description.InputPorts = Ports(inputs);
        description.OutputPorts = Ports(outputs);
    }

    public StateDescription Description => description;

    /// <summary>Gives the state logic that writes what it hears into a diary.</summary>
    public FlowGraph Logged(List<string> diary) => Runs(() => new DiaryLogic(description.Name, diary));

    public FlowGraph Runs(Func<IStateLogic> logic)
    {
        var className = $"Test {Guid.NewGuid()}";
        StateMachineClassCreator.RegisterCreator(className, logic);
        description.Loadable = new StateLoadableClass { ClassFullName = className };
        return this;
    }

    public FlowGraph Place(FlowGraph inner, bool loadOnParentEnter = false)
    {
        description.InnerStates.Add(new InnerStateDescription
        {
            Name = inner.description.Name,
            ReferencedStateRef = new StateDescriptionReference(inner.description),
            LoadOnParentEnter = loadOnParentEnter,
        });
        return this;
    }

    /// <summary>Sends what arrives at an input port on to an inner state.</summary>
    public FlowGraph Enter(string input, string target, string targetInput = "In")
    {
        var place = Find(target);
        description.InputLinks.Add(new LinkDescription
        {
            SourcePoint = IdOf(description.InputPorts, input),
            TargetGuid = place.Guid,
            TargetPoint = IdOf(place.ReferencedStateRef.StateDescription!.InputPorts, targetInput),
        });
        return this;
    }

    /// <summary>Links an inner state's port, "Menu.Play", to another's, "Drive.In", or to an output port of this one, "Out".</summary>
    public FlowGraph Link(string from, string to, LinkType type = LinkType.Transition)
    {
        var source = Find(from.Split('.')[0]);
        var link = new LinkDescription
        {
            SourcePoint = IdOf(source.ReferencedStateRef.StateDescription!.OutputPorts, from.Split('.')[1]),
            LinkType = type,
        };
        if (to.Split('.') is [var state, var port])
        {
            var target = Find(state);
            link.TargetGuid = target.Guid;
            link.TargetPoint = IdOf(target.ReferencedStateRef.StateDescription!.InputPorts, port);
        }
        else
        {
            link.TargetIsParent = true;
            link.TargetPoint = IdOf(description.OutputPorts, to);
        }

        source.OutgoingLinks.Add(link);
        return this;
    }

    public InnerStateDescription Find(string name) => description.InnerStates.Find(inner => inner.Name == name)!;

    // Identities that differ from the places in the list, as nobody may confuse the two.
    private static List<PortDescription> Ports(string names) =>
        [.. names.Split(' ').Select((name, index) => new PortDescription { Id = 10 + (index * 3), Name = name })];

    private static int IdOf(List<PortDescription> ports, string name) => ports.Find(port => port.Name == name)!.Id;
}

internal sealed class DiaryLogic(string name, List<string> diary) : StateLogic
{
    public override void StateAttached(IStateLogicInterface owner)
    {
        base.StateAttached(owner);
        owner.SetContextDynamicData(name, this);
        diary.Add($"{name} attached");
    }

    public override void StateEnter(int inPortIndex) => diary.Add($"{name} enter {inPortIndex}");

    public override void StateSignalReceived(int inPortIndex, bool isEntry) =>
        diary.Add($"{name} signal {inPortIndex}{(isEntry ? " entry" : "")}");

    public override void StateExit(int? exitPoint) => diary.Add($"{name} exit {exitPoint?.ToString() ?? "none"}");
}
