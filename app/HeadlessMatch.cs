using System.Diagnostics;
using System.Numerics;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Physics;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.App;

/// <summary>
/// Plays a match without a picture, to its end or for some seconds, and tells how it went: alone as fast as it goes, or at a server, where
/// a bot drives. A dozen of them show what a server can bear.
/// </summary>
internal static class HeadlessMatch
{
    /// <returns>0 when all went well: the vehicle has driven and the log has no error.</returns>
    public static int Run(GameOptions options, float seconds)
    {
        var errors = 0;
        EngineLog.Written += Count;
        var started = Stopwatch.GetTimestamp();
        using var stop = new StopSignal();
        using var runtime = new Runtime();
        ModelFile.Register(runtime.Content);
        var setup = options.ChooseMatch(new MatchSetup());
        if (options.Connect is not null)
        {
            setup.Levels.RunWithAI = true;
            setup.Network.DesiredClientEndPoint = options.FindServer();

            // Sounds come from what would be seen.
            setup.Network.DesiredConnectionMode = options.Sound is null ? ConnectionMode.ThinClient : ConnectionMode.Client;
        }

        using var runner = setup.CreateRunner(MatchPicture.Of(setup));
        runner.Initialize();
        using var sound = options.Sound is null ? null : new SoundRecording(runtime, options.Sound);
        var session = runner.ClientSession!;
        runtime.Devices.Keyboard.Press(Key.W);
        var (driven, vehicleName) = (0f, "no vehicle");
        Vector3? last = null;
        Timetable.Run(runtime, isPlaying: () => options.Connect is not null, isDone: () =>
        {
            sound?.Take(Timetable.Step);
            if (runner.LocalPlayer is { } player && session.GetSessionState<SimulationSessionState>() is { } rules
                && rules.GetVehicleEntityForPlayerId(session.GetPlayerId(player)) is var vehicle
                && session.EntityManager.TryRead<Translation>(vehicle, out var place))
            {
                vehicleName = setup.Vehicles.GetVehicleOfType(session.EntityManager.Read<VehicleTypeIdentifier>(vehicle).Value)!.vehicleName;
                driven += Vector3.Distance(last ?? place.Value, place.Value);
                last = place.Value;
            }

            return runtime.Time.Now >= seconds || stop.IsGiven || errors > 0
                || runner.WhyServerIsLost is not null || runner.ClientSessionState is { IsLineBack: true }
                || session.GetSessionState<GamemodeSimulationState>() is { CurrentGamemodeState: GamemodeState.Exit };
        });

        var (phase, result) = session.GetSessionState<GamemodeSimulationState>() is { } mode ? (mode.CurrentGamemodeState, mode.CurrentGamemodeResult) : default;
        var ticks = session.GetTimeComponent().simulationTick;
        runner.Dispose();
        runtime.RunFrame(Timetable.Step);
        EngineLog.Written -= Count;
        var real = Stopwatch.GetElapsedTime(started).TotalSeconds;
        Console.WriteLine(FormattableString.Invariant(
            $"{options.Connect ?? setup.Levels.LevelToPlay}, {vehicleName}: {ticks} ticks in {real:0.0} s, {driven:0} m driven, {errors} errors, {phase}, result {result}"));
        return errors == 0 && driven > 1 ? 0 : 1;

        void Count(LogEntry entry) => errors += entry.Level == LogLevel.Error ? 1 : 0;
    }
}
