using System.Net;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Net;

/// <summary>Whoever speaks nonsense, an honest player plays on.</summary>
public sealed class HostilePeerTests : CartMatch
{
    private readonly Random random = new(5);

    [Fact]
    public void StrangersWhoSendNoiseAreThrownOutAndFillNothing()
    {
        StartServer();
        var honest = Join();
        RunUntil(() => honest.Plays);
        for (var stranger = 0; stranger < 20; stranger++)
        {
            using var driver = new NetDriver(new NetDriverSettings());
            var connection = Call(driver);
            for (var frame = 0; frame < 600 && driver.StateOf(connection) != ConnectionState.Disconnected; frame++)
            {
                driver.Send(connection, (Pipeline)random.Next(2), Noise(random.Next(4)));
                Run(driver, 1);
            }

            Assert.Equal(ConnectionState.Disconnected, driver.StateOf(connection));
        }

        Assert.Equal(1, Server.Server!.ConnectedClientCount);
        Assert.Single(honest.State.Told);
        AssertPlaysOn(honest);
    }

    [Fact]
    public void AClientThatMayPlayAndSendsNoiseHurtsNobodyElse()
    {
        StartServer();
        var honest = Join();
        RunUntil(() => honest.Plays);
        using var driver = new NetDriver(new NetDriverSettings());
        var connection = Call(driver);
        Run(driver, 20);
        driver.Send(connection, Pipeline.Reliable, AuthRequest());
        Run(driver, 20);
        Assert.Equal(2, Server.Server!.ConnectedClientCount);

        for (var frame = 0; frame < 1200; frame++)
        {
            for (var message = 0; message < 20; message++)
            {
                driver.Send(connection, Pipeline.Unreliable, Noise(random.Next(3)));
            }

            Run(driver, 1);
        }

        Assert.Equal(ConnectionState.Connected, driver.StateOf(connection));
        AssertPlaysOn(honest);
    }

    [Fact]
    public void OfAFloodOfInputsTheServerReadsOnlySoManyAStep()
    {
        StartServer();
        using var driver = new NetDriver(new NetDriverSettings());
        var connection = Call(driver);
        Run(driver, 20);
        driver.Send(connection, Pipeline.Reliable, AuthRequest());
        Run(driver, 20);
        var inputs = ServerEntities.Buffer<HcNetInPlayerInputBufferElement>(Server.Server!.GetNetworkEntity(1));
        var most = 0;
        for (var frame = 0; frame < 10; frame++)
        {
            for (var message = 0; message < 100; message++)
            {
                driver.Send(connection, Pipeline.Unreliable, Noise((int)HcNetProtocol.PlayerInput));
            }

            Run(driver, 1);
            most = Math.Max(most, inputs.Count);
        }

        Assert.InRange(most, 4096, 4500);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AClientThatAcknowledgesNothingNewIsSentAwayButHasTimeToLoadALevel(bool repeatsOldNews)
    {
        StartServer();
        using var driver = new NetDriver(new NetDriverSettings());
        var connection = Call(driver);
        Run(driver, 20);
        driver.Send(connection, Pipeline.Reliable, AuthRequest());
        for (var second = 0; second < 125; second++)
        {
            Run(driver, 60);
            if (repeatsOldNews)
            {
                driver.Send(connection, Pipeline.Unreliable, Acknowledgement((byte)(second % 2)));
            }

            while (driver.Pop(connection, out _) is TransportEvent.Data or TransportEvent.Connect)
            {
            }

            Assert.True(second > 100 || driver.StateOf(connection) == ConnectionState.Connected);
        }

        Assert.Equal(ConnectionState.Disconnected, driver.StateOf(connection));
    }

    [Fact]
    public void AMessageThatIsSentAgainLaterSaysNothingNew()
    {
        StartServer();
        using var driver = new NetDriver(new NetDriverSettings());
        var connection = Call(driver);
        Run(driver, 20);
        driver.Send(connection, Pipeline.Reliable, AuthRequest());
        Run(driver, 20);
        foreach (var (time, tick) in new[] { (4, 40), (5, 50), (4, 40) })
        {
            driver.Send(connection, Pipeline.Unreliable, Acknowledgement((byte)tick, (byte)time));
            Run(driver, 2);
        }

        var client = Server.Server!.GetNetworkEntity(1);
        Assert.Equal(50u, ServerEntities.Read<HcNetSnapshotAckComponent>(client).ClientLastReceivedSnapshotTick);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void ACallWithAStrayByteBehindItEndsTheConnection(int strayBytes)
    {
        StartServer();
        using var driver = new NetDriver(new NetDriverSettings());
        var connection = Call(driver);
        Run(driver, 20);
        driver.Send(connection, Pipeline.Reliable, [.. AuthRequest(), .. new byte[strayBytes].Select(_ => (byte)0xFF)]);
        Run(driver, 20);

        Assert.Equal(ConnectionState.Disconnected, driver.StateOf(connection));
        Assert.Equal(["listening", "1 left"], Server.Told);
    }

    [Fact]
    public void AClientKeepsNothingThatOnlyAServerReadsAndIsLetInOnce()
    {
        StartServer();
        var player = Join();
        RunUntil(() => player.Plays);
        var server = ServerSession.SimulationWorld;
        var client = server.System<HcNetServerSystem>().GetNetworkEntity(player.Id);
        var connection = ServerEntities.Read<HcNetConnectionComponent>(client).connection;
        server.System<HcNetDriverSystem>().Driver!.Send(connection, Pipeline.Unreliable, Noise((int)HcNetProtocol.PlayerInput));
        server.System<HcNetRpcSystem>().SendRpc(client, new HcRpcAuthResponse { Accepted = true, clientNetworkId = 9 }, [42]);
        RunFrames(20);

        var ownEnd = player.Session.SimulationWorld.System<HcNetClientSystem>().ClientConnectionEntity;
        Assert.Equal(0, player.Entities.Buffer<HcNetInPlayerInputBufferElement>(ownEnd).Count);
        Assert.Equal(["I am 1, 42"], player.State.Told);
        Assert.Single(player.Session.Players);
    }

    private void AssertPlaysOn(Player honest)
    {
        var tick = ServerSession.GetTimeComponent().simulationTick;
        RunFrames(120);
        Assert.Equal(60u, ServerSession.GetTimeComponent().simulationTick - tick);
        Assert.True(honest.Time.lastValidatedTick > tick + 50);
        Assert.Equal(0, WrongRecords);
        Assert.DoesNotContain(Log, entry => entry.Exception is not null);
        var newcomer = Join();
        RunUntil(() => newcomer.Plays);
    }

    private Connection Call(NetDriver driver) => driver.Connect(
        new IPEndPoint(IPAddress.Loopback, ServerSession.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort));

    private void Run(NetDriver driver, int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            driver.Flush();
            driver.Update(1000f / 60);
            RunFrames(1);
        }
    }

    /// <summary>An input message without inputs, from a client that has read the snapshot of that tick.</summary>
    private static byte[] Acknowledgement(byte tick, byte time = 0) =>
        [(byte)HcNetProtocol.PlayerInput, time, .. new byte[7], tick, 0, 0, 0, 1, 0];

    private byte[] Noise(int protocol)
    {
        var bytes = new byte[random.Next(120, 200)];
        random.NextBytes(bytes);
        bytes[0] = (byte)protocol;
        return bytes;
    }

    /// <summary>What a client says first.</summary>
    private static byte[] AuthRequest()
    {
        ulong[] hashes =
        [
            Component<HcRpcAuthRequest>.Type.StableHash, Component<HcRpcAuthResponse>.Type.StableHash,
            Component<HcRpcClientConnected>.Type.StableHash, Component<HcRpcClientDisconnected>.Type.StableHash,
        ];
        return [(byte)HcNetProtocol.Rpc, (byte)hashes.Order().ToList().IndexOf(hashes[0]), 0, 1, 7];
    }
}
