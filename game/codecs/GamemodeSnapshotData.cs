using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of the match at a tick.</summary>
public struct GamemodeSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public int GamemodeComponentstateValue;
    public int GamemodeComponentresultValue;
    public FixedTime GamemodeComponenttimerValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create the entity that holds the state of the match.</summary>
public struct GamemodeNetSpawnRequest : IHcNetEntitySpawnRequest<GamemodeSnapshotData>
{
    public int NetEntId { get; set; }

    public GamemodeSnapshotData Snapshot { get; set; }
}
