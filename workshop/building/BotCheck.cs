using Zell.Clankers.Bots;
using Zell.Engine.Content;
using Action = Zell.Clankers.Bots.Action;

namespace Zell.Clankers.Workshop;

/// <summary>Finds what would stop a bot in the middle of a match.</summary>
internal static class BotCheck
{
    private static readonly Action[] ActionsOfPlayers = [Action.Navigate, Action.Collect, Action.DropOff, Action.Chase, Action.Attack];

    public static void Check(JsonValue json, object asset)
    {
        switch (asset)
        {
            case AgentProfiles:
                RefuseMissing(json, typeof(AgentProfiles));
                break;
            case AgentProfile profile:
                RefuseMissing(json, typeof(AgentProfile));
                CheckActions(json["actionsProfile"], profile);
                break;
            case ActionsProfile actions:
                CheckFactors(json, actions);
                break;
        }
    }

    private static void RefuseMissing(JsonValue json, Type profile)
    {
        if (Array.Find(profile.GetFields(), field => json.Find(field.Name) is null or { IsNull: true }) is { } missing)
        {
            throw json.Error($"The '{missing.Name}' is missing.");
        }
    }

    /// <summary>A bot that isn't told what to do chooses among all that it can.</summary>
    private static void CheckActions(JsonValue json, AgentProfile profile)
    {
        var actions = profile.actionsProfile.actionsList.Select(definition => definition.executor.action);
        if (profile.brainProfile is BrainForPlayerSimulationProfile && actions.Except(ActionsOfPlayers).ToArray() is [var other, ..])
        {
            throw json.Error($"A bot that decides for itself can't choose {other}, only {string.Join(", ", ActionsOfPlayers)}.");
        }
    }

    private static void CheckFactors(JsonValue json, ActionsProfile actions)
    {
        foreach (var (place, definition) in actions.actionsList.Index())
        {
            foreach (var (factorPlace, factor) in definition.decisionFactors.Index())
            {
                if (factor.factor.FindFault(definition.executor.action, factor.range) is { } fault)
                {
                    throw json["actionsList"].Items[place]["decisionFactors"].Items[factorPlace].Error($"{factor.factor.Kind}: {fault}");
                }
            }
        }
    }
}
