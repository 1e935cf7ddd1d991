using Orvane.Flow;

namespace Zell.Clankers.Road;

/// <summary>Makes the logic that graphs name most often without a search. Other classes are found by their names.</summary>
public sealed class GeneratedStateMachineClassCreator : StateMachineClassCreator
{
    protected override void OnLoaded()
    {
        RegisterCreator("Zell.Clankers.PreloadAssets", () => new PreloadAssetsState());
        RegisterCreator(nameof(FlowAnimationPlayer), () => new FlowAnimationPlayer());
        RegisterCreator(nameof(FlowButtonLogic), () => new FlowButtonLogic());
    }
}

/// <summary>Says how graphs configure that logic.</summary>
public sealed class GeneratedStateMachineStateConfigRegistry : StateMachineStateConfigRegistry
{
    protected override void Fill()
    {
        Register<FlowAnimationPlayer>(
            new(nameof(FlowAnimationPlayer.AnimationObjectName), (logic, name) => ((FlowAnimationPlayer)logic).AnimationObjectName = (string)name, "Animation"),
            new(nameof(FlowAnimationPlayer.AnimationName), (logic, name) => ((FlowAnimationPlayer)logic).AnimationName = (string)name, ""));
        Register<FlowButtonLogic>(
            new ClassConfigEntry(nameof(FlowButtonLogic.ButtonName), (logic, name) => ((FlowButtonLogic)logic).ButtonName = (string)name, ""));
        Register<FlowToggleLogic>(
            new ClassConfigEntry(nameof(FlowToggleLogic.ToggleName), (logic, name) => ((FlowToggleLogic)logic).ToggleName = (string)name, ""));
    }

    private static void Register<T>(params ClassConfigEntry[] entries)
    {
        var registry = new ClassConfigRegistry();
        Array.ForEach(entries, registry.AddConfigEntry);
        Register(typeof(T), registry);
    }
}
