using System.Net;
using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Transport;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.App;

public sealed class NetworkedMatchTests : NetworkedGame
{
    [Fact]
    public void OnABadLineAPlayerDrivesAsIfAlone()
    {
        StartServer("course");
        var throttle = 0f;
        var driver = Join("Pat", "Racer", () => new PlayerInput { IsReady = true, Throttle = throttle, Steering = 0.777f });
        var watcher = Join("Kim", "Scout");
        RunUntil(() => driver.Plays && watcher.Plays && MayDrive(driver));
        RunFrames(180);

        // The vehicle answers in the first step after the key was pressed.
        var (start, tick) = (driver.Position, driver.Time.furthestPredictedTick);
        throttle = 0.5f;
        RunUntil(() => driver.Time.furthestPredictedTick > tick);
        Assert.True(Vector3.Distance(start, driver.Position) > 0.002f);

        var truth = new Dictionary<uint, Vector3>();
        var vehicle = Server.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(driver.Id);
        var corrections = new List<float>();
        for (var frame = 0; frame < 1200; frame++)
        {
            RunFrames(1);
            truth[Server.GetTimeComponent().simulationTick + 1] = Server.EntityManager.Read<Translation>(vehicle).Value;
            Assert.InRange(driver.Time.targetPredictionTick - driver.Time.lastValidatedTick, 1u, 13u);
            if (truth.TryGetValue(driver.Time.lastValidatedTick, out var position))
            {
                corrections.Add(driver.GetCorrection(position));
            }
        }

        Assert.True(corrections.Count > 1100, $"{corrections.Count}");

        // Only where it scrapes along a wall, a hair's breadth decides what happens next.
        Assert.InRange(corrections.Order().ElementAt(corrections.Count * 95 / 100), 0, 0.005f);
        Assert.InRange(corrections.Max(), 0, 0.5f);
        Assert.Empty(Truth.WrongRecords);
        Assert.True(Truth.RightRecords > 2000, $"{Truth.RightRecords}");

        // On a slope it creeps on, and the two aren't at the same tick.
        throttle = 0;
        RunFrames(400);
        var seen = watcher.Entities.Read<Translation>(CopyOf(vehicle, Server, watcher)).Value;
        Assert.Equal(0, Vector3.Distance(driver.Position, seen), 0.02f);
        Assert.Empty(Log);
    }

    [Fact]
    public void WhoseInputsAlwaysComeTooLateDrivesAndShootsAllTheSame()
    {
        DelayMs = 250;
        StartServer("course");
        var driver = Join("Pat", "Scout", () => new PlayerInput { IsReady = true, Throttle = 1, Gadget = true });
        RunUntil(() => driver.Plays);
        var vehicle = Server.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(driver.Id);
        RunUntil(() => Server.EntityManager.Read<PhysicsVelocity>(vehicle).Linear.Length() > 10);
        RunUntil(() => Server.EntityManager.Query<ProjectileEntity>().Count > 0);
    }

    /// <summary>As far ahead as he may be, he has steps without a tick of their own.</summary>
    [Fact]
    public void WhoIsFarAwayJumpsWheneverHePressesTheKey()
    {
        const int Jumps = 20;
        DelayMs = 140;
        StartServer("course");
        var isPressed = false;
        var driver = Join("Pat", "Racer", () =>
        {
            var actions = isPressed ? PlayerInputActions.Jump : PlayerInputActions.None;
            isPressed = false;
            return new PlayerInput { IsReady = true, Actions = actions };
        });
        RunUntil(() => driver.Plays);
        RunFrames(240);
        var vehicle = Server.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(driver.Id);
        var jumps = 0;
        Server.AddPostFixedStepCallback((_, _) =>
            jumps += Server.EntityManager.Read<VehicleControl>(vehicle).Actions == PlayerInputActions.Jump ? 1 : 0);
        for (var press = 0; press < Jumps; press++)
        {
            isPressed = true;
            RunFrames(41);
        }

        RunFrames(60);
        Assert.Equal(Jumps, jumps);

        // But not once a server goes on that hung for a while.
        Server.SetFixedDeltaTime(1000);
        RunFrames(30);
        isPressed = true;
        RunFrames(30);
        Server.SetFixedDeltaTime(1 / 30f);
        RunFrames(120);
        Assert.Equal(Jumps, jumps);
    }

    /// <param name="delayMs">How long a message is on its way. From 200 on a client can't be as far ahead as it should.</param>
    /// <param name="pause">For how many seconds the player's program hangs now and then, while the server goes on.</param>
    [Theory]
    [InlineData(60, 0)]
    [InlineData(250, 0)]
    [InlineData(60, 3)]
    public void EachCommandIsCarriedOutOnceAndInOrderHoweverLateItComes(int delayMs, float pause)
    {
        DelayMs = delayMs;
        StartServer("course");
        Server.SetMaxFixedUpdatesPerFrame(100);
        var (sample, asked) = (0, new List<int>());
        Player? player = null;
        player = Join("Pat", "Scout", () =>
        {
            // No vehicle has these numbers, so nothing else happens.
            var command = player?.Plays is true && ++sample % 7 == 0
                ? new PlayerCommand(PlayerCommandId.ChangeVehicle, 1000 + sample)
                : default;
            if (command.Arg0 != 0)
            {
                asked.Add(command.Arg0);
            }

            return new PlayerInput { IsReady = true, Command = command };
        });
        var carriedOut = ListenForCommands();
        for (var frame = 1; frame <= 1200; frame++)
        {
            RunFrames(1, pause > 0 && frame % 37 == 0 ? pause : 1 / 60f);
        }

        Assert.True(carriedOut.Count > 60, $"{carriedOut.Count}");
        Assert.Equal(asked.Take(carriedOut.Count), carriedOut);
        Assert.InRange(asked.Count - carriedOut.Count, 0, 3);
    }

    /// <summary>The server hears of him all the same, by whatever is shorter than an input.</summary>
    [Fact]
    public void ACommandArrivesThoughNoInputGetsThroughForAWhile()
    {
        const int LongestHeartbeat = 14;
        StartServer("course");
        Way = new Relay(ServerEndPoint, IPAddress.Loopback);
        var asked = 0;
        var player = Join("Pat", "Scout", () => new PlayerInput
        {
            IsReady = true,
            Command = asked-- == 1 ? new PlayerCommand(PlayerCommandId.ChangeVehicle, 1000) : default,
        });
        RunUntil(() => player.Plays);
        RunFrames(60);
        var carriedOut = ListenForCommands();

        Way.Fate = () => Way.Seen[^1] is { IsForServer: true, Bytes.Length: > LongestHeartbeat } ? [] : [0];
        asked = 1;
        RunFrames(300);
        Assert.Empty(carriedOut);

        Way.Fate = () => [0];
        RunUntil(() => carriedOut.Count > 0);
        RunFrames(60);
        Assert.Equal([1000], carriedOut);
    }

    /// <param name="delayMs">How long a message is on its way. With 150 the shooter is now and then as far ahead as he may be.</param>
    [Theory]
    [InlineData(60)]
    [InlineData(150)]
    public void EverybodySeesEachShotOnce(int delayMs)
    {
        DelayMs = delayMs;
        StartServer("course");
        var frame = 0;
        var shooter = Join(
            "Pat", "Scout", () => new PlayerInput { IsReady = true, Gadget = frame % 400 < 90, Steering = 1, Throttle = 0.4f });
        var watcher = Join("Kim", "Dozer");
        RunUntil(() => shooter.Plays && watcher.Plays && MayDrive(shooter));
        RunFrames(180);

        var worlds = new[] { Server.EntityManager, shooter.Entities, watcher.Entities };
        var shots = worlds.Select(world => (Flying: world.Query<ProjectileEntity>(), Seen: new HashSet<Entity>())).ToArray();
        for (; frame < 1600; frame++)
        {
            RunFrames(1);
            foreach (var (flying, seen) in shots)
            {
                seen.UnionWith(flying.ToArray());
            }
        }

        Assert.InRange(shots[0].Seen.Count, 16, 32);   // some of the four times that it fires, eight pellets each
        Assert.All(shots, shot => Assert.Equal(shots[0].Seen.Count, shot.Seen.Count));
        Assert.Empty(Truth.WrongRecords);
        Assert.Empty(Log);
    }

    [Fact]
    public void WhoLacksTheTemplateOfAShotPlaysOnWithoutIt()
    {
        StartServer("course");
        var shooter = Join("Pat", "Scout", () => new PlayerInput { IsReady = true, Gadget = true });
        var watcher = Join("Kim", "Dozer");
        watcher.State.LocalClientConnected += (_, _) => watcher.Session.QueueWorldModifier(
            (_, _) => watcher.Entities.Destroy(watcher.Entities.Query<ProjectileEntity, Template>()));
        RunUntil(() => shooter.Plays && watcher.Plays && MayDrive(shooter));
        RunFrames(500);

        Assert.Contains("there is no template", Assert.Single(TakeErrors()));
        Assert.Empty(Truth.WrongRecords);
    }

    [Fact]
    public void PlayersComeWithNameAndVehicleAndGo()
    {
        StartServer("coin-haul", maxPlayers: 2);
        var first = Join("Pat", "Racer");
        RunUntil(() => first.Plays);
        var second = Join("Kim", "Hauler");
        RunUntil(() => second.Plays && first.Entities.Query<VehicleEntity>().Count == 2);
        HcNetDisconnectReason? reason = null;
        var third = Join("Alex", "Scout");
        third.State.LocalClientDisconnected += why => reason = why;
        RunUntil(() => reason is not null);

        Assert.Equal(HcNetDisconnectReason.AuthFailed, reason);
        Assert.Equal(("Pat", "Kim"), (second.State.GetPlayerName(first.Id), first.State.GetPlayerName(second.Id)));
        var vehicles = first.Entities.Query<VehicleEntity>().ToArray();
        Assert.Equal([TypeOf("Hauler"), TypeOf("Racer")], vehicles.Select(vehicle => first.Entities.Read<VehicleTypeIdentifier>(vehicle).Value).Order());

        second.Session.Dispose();
        RunUntil(() => first.Entities.Query<VehicleEntity>().Count == 1);
        Assert.True(first.Plays);
        Assert.Empty(Truth.WrongRecords);
        Assert.Empty(Log);
    }

    [Fact]
    public void WhoLacksAVehicleOfOthersPlaysWithoutIt()
    {
        StartServer("course");
        var first = Join("Pat", "Racer");
        RunUntil(() => first.Plays);
        Server.EntityManager.Write<VehicleTypeIdentifier>(Server.EntityManager.Query<VehicleEntity>().ToArray()[0]).Value = 777;
        var second = Join("Kim", "Hauler");
        RunUntil(() => second.Plays);
        RunFrames(30);

        Assert.Equal(1, second.Entities.Query<VehicleEntity>().Count);
        Assert.Equal(["The server has a vehicle of type 777, for which there is no template here."], TakeErrors());
    }

    /// <summary>The numbers of all commands that the server carries out from now on.</summary>
    private List<int> ListenForCommands()
    {
        var players = Server.EntityManager.Query<PlayerInputComponent>();
        var carriedOut = new List<int>();
        Server.AddPostFixedStepCallback((_, _) => carriedOut.AddRange(players.ToArray()
            .Select(entity => Server.EntityManager.Read<PlayerInputComponent>(entity).input.Command.Arg0).Where(number => number != 0)));
        return carriedOut;
    }

    private static bool MayDrive(Player player) =>
        player.Entities.HasSingleton<GamemodeComponent>()
        && player.Entities.Singleton<GamemodeComponent>().state == GamemodeState.Playing;
}
