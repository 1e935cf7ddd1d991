using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>Sends the entities of a match from its server.</summary>
public sealed class ClankersNetworkSerializer() : HcNetEntitySerializer(ClankersEntityKinds.All);

/// <summary>Receives the entities of a match on a client.</summary>
public sealed class ClankersNetworkDeserializer() : HcNetEntityDeserializer(ClankersEntityKinds.All);

/// <summary>What is replicated. Peers know a kind by its place here.</summary>
internal static class ClankersEntityKinds
{
    internal static IReadOnlyList<HcNetEntityKind> All { get; } =
    [
        new VehicleKind(),
        new PhysicsPropKind(),
        new CoinDropZoneKind(),
        new CoinKind(),
        new GamemodeKind(),
        new ClankersPlayerKind(),
        new ProjectileKind(),
    ];
}
