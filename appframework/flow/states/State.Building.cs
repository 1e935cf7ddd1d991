namespace Orvane.Flow;

public partial class State
{
    private readonly object? loadableExistingData;

    /// <summary>Builds a state from its graph and, for all but the top one, from its place in the parent's graph.</summary>
    public State(
        string name,
        StateDescription stateDescription,
        InnerStateDescription? innerStateDescription,
        StateMachineContext context,
        State? parent)
        : this(
            name,
            stateDescription.InputPorts.Count,
            stateDescription.OutputPorts.Count,
            innerStateDescription?.LoadOnParentEnter ?? false,
            stateDescription.Loadable?.Copy<StateLoadableDescription>(),
            context,
            parent)
    {
        SourceDescription = stateDescription;
        foreach (var item in stateDescription.DynamicData)
        {
            SetDynamicData(item.Key, item.Value, lookInParent: true);
        }

        if (innerStateDescription is not null)
        {
            InnerStateId = innerStateDescription.Guid;
            InheritConfig(innerStateDescription);
            foreach (var item in innerStateDescription.StateConfig)
            {
                stateConfig[item.Key] = new StateConfigItem(item.Type, item.Value);
            }
        }
    }

    /// <summary>Builds the top state. It may adopt something that exists already instead of loading its content.</summary>
    public State(StateDescription description, StateMachineContext context, State? parent, object? loadableExistingData)
        : this(description.Name, description, null, context, parent) => this.loadableExistingData = loadableExistingData;

    /// <summary>Takes over the parent's configuration, all of it or what has an alias; an alias is the new name.</summary>
    private void InheritConfig(InnerStateDescription place)
    {
        if (parent is null)
        {
            return;
        }

        if (place.InheritAllParentStateConfig)
        {
            foreach (var (key, item) in parent.stateConfig)
            {
                stateConfig[place.InheritanceAliases.Find(alias => alias.Key == key)?.Value ?? key] = item;
            }

            return;
        }

        foreach (var alias in place.InheritanceAliases)
        {
            if (parent.stateConfig.TryGetValue(alias.Key, out var item))
            {
                stateConfig[alias.Value] = item;
            }
        }
    }
}
