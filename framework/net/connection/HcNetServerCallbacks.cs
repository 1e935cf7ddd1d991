using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Decides whether a client may play.</summary>
/// <param name="request">The client's request.</param>
/// <param name="clientNetworkId">The number that the client has, or will have.</param>
/// <param name="reader">What the game's client wrote along with it. It comes from a stranger.</param>
/// <param name="writer">Where the game may write its answer, at most 255 bytes.</param>
public delegate bool ClientAuthRequestCallback(
    in HcRpcAuthRequest request, int clientNetworkId, ref BitReader reader, ref BitWriter writer);

/// <summary>Writes what other clients must know of a player, at most 255 bytes.</summary>
/// <param name="networkId">The player's number.</param>
/// <param name="isLocalPlayer">Whether the player sits at the server itself, like a bot.</param>
/// <param name="writer">Where to write.</param>
public delegate void SerializeClientDataCallback(int networkId, bool isLocalPlayer, ref BitWriter writer);
