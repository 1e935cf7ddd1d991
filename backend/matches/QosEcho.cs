using System.Net;
using System.Net.Sockets;
using Zell.Clankers.Matchmaking.Qos;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Answers the packets with which clients measure how far away this machine is.</summary>
internal sealed class QosEcho(ILogger<QosEcho> log) : IDisposable
{
    private readonly CancellationTokenSource end = new();
    private Socket? socket;

    public ushort Port { get; private set; }

    /// <summary>Listens where the backend does, if that port is free.</summary>
    public void Start(Uri address)
    {
        var host = IPAddress.TryParse(address.Host.Trim('[', ']'), out var known) ? known : IPAddress.Any;
        if (host.AddressFamily != AddressFamily.InterNetwork)
        {
            host = IPAddress.Any;
        }

        socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.Bind(new IPEndPoint(host, address.Port));
        }
        catch (SocketException exception)
        {
            log.LogWarning("UDP port {Port} is taken ({Reason}); latencies are measured on another one.", address.Port, exception.Message);
            socket.Bind(new IPEndPoint(host, 0));
        }

        Port = (ushort)((IPEndPoint)socket.LocalEndPoint!).Port;
        _ = Answer(socket);
    }

    public void Dispose()
    {
        end.Cancel();
        socket?.Dispose();
    }

    private async Task Answer(Socket from)
    {
        var packet = new byte[QosPacket.Size + 1];
        var anybody = new IPEndPoint(IPAddress.Any, 0);
        while (!end.IsCancellationRequested)
        {
            try
            {
                var asked = await from.ReceiveFromAsync(packet, anybody, end.Token);
                if (QosPacket.TryAnswer(packet.AsSpan(0, asked.ReceivedBytes)))
                {
                    await from.SendToAsync(packet.AsMemory(0, QosPacket.Size), asked.RemoteEndPoint, end.Token);
                }
            }
            catch (SocketException)
            {
                // Too long a packet, or an asker who has gone.
            }
            catch (Exception exception) when (exception is OperationCanceledException or ObjectDisposedException)
            {
                return;
            }
        }
    }
}
