namespace Zell.Clankers.Bots;

/// <summary>What a bot can do.</summary>
public enum Action
{
    None = 0,
    Wait = 1,
    Navigate = 2,
    FollowPath = 3,
    Collect = 4,
    DropOff = 5,
    Chase = 6,
    Evade = 7,
    Attack = 8,

    /// <summary>For tests: no player can do that.</summary>
    Teleport = 9,
}

/// <summary>How far an action or a task has come.</summary>
public enum ActionStatus
{
    Pending = 0,
    Running = 1,
    Succeeded = 2,
    Aborted = 3,
    Failed = 4,
}

/// <summary>A bot does one task of each type at a time: it shoots while it drives.</summary>
public enum TaskType
{
    Navigation = 0,
    Gadget = 1,
}
