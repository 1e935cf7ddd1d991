using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Writes what the game wants the server to know when the client asks to play, at most 255 bytes.</summary>
public delegate void SerializeClientAuthRequestCallback(ref BitWriter writer);

/// <summary>Told that the client may play, with what the server's game wrote along with it.</summary>
public delegate void ClientAuthResponseCallback(in HcRpcAuthResponse response, ref BitReader reader);

/// <summary>Told of another player, with what the server's game wrote of him.</summary>
public delegate void RemoteClientConnectedCallback(in HcRpcClientConnected connected, ref BitReader reader);
