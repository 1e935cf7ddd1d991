using Zell.Clankers.Simulation;
using Zell.Engine.Transport;

namespace Zell.Clankers.Matches;

/// <summary>What the server tells a client whom it lets in.</summary>
public struct MutliplayerHandshakeResponseData
{
    public MultiplayerServerData serverData;

    public MultiplayerPlayerData LocalPlayerData;

    public readonly void Serialize(ref BitWriter writer)
    {
        serverData.Serialize(ref writer);
        LocalPlayerData.Serialize(ref writer);
    }

    public void Deserialize(ref BitReader reader)
    {
        serverData.Deserialize(ref reader);
        LocalPlayerData.Deserialize(ref reader);
    }
}

/// <summary>Which match the server plays.</summary>
public struct MultiplayerServerData
{
    /// <summary>0 for a match that nobody keeps account of.</summary>
    public long matchId;

    public int levelIndex;

    public int gamemodeIndex;

    public readonly void Serialize(ref BitWriter writer)
    {
        writer.WriteULong((ulong)matchId);
        writer.WriteUInt((uint)levelIndex);
        writer.WriteUInt((uint)gamemodeIndex);
    }

    public void Deserialize(ref BitReader reader)
    {
        matchId = (long)reader.ReadULong();
        levelIndex = (int)reader.ReadUInt();
        gamemodeIndex = (int)reader.ReadUInt();
    }
}

/// <summary>What everybody in a match knows of a player.</summary>
public struct MultiplayerPlayerData
{
    public string name;

    public bool isBot;

    public PlayerConfigComponent playerConfig;

    public readonly void Serialize(ref BitWriter writer)
    {
        writer.WriteText(name);
        writer.WriteByte(isBot ? (byte)1 : (byte)0);
        playerConfig.Serialize(ref writer);
    }

    public void Deserialize(ref BitReader reader)
    {
        name = PlayerName.Clean(reader.ReadText());
        isBot = reader.ReadByte() == 1;
        playerConfig.Deserialize(ref reader);
    }

    public override readonly string ToString() => name;
}
