using System.Net;
using System.Net.Sockets;

namespace Zell.Clankers.Tests.Transport;

/// <summary>A stretch of the way between callers and a server, on which a test loses, delays, repeats and forges datagrams.</summary>
/// <param name="server">Where the way leads.</param>
/// <param name="address">Where callers seem to call from.</param>
internal sealed class Relay(IPEndPoint server, IPAddress address) : IDisposable
{
    private readonly Socket front = Open(IPAddress.Loopback);
    private readonly Dictionary<EndPoint, Socket> callers = [];
    private readonly List<(int PassesLeft, Datagram Datagram)> held = [];

    /// <summary>Where callers call instead of the server.</summary>
    public IPEndPoint EndPoint => (IPEndPoint)front.LocalEndPoint!;

    /// <summary>For how many passes each copy of the next datagram is held; no copy is a loss.</summary>
    public Func<int[]> Fate { get; set; } = () => [0];

    /// <summary>Whether each caller seems to call from the port of the one before him, as behind some routers.</summary>
    public bool KeepsPort { get; set; }

    /// <summary>All that came this way.</summary>
    public List<Datagram> Seen { get; } = [];

    /// <summary>Passes on what has come since the last time.</summary>
    public void Pass()
    {
        while (front.Available > 0)
        {
            EndPoint caller = new IPEndPoint(IPAddress.Any, 0);
            var bytes = new byte[2048];
            var length = front.ReceiveFrom(bytes, ref caller);
            if (!callers.ContainsKey(caller))
            {
                var last = KeepsPort ? callers.Keys.LastOrDefault() : null;
                callers.Add(caller, last is not null && callers.Remove(last, out var port) ? port : Open(address));
            }

            Take(new Datagram(caller, IsForServer: true, bytes[..length]));
        }

        foreach (var (caller, back) in callers)
        {
            while (back.Available > 0)
            {
                var bytes = new byte[2048];
                Take(new Datagram(caller, IsForServer: false, bytes[..back.Receive(bytes)]));
            }
        }

        foreach (var (_, datagram) in held.Where(waiting => waiting.PassesLeft <= 0))
        {
            Send(datagram);
        }

        held.RemoveAll(waiting => waiting.PassesLeft <= 0);
        for (var index = 0; index < held.Count; index++)
        {
            held[index] = held[index] with { PassesLeft = held[index].PassesLeft - 1 };
        }
    }

    /// <summary>Sends a datagram that looks as if it came from the other end.</summary>
    public void Send(Datagram datagram)
    {
        if (datagram.IsForServer)
        {
            callers[datagram.Caller].SendTo(datagram.Bytes, server);
        }
        else
        {
            front.SendTo(datagram.Bytes, datagram.Caller);
        }
    }

    public void Dispose()
    {
        front.Dispose();
        foreach (var back in callers.Values)
        {
            back.Dispose();
        }
    }

    private void Take(Datagram datagram)
    {
        Seen.Add(datagram);
        held.AddRange(Fate().Select(passes => (passes, datagram)));
    }

    private static Socket Open(IPAddress address)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(address, 0));
        return socket;
    }

    internal sealed record Datagram(EndPoint Caller, bool IsForServer, byte[] Bytes);
}
