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
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>Plays a match without a picture, as fast as it goes, to its end or for some seconds, and tells how it went.</summary>
public static class HeadlessMatch
{
    private const float Frame = 1 / 60f;

    /// <returns>0 when all went well: the vehicle has driven and the log has no error.</returns>
    internal static int Run(GameOptions options, float seconds)
    {
        var errors = 0;
        EngineLog.Written += Count;
        var started = Stopwatch.GetTimestamp();
        using var runtime = new Runtime();
        ModelFile.Register(runtime.Content);
        var setup = options.ChooseMatch(new MatchSetup());
        using var runner = setup.CreateRunner(MatchPicture.Of(setup));
        runner.Initialize();
        using var sound = options.Sound is null ? null : new SoundRecording(runtime, options.Sound);
        var session = runner.ClientSession!;
        var rules = session.GetSessionState<SimulationSessionState>()!;
        var mode = session.GetSessionState<GamemodeSimulationState>()!;
        runtime.Devices.Keyboard.Press(Key.W);
        var (driven, vehicleName) = (0f, "no vehicle");
        Vector3? last = null;
        while (session.GetTimeComponent() is var time && time.simulationTick * time.fixedDeltaTime < seconds
            && mode.CurrentGamemodeState != GamemodeState.Exit && errors == 0)
        {
            runtime.RunFrame(Frame);
            sound?.Take(Frame);
            var vehicle = rules.GetVehicleEntityForPlayerId(session.GetPlayerId(runner.LocalPlayer!));
            if (session.EntityManager.TryRead<Translation>(vehicle, out var place))
            {
                vehicleName = setup.Vehicles.GetVehicleOfType(session.EntityManager.Read<VehicleTypeIdentifier>(vehicle).Value)!.vehicleName;
                driven += Vector3.Distance(last ?? place.Value, place.Value);
                last = place.Value;
            }
        }

        var (phase, result) = (mode.CurrentGamemodeState, mode.CurrentGamemodeResult);
        var ticks = session.GetTimeComponent().simulationTick;
        runner.Dispose();
        runtime.RunFrame(Frame);
        EngineLog.Written -= Count;
        var real = Stopwatch.GetElapsedTime(started).TotalSeconds;
        Console.WriteLine(FormattableString.Invariant(
            $"{setup.Levels.LevelToPlay}, {vehicleName}: {ticks} ticks in {real:0.0} s, {driven:0} m driven, {errors} errors, {phase}, result {result}"));
        return errors == 0 && driven > 1 ? 0 : 1;

        void Count(LogEntry entry) => errors += entry.Level == LogLevel.Error ? 1 : 0;
    }
}
