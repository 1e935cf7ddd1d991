using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Road;

/// <summary>The number of a group: who looks for a match finds only players of the same one. It is no secret.</summary>
public sealed class MatchmakingPassword
{
    public const string MatchmakingPasswordPlayerPrefKey = "clankers.MatchmakingPasswordPlayerPrefKey";
    public const Value DefaultValue = Value.Zero;

    private Value currentValue = DefaultValue;
    private bool playerPrefLoaded;

    public enum Value
    {
        Zero = 0,
        One = 1,
        Two = 2,
        Three = 3,
        Four = 4,
        Five = 5,
        Six = 6,
        Seven = 7,
        Eight = 8,
        Nine = 9,
    }

    public Value Get()
    {
        if (!playerPrefLoaded)
        {
            currentValue = (Value)(int)Runtime.Current.Preferences.GetNumber(MatchmakingPasswordPlayerPrefKey);
            playerPrefLoaded = true;
            EngineLog.Info($"Matchmaking password initialised to {currentValue}");
        }

        return currentValue;
    }

    public void Set(Value value)
    {
        currentValue = value;
        playerPrefLoaded = true;
        EngineLog.Info($"Matchmaking password set to {value}");
        Runtime.Current.Preferences.SetNumber(MatchmakingPasswordPlayerPrefKey, (int)value);
    }
}
