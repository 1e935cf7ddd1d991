using System.Net;
using System.Net.Sockets;
using Zell.Engine.Transport;

namespace Zell.Clankers.Tests.Transport;

public sealed class NetDriverTests : IDisposable
{
    private static readonly IPEndPoint AnyPort = new(IPAddress.Loopback, 0);

    private readonly List<NetDriver> drivers = [];
    private Relay? relay;

    public void Dispose()
    {
        drivers.ForEach(driver => driver.Dispose());
        relay?.Dispose();
    }

    [Fact]
    public void MessagesOfBothPipelinesArriveWhole()
    {
        var (server, client, here, there) = Connected();
        var snapshot = Bytes(NetDriver.MaxUnreliableSize);
        var burst = Bytes(NetDriver.MaxReliableSize);
        Assert.True(client.Send(there, Pipeline.Unreliable, snapshot));
        Assert.True(client.Send(there, Pipeline.Reliable, burst));

        var arrived = new List<byte[]>();
        RunUntil(() =>
        {
            arrived.AddRange(Received(server, here));
            return arrived.Count == 2;
        });
        Assert.Equal(snapshot, arrived[0]);
        Assert.Equal(burst, arrived[1]);
    }

    [Fact]
    public void WhoListensEverywhereIsReachedByBothKindsOfAddress()
    {
        var server = Add(new NetDriver(new NetDriverSettings()));
        Assert.True(server.Listen(new IPEndPoint(IPAddress.Any, 0)));
        foreach (var address in new[] { IPAddress.Loopback, IPAddress.IPv6Loopback }.Where(IsOurs))
        {
            var client = Add(new NetDriver(new NetDriverSettings()));
            var there = client.Connect(new IPEndPoint(address, server.LocalPort));
            RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        }

        // Not every machine has IPv6.
        static bool IsOurs(IPAddress address)
        {
            try
            {
                using var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
                socket.Bind(new IPEndPoint(address, 0));
                return true;
            }
            catch (SocketException)
            {
                return false;
            }
        }
    }

    [Fact]
    public void WhatACallerSendsBeforeItIsAcceptedWaitsForTheServer()
    {
        var (server, client, there) = Calling();
        RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        client.Send(there, Pipeline.Reliable, [42]);
        Run(5);

        var here = server.Accept();
        Assert.Equal([42], Assert.Single(Received(server, here)));
        Assert.True(server.Accept().IsNone);
    }

    [Fact]
    public void WhoPlaysSomethingElseIsRefusedWithThatReason()
    {
        var server = new NetDriver(new NetDriverSettings { Agreement = new byte[] { 1, 2 } });
        var client = new NetDriver(new NetDriverSettings { Agreement = new byte[] { 1, 3 } });
        drivers.AddRange([server, client]);
        Assert.True(server.Listen(AnyPort));
        var there = client.Connect(new IPEndPoint(IPAddress.Loopback, server.LocalPort));
        RunUntil(() => client.StateOf(there) == ConnectionState.Disconnected);

        Assert.Equal(Loss.OtherVersion, LossOf(client, there));
        Assert.True(server.Accept().IsNone);
    }

    [Fact]
    public void ClosingOneEndGivesTheOtherADisconnectEventBehindTheData()
    {
        var (server, client, here, there) = Connected();
        client.Send(there, Pipeline.Unreliable, [1]);
        client.Flush();
        client.Disconnect(there);
        Run(5);

        Assert.Equal(TransportEvent.Data, server.Pop(here, out _));
        Assert.Equal(Loss.Closed, LossOf(server, here));
        Assert.Equal(ConnectionState.Disconnected, server.StateOf(here));
        Assert.False(server.Send(here, Pipeline.Reliable, [2]));
    }

    [Fact]
    public void APortInUseCannotBeListenedOn()
    {
        var first = Add(new NetDriver(new NetDriverSettings()));
        Assert.True(first.Listen(AnyPort));
        Assert.False(Add(new NetDriver(new NetDriverSettings())).Listen(new IPEndPoint(IPAddress.Loopback, first.LocalPort)));
    }

    [Fact]
    public void NobodyThereEndsInADisconnectEventAfterAllAttempts()
    {
        var client = Add(new NetDriver(new NetDriverSettings { MaxConnectAttempts = 3, ConnectTimeoutMs = 100 }));
        var there = client.Connect(new IPEndPoint(IPAddress.Loopback, 9));
        Run(10);
        Assert.Equal(ConnectionState.Connecting, client.StateOf(there));
        Run(20);
        Assert.Equal(Loss.Silence, LossOf(client, there));
    }

    [Fact]
    public void SilenceEndsAConnection()
    {
        var (server, client, here, _) = Connected(new NetDriverSettings { DisconnectTimeoutMs = 1000 });
        server.Admit(here);
        drivers.Remove(client);
        Run(70);
        Assert.Equal(Loss.Silence, LossOf(server, here));
        client.Dispose();
    }

    [Fact]
    public void ACallerWhoIsNeverAdmittedIsTurnedOutAndOthersAreNot()
    {
        var (server, _, stranger, _) = Connected();
        var (client, there) = Call(server);
        RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        var player = server.Accept();
        server.Admit(player);
        Run(10_000 / 16 + 2);

        Assert.Equal(TransportEvent.Disconnect, server.Pop(stranger, out _));
        Assert.Equal(ConnectionState.Connected, server.StateOf(player));
        Assert.Equal(ConnectionState.Connected, client.StateOf(there));
    }

    /// <summary>Strangers never take the places of players, nor players theirs.</summary>
    [Fact]
    public void WhenAllPlacesOfStrangersAreTakenANewCallerReplacesTheOldest()
    {
        var (server, _, player, _) = Connected(new NetDriverSettings { MaxConnections = 2, MaxStrangers = 2 });
        server.Admit(player);
        var (_, oldest) = AcceptOneMore(server);
        var (_, next) = AcceptOneMore(server);
        Assert.Equal(ConnectionState.Connected, server.StateOf(oldest));
        AcceptOneMore(server);

        Assert.Equal(ConnectionState.Disconnected, server.StateOf(oldest));
        Assert.Equal(ConnectionState.Connected, server.StateOf(player));

        server.Admit(next);
        Run(70);
        var (client, there) = Call(server);
        RunUntil(() => client.StateOf(there) == ConnectionState.Disconnected);
        Assert.Equal(Loss.Full, LossOf(client, there));
        Assert.True(server.Accept().IsNone);
    }

    [Fact]
    public void ACrowdFromAFewAddressesPushesOutOnlyItself()
    {
        var server = Listening(new NetDriverSettings { MaxStrangers = 6 });
        var (honest, there) = CallOverRelay(server, from: IPAddress.Parse("127.0.0.2"));
        RunUntil(() => honest.StateOf(there) == ConnectionState.Connected);
        var player = server.Accept();
        for (var second = 0; second < 9; second++)
        {
            for (var caller = 0; caller < 8; caller++)
            {
                Call(server);
            }

            Run(63);
            Assert.Equal(ConnectionState.Connected, server.StateOf(player));
        }
    }

    [Fact]
    public void WhereOthersAreInvitedAStrangerIsRefusedWithThatReason()
    {
        byte[] invitation = [1, 2, 3];
        var server = Listening(new NetDriverSettings { Agreement = new byte[8], Invitations = [new byte[] { 7 }, invitation] });
        foreach (var shown in new byte[][] { [], [1, 2], [1, 2, 3, 4], invitation })
        {
            var client = Add(new NetDriver(new NetDriverSettings { Agreement = new byte[8], Invitation = shown }));
            var there = client.Connect(new IPEndPoint(IPAddress.Loopback, server.LocalPort));
            RunUntil(() => client.StateOf(there) != ConnectionState.Connecting);
            var isInvited = shown == invitation;
            Assert.Equal(isInvited ? null : Loss.NotInvited, LossOf(client, there));
            Assert.Equal(!isInvited, server.Accept().IsNone);
        }
    }

    [Fact]
    public void NobodyGetsThroughToWhoOnlyCallsOthers()
    {
        var (_, client, _, _) = Connected();
        var (stranger, there) = Call(client);
        Run(100);
        Assert.NotEqual(ConnectionState.Connected, stranger.StateOf(there));
    }

    [Fact]
    public void OneAddressOpensAtMostEightConnectionsASecond()
    {
        var server = Listening(new NetDriverSettings { MaxConnections = 100 });
        for (var caller = 0; caller < 12; caller++)
        {
            Call(server);
        }

        Run(10);
        var accepted = 0;
        while (!server.Accept().IsNone)
        {
            accepted++;
        }

        Assert.Equal(8, accepted);
    }

    /// <summary>A household has as many IPv6 addresses as it likes, which differ behind their first 56 bits.</summary>
    [Theory]
    [InlineData("2001:db8::1", "2001:db8::ffff:0:2", false)]
    [InlineData("2001:db8::1", "2001:db8:0:ff::1", false)]
    [InlineData("2001:db8::1", "2001:db8:0:100::1", true)]
    [InlineData("192.0.2.1", "192.0.2.2", true)]
    [InlineData("::ffff:192.0.2.1", "::ffff:192.0.2.2", true)]
    public void OneHouseholdCountsAsOneAddress(string caller, string next, bool mayCall)
    {
        var doorkeeper = new Doorkeeper();
        for (var call = 0; call < 1000 && doorkeeper.MayCall(IPAddress.Parse(caller)); call++)
        {
        }

        Assert.Equal(mayCall, doorkeeper.MayCall(IPAddress.Parse(next)));
    }

    [Fact]
    public void NoiseAndCallsWithoutTheNumberChangeNothing()
    {
        var (server, client, here, there) = Connected();
        using var stranger = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        stranger.Connect(IPAddress.Loopback, server.LocalPort);
        var random = new Random(7);
        var noise = new byte[1400];
        for (var sent = 0; sent < 20_000; sent++)
        {
            random.NextBytes(noise);
            stranger.Send(noise.AsSpan(0, random.Next(random.Next(3) == 0 ? 1400 : 40)));
            if (sent % 200 == 0)
            {
                Run(1);
            }
        }

        client.Send(there, Pipeline.Reliable, [5]);
        Run(5);
        Assert.Equal([5], Assert.Single(Received(server, here)));
        Assert.True(server.Accept().IsNone);
    }

    /// <summary>Whoever can write the address of one end on his datagrams, but doesn't know the secret.</summary>
    [Fact]
    public void WhatOthersSendInTheNameOfOneEndDoesNothing()
    {
        var server = Listening(new NetDriverSettings());
        var (client, there) = CallOverRelay(server);
        RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        var here = server.Accept();
        server.Admit(here);
        client.Send(there, Pipeline.Reliable, [1]);
        server.Send(here, Pipeline.Reliable, [2]);
        Run(100);
        Assert.Equal([1], Assert.Single(Received(server, here)));
        Assert.Equal([2], Assert.Single(Received(client, there)));

        var caller = relay!.Seen[0].Caller;
        foreach (var genuine in relay.Seen.ToList())
        {
            relay.Send(genuine);
            for (var kind = 0; kind < 256; kind++)
            {
                // Its beginning says what a datagram is. The shortest ones are the most dangerous: 15, 1 ends a connection.
                relay.Send(new Relay.Datagram(caller, genuine.IsForServer, [(byte)kind]));
                relay.Send(new Relay.Datagram(caller, genuine.IsForServer, [(byte)kind, 1]));
                relay.Send(new Relay.Datagram(caller, genuine.IsForServer, [(byte)kind, 1, 0, 0, 0, 0]));
                relay.Send(genuine with { Bytes = [(byte)kind, .. genuine.Bytes[1..^1], (byte)(genuine.Bytes[^1] + 1)] });
            }

            Run(1);
        }

        client.Send(there, Pipeline.Reliable, [3]);
        server.Send(here, Pipeline.Reliable, [4]);
        Run(20);
        Assert.Equal([3], Assert.Single(Received(server, here)));
        Assert.Equal([4], Assert.Single(Received(client, there)));
        Assert.True(server.Accept().IsNone);
    }

    [Fact]
    public void OfAFloodNoMoreIsKeptThanEndsTheConnection()
    {
        var (server, client, here, there) = Connected();
        for (var sent = 0; sent < 20_000; sent++)
        {
            client.Send(there, Pipeline.Unreliable, [1]);
        }

        Run(1);
        Assert.Equal(ConnectionState.Disconnected, server.StateOf(here));
        Assert.InRange(Received(server, here).Count, 1000, 1100);
    }

    /// <summary>Or one caller could keep a server from its match.</summary>
    [Fact]
    public void ADatagramFullOfPingsIsNotAnswered()
    {
        var server = Listening(new NetDriverSettings());
        var (client, there) = CallOverRelay(server);
        RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        Run(100);

        // The call ends with the secret. What a client sends last that has nothing to say is a ping: its kind and a number.
        var call = relay!.Seen.Where(datagram => datagram.IsForServer).MaxBy(datagram => datagram.Bytes.Length)!;
        var ping = relay.Seen.Last(datagram => datagram.IsForServer && datagram.Bytes.Length == 3 + Seal.Size).Bytes[0];
        byte[] pings = [(byte)(ping - 4 + 13), .. Enumerable.Range(0, 200).SelectMany(number => new byte[] { 3, 0, ping, (byte)number, 1 }), 0, 0, 0, 0];
        Seal.Put(call.Bytes.AsSpan()[^(Seal.KeySize + Seal.Size)..^Seal.Size], pings);
        relay.Seen.Clear();
        relay.Send(call with { Bytes = pings });
        Run(5);
        Assert.InRange(relay.Seen.Count, 0, 5);
    }

    [Fact]
    public void WhoCallsFromThePortOfSomebodyWhoHasLeftIsHeard()
    {
        var server = Listening(new NetDriverSettings());
        var (first, there) = CallOverRelay(server);
        relay!.KeepsPort = true;
        for (var caller = 0; caller < 2; caller++)
        {
            RunUntil(() => first.StateOf(there) == ConnectionState.Connected);
            Assert.False(server.Accept().IsNone);
            first.Disconnect(there);
            Run(5);
            there = first.Connect(relay.EndPoint);
        }
    }

    /// <summary>The secret is exchanged by datagrams that get lost, come twice and overtake each other.</summary>
    [Fact]
    public void EveryCallSucceedsOverALineThatLosesAndShufflesItsBeginning()
    {
        for (var seed = 0; seed < 40; seed++)
        {
            var chance = new Random(seed);
            var server = Listening(new NetDriverSettings { ConnectTimeoutMs = 100 });
            var (client, there) = CallOverRelay(server, new NetDriverSettings { ConnectTimeoutMs = 100 });
            relay!.Fate = () => [.. Enumerable.Range(0, chance.Next(3)).Select(_ => chance.Next(20))];
            RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
            var here = server.Accept();
            RunUntil(() =>
            {
                client.Send(there, Pipeline.Unreliable, [(byte)seed]);
                return Received(server, here) is [[var arrived], ..] && arrived == seed;
            });
            Assert.True(server.Accept().IsNone);
            Dispose();
            drivers.Clear();
        }
    }

    [Fact]
    public void ABadLineDelaysAndLosesTheSameMessagesInEveryRun()
    {
        var first = OverABadLine();
        Assert.Equal(first, OverABadLine());

        var unreliable = first.Where(message => message.Kind == 0).ToList();
        var reliable = first.Where(message => message.Kind == 1);
        Assert.InRange(unreliable.Count, 850, 950);
        Assert.All(unreliable, message => Assert.InRange(message.Late, 3, 5));
        Assert.Equal(Enumerable.Range(0, 1000), reliable.Select(message => message.Number));
    }

    [Fact]
    public void AMessageCostsNoMemory()
    {
        var (server, client, here, there) = Connected(line: new LineConditions(60, 10, 5, 12));
        server.Admit(here);
        var payload = new byte[1200];

        void Second()
        {
            for (var step = 0; step < 60; step++)
            {
                client.Send(there, Pipeline.Unreliable, payload);
                client.Send(there, Pipeline.Reliable, payload.AsSpan(0, 40));
                Run(1);
                while (server.Pop(here, out _) != TransportEvent.None)
                {
                }
            }
        }

        Assert.Equal(0, Allocations.Of(Second, rounds: 50));
    }

    private List<(int Kind, int Number, int Late)> OverABadLine()
    {
        var (server, client, here, there) = Connected(line: new LineConditions(60, 10, 10, 12));
        server.Admit(here);
        var arrived = new List<(int, int, int)>();
        for (var step = 0; step < 1020; step++)
        {
            if (step < 1000)
            {
                client.Send(there, Pipeline.Unreliable, [0, (byte)step, (byte)(step >> 8)]);
                client.Send(there, Pipeline.Reliable, [1, (byte)step, (byte)(step >> 8)]);
            }

            Run(1);
            foreach (var message in Received(server, here))
            {
                var number = message[1] | (message[2] << 8);
                arrived.Add((message[0], number, step - number));
            }
        }

        return arrived;
    }

    private (NetDriver Server, NetDriver Client, Connection Here, Connection There) Connected(
        NetDriverSettings? settings = null, LineConditions? line = null)
    {
        var (server, client, there) = Calling(settings, line);
        RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        Assert.Equal(TransportEvent.Connect, client.Pop(there, out _));
        return (server, client, server.Accept(), there);
    }

    private (NetDriver Server, NetDriver Client, Connection There) Calling(NetDriverSettings? settings = null, LineConditions? line = null)
    {
        var server = Listening(settings ?? new NetDriverSettings());
        var (client, there) = Call(server, line);
        return (server, client, there);
    }

    private (NetDriver Client, Connection Here) AcceptOneMore(NetDriver server)
    {
        var (client, there) = Call(server);
        RunUntil(() => client.StateOf(there) == ConnectionState.Connected);
        return (client, server.Accept());
    }

    private NetDriver Listening(NetDriverSettings settings)
    {
        var server = Add(new NetDriver(settings));
        Assert.True(server.Listen(AnyPort));
        return server;
    }

    private (NetDriver Client, Connection There) Call(NetDriver server, LineConditions? line = null)
    {
        var client = Add(new NetDriver(new NetDriverSettings { Simulator = line }));
        return (client, client.Connect(new IPEndPoint(IPAddress.Loopback, server.LocalPort)));
    }

    private (NetDriver Client, Connection There) CallOverRelay(
        NetDriver server, NetDriverSettings? settings = null, IPAddress? from = null)
    {
        relay = new Relay(new IPEndPoint(IPAddress.Loopback, server.LocalPort), from ?? IPAddress.Loopback);
        var client = Add(new NetDriver(settings ?? new NetDriverSettings()));
        return (client, client.Connect(relay.EndPoint));
    }

    private NetDriver Add(NetDriver driver)
    {
        drivers.Add(driver);
        return driver;
    }

    /// <summary>Lets so many frames of 16 ms pass at all ends.</summary>
    private void Run(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            foreach (var driver in drivers)
            {
                driver.Flush();
            }

            relay?.Pass();
            foreach (var driver in drivers)
            {
                driver.Update(16);
            }
        }
    }

    private void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 200; frame++)
        {
            if (isDone())
            {
                return;
            }

            Run(1);
        }

        Assert.Fail("It does not happen.");
    }

    /// <summary>Nothing as long as a connection stands.</summary>
    private static Loss? LossOf(NetDriver driver, Connection connection)
    {
        while (driver.Pop(connection, out var data) is var next and not TransportEvent.None)
        {
            if (next == TransportEvent.Disconnect)
            {
                return (Loss)data[0];
            }
        }

        return null;
    }

    private static List<byte[]> Received(NetDriver driver, Connection connection)
    {
        var messages = new List<byte[]>();
        while (driver.Pop(connection, out var data) is var next and not TransportEvent.None)
        {
            if (next == TransportEvent.Data)
            {
                messages.Add(data.ToArray());
            }
        }

        return messages;
    }

    private static byte[] Bytes(int count)
    {
        var bytes = new byte[count];
        new Random(count).NextBytes(bytes);
        return bytes;
    }
}
