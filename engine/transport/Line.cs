using System.Net;
using LiteNetLib;

namespace Zell.Engine.Transport;

/// <summary>One connection of a driver: the peer at its other end and what has arrived from it.</summary>
internal sealed class Line(Connection connection, BadLine? badLine) : IDisposable
{
    // Who sends more between two frames of ours than a game ever does has no business here.
    private const int MaxWaiting = 1024;

    private readonly Queue<(TransportEvent Kind, Message Message)> events = [];
    private Message held;

    internal Connection Connection { get; } = connection;

    /// <summary>What only the two ends know; nothing before they have exchanged it.</summary>
    internal ReadOnlyMemory<byte> Key { get; set; }

    /// <summary>Who is at the other end; nobody once the connection is closed from here.</summary>
    internal NetPeer? Peer { get; set; }

    internal ConnectionState State { get; set; } = ConnectionState.Connecting;

    /// <summary>Whether the other end called us and has yet to show that it may stay.</summary>
    internal bool IsStranger { get; set; }

    /// <summary>Where such a caller calls from.</summary>
    internal IPAddress? Home { get; set; }

    internal float AgeMs { get; private set; }

    internal bool IsOverrun => events.Count > MaxWaiting;

    internal void Send(Pipeline pipeline, ReadOnlySpan<byte> data)
    {
        if (badLine is null)
        {
            SendNow(pipeline, data);
        }
        else
        {
            badLine.Take(pipeline, Direction.Out, data);
        }
    }

    internal void Receive(Pipeline pipeline, ReadOnlySpan<byte> data)
    {
        if (badLine is null)
        {
            Raise(TransportEvent.Data, Message.Of(data));
        }
        else
        {
            badLine.Take(pipeline, Direction.In, data);
        }
    }

    internal void Update(float milliseconds)
    {
        AgeMs += milliseconds;
        if (badLine is null)
        {
            return;
        }

        badLine.Advance(milliseconds);
        while (badLine.TryDeliver(out var arrived))
        {
            if (arrived.Direction == Direction.In)
            {
                Raise(TransportEvent.Data, arrived.Message);
                continue;
            }

            SendNow(arrived.Pipeline, arrived.Message.Span);
            arrived.Message.Return();
        }
    }

    internal void Raise(TransportEvent kind, Message message = default) => events.Enqueue((kind, message));

    /// <summary>Ends the connection as far as its owner is concerned.</summary>
    internal void Lose(Loss loss)
    {
        State = ConnectionState.Disconnected;
        Raise(TransportEvent.Disconnect, Message.Of([(byte)loss]));
    }

    /// <summary>Takes the next event. Its data stays valid until the next one is taken.</summary>
    internal TransportEvent Pop(out ReadOnlySpan<byte> data)
    {
        held.Return();
        held = default;
        if (!events.TryDequeue(out var next))
        {
            data = default;
            return TransportEvent.None;
        }

        held = next.Message;
        data = held.Span;
        return next.Kind;
    }

    public void Dispose()
    {
        while (Pop(out _) != TransportEvent.None)
        {
        }

        badLine?.Dispose();
    }

    private void SendNow(Pipeline pipeline, ReadOnlySpan<byte> data)
    {
        if (State == ConnectionState.Connected)
        {
            Peer!.Send(data, pipeline == Pipeline.Reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
        }
    }
}
