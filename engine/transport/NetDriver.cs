using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;

namespace Zell.Engine.Transport;

/// <summary>
/// One end of the wire, over UDP. It starts no threads: messages arrive in <see cref="Update"/> and leave with
/// <see cref="Flush"/>.
/// </summary>
public sealed partial class NetDriver : IDisposable
{
    /// <summary>The longest unreliable message. With its headers it fills the smallest packet that every IPv6 path carries.</summary>
    public const int MaxUnreliableSize = SafePacketSize - 4 - Seal.Size;

    /// <summary>The longest reliable message. It travels in pieces.</summary>
    public const int MaxReliableSize = MaxPieces * 1200;

    private const int SafePacketSize = 1232;

    // Each piece that a message claims to have costs the receiver memory before it arrives.
    private const int MaxPieces = 8;

    // A flood must not hold up the frame; what is over waits in the socket or gets lost there.
    private const int MaxPacketsPerUpdate = 4096;

    private readonly NetDriverSettings settings;
    private readonly SealLayer seals = new();
    private readonly NetManager manager;
    private readonly Doorkeeper doorkeeper = new();
    private readonly List<Line> lines = [];
    private readonly Queue<Line> arrivals = [];
    private int lastId;
    private bool isListening;

    static NetDriver() => NetDebug.Logger = new Silence();

    public NetDriver(NetDriverSettings settings)
    {
        this.settings = settings;
        var listener = new EventBasedNetListener();
        listener.ConnectionRequestEvent += OnCall;
        listener.PeerConnectedEvent += OnConnected;
        listener.PeerDisconnectedEvent += OnDisconnected;
        listener.NetworkReceiveEvent += OnReceived;
        manager = new NetManager(listener, seals)
        {
            AutoRecycle = true,
            MtuOverride = SafePacketSize - Seal.Size,
            MaxFragmentsCount = MaxPieces,
            MaxPacketPerManualReceive = MaxPacketsPerUpdate,
            ReconnectDelay = settings.ConnectTimeoutMs,
            MaxConnectAttempts = settings.MaxConnectAttempts,
            DisconnectTimeout = settings.DisconnectTimeoutMs,
        };
    }

    /// <summary>The port it listens on or calls from; 0 before either.</summary>
    public int LocalPort => manager.LocalPort;

    /// <summary>Begins to take calls. False when the end point can't be had.</summary>
    public bool Listen(IPEndPoint endPoint)
    {
        try
        {
            isListening = Start(endPoint);
            return isListening;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Begins to call an end point; <see cref="StateOf"/> and the connection's events tell how it goes.</summary>
    public Connection Connect(IPEndPoint endPoint)
    {
        // Whoever calls anew does so from another port: of this one the other end expects the old secret.
        if (lines.Count == 0 && !isListening)
        {
            manager.Stop();
        }

        if (!manager.IsRunning)
        {
            Start(new IPEndPoint(endPoint.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any, 0));
        }

        var line = Open();
        Call(line, endPoint, []);
        return line.Connection;
    }

    /// <summary>The next connection that a caller has opened, or none. What the caller sent meanwhile waits in its events.</summary>
    public Connection Accept()
    {
        while (arrivals.TryDequeue(out var line))
        {
            if (line.State == ConnectionState.Connected)
            {
                return line.Connection;
            }

            Forget(line);
        }

        return default;
    }

    /// <summary>Tells that a caller may stay: its place is not given to others any more.</summary>
    public void Admit(Connection connection)
    {
        if (Find(connection) is { } line)
        {
            line.IsStranger = false;
        }
    }

    public ConnectionState StateOf(Connection connection) => Find(connection)?.State ?? ConnectionState.Disconnected;

    /// <summary>
    /// Takes the next event of a connection. Its data stays valid until the next call for this connection. That of a disconnect
    /// event is one byte: a <see cref="Loss"/>.
    /// </summary>
    public TransportEvent Pop(Connection connection, out ReadOnlySpan<byte> data)
    {
        data = default;
        if (Find(connection) is not { } line)
        {
            return TransportEvent.None;
        }

        var kind = line.Pop(out data);
        if (kind == TransportEvent.Disconnect)
        {
            Forget(line);
        }

        return kind;
    }

    /// <summary>Sends a message with the next <see cref="Flush"/>. False when the connection is not connected.</summary>
    public bool Send(Connection connection, Pipeline pipeline, ReadOnlySpan<byte> data)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(
            data.Length, pipeline == Pipeline.Reliable ? MaxReliableSize : MaxUnreliableSize, nameof(data));
        if (Find(connection) is not { State: ConnectionState.Connected } line)
        {
            return false;
        }

        line.Send(pipeline, data);
        return true;
    }

    /// <summary>Closes a connection at once. The other end gets a disconnect event, this one none.</summary>
    public void Disconnect(Connection connection)
    {
        if (Find(connection) is { } line)
        {
            HangUp(line);
            Forget(line);
        }
    }

    /// <summary>Receives what has arrived since the last call, so many milliseconds ago. To be called once a frame.</summary>
    public void Update(float milliseconds)
    {
        if (!manager.IsRunning)
        {
            return;
        }

        doorkeeper.Update(milliseconds);
        manager.PollEvents();
        manager.ManualUpdate(milliseconds);
        foreach (var line in lines)
        {
            line.Update(milliseconds);
            if (line.IsOverrun || (line.IsStranger && line.AgeMs > settings.AdmissionTimeoutMs))
            {
                TurnOut(line);
            }
        }
    }

    /// <summary>Sends what waits to be sent.</summary>
    public void Flush()
    {
        if (manager.IsRunning)
        {
            manager.ManualUpdate(0);
        }
    }

    public void Dispose()
    {
        manager.Stop(true);
        foreach (var line in lines)
        {
            line.Dispose();
        }

        lines.Clear();
    }

    private bool Start(IPEndPoint endPoint)
    {
        // IPv6 has its own socket, which is opened only when it can be meant.
        var isIPv6 = endPoint.AddressFamily == AddressFamily.InterNetworkV6;
        manager.IPv6Enabled = isIPv6 || endPoint.Address.Equals(IPAddress.Any);
        return manager.StartInManualMode(
            isIPv6 ? IPAddress.Any : endPoint.Address, isIPv6 ? endPoint.Address : IPAddress.IPv6Any, endPoint.Port);
    }

    /// <summary>The line of a peer. One that we have closed isn't told of what still happens there, but its seal is kept until the end.</summary>
    private static Line? LineOf(NetPeer peer) => peer.Tag is Line line && line.Peer == peer ? line : null;

    private static void OnConnected(NetPeer peer)
    {
        if (LineOf(peer) is { } line)
        {
            line.State = ConnectionState.Connected;
            line.Raise(TransportEvent.Connect);
        }
    }

    private void OnDisconnected(NetPeer peer, DisconnectInfo info)
    {
        if (LineOf(peer) is not { } line)
        {
            return;
        }

        // The first call is always refused, with the number to call again with.
        if (line.Key.IsEmpty && info is
            { Reason: DisconnectReason.ConnectionRejected, AdditionalData.AvailableBytes: Doorkeeper.CookieSize })
        {
            line.Key = RandomNumberGenerator.GetBytes(Seal.KeySize);
            ReadOnlySpan<byte> introduction =
                [.. info.AdditionalData.GetRemainingBytesSpan(), .. line.Key.Span, .. settings.Agreement.Span, .. settings.Invitation.Span];
            Call(line, new IPEndPoint(peer.Address, peer.Port), introduction);
            return;
        }

        line.Lose(info switch
        {
            { Reason: DisconnectReason.ConnectionRejected, AdditionalData.AvailableBytes: 1 } => (Loss)info.AdditionalData.GetByte(),
            { Reason: DisconnectReason.ConnectionRejected or DisconnectReason.RemoteConnectionClose } => Loss.Closed,
            _ => Loss.Silence,
        });
    }

    private static void OnReceived(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        // Who is about to be turned out for his flood must not fill the memory with it.
        if (LineOf(peer) is { IsOverrun: false } line)
        {
            line.Receive(method == DeliveryMethod.Unreliable ? Pipeline.Unreliable : Pipeline.Reliable, reader.GetRemainingBytesSpan());
        }
    }

    private void Call(Line line, IPEndPoint endPoint, ReadOnlySpan<byte> introduction)
    {
        seals.Key = line.Key;
        line.Peer = manager.Connect(endPoint, introduction);
        line.Peer.Tag = line;
        seals.Key = default;
    }

    private Line Open()
    {
        var connection = new Connection(++lastId);
        var line = new Line(connection, settings.Simulator is { } conditions ? new BadLine(conditions, connection.Id) : null);
        lines.Add(line);
        return line;
    }

    /// <summary>Closes a connection from here, in a way that its owner is told of like any other loss.</summary>
    private static void TurnOut(Line line)
    {
        if (line.State != ConnectionState.Disconnected)
        {
            HangUp(line);
            line.Lose(Loss.Closed);
        }
    }

    private static void HangUp(Line line)
    {
        var peer = line.Peer;
        line.Peer = null;
        peer?.Disconnect();
    }

    private void Forget(Line line)
    {
        lines.Remove(line);
        line.Dispose();
    }

    private Line? Find(Connection connection)
    {
        foreach (var line in lines)
        {
            if (line.Connection == connection)
            {
                return line;
            }
        }

        return null;
    }

    private sealed class Silence : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args)
        {
            // The library writes a line for every bad packet that anyone sends.
        }
    }
}
