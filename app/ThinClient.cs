using System.Numerics;
using Zell.Clankers.Matches;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>Lets a bot play at a server, without a picture. A dozen of them show what a server can bear.</summary>
internal static class ThinClient
{
    /// <returns>0 when the bot has driven there.</returns>
    public static int Run(GameOptions options, float seconds)
    {
        using var stop = new StopSignal();
        using var runtime = new Runtime();
        var setup = options.ChooseMatch(new MatchSetup());
        setup.Levels.RunWithAI = true;
        setup.Network.DesiredConnectionMode = MultiplayerContext.ConnectionMode.ThinClient;
        setup.Network.DesiredClientEndPoint = options.FindServer();
        using var runner = setup.CreateRunner();
        runner.Initialize();
        var session = runner.ClientSession!;
        var driven = 0f;
        Vector3? last = null;
        Timetable.Run(runtime, isPlaying: () => true, isDone: () =>
        {
            if (runner.LocalPlayer is { } player && session.GetSessionState<SimulationSessionState>() is { } rules
                && session.EntityManager.TryRead<Translation>(rules.GetVehicleEntityForPlayerId(session.GetPlayerId(player)), out var place))
            {
                driven += Vector3.Distance(last ?? place.Value, place.Value);
                last = place.Value;
            }

            return stop.IsGiven || runtime.Time.Now >= seconds || runner.HasFailed || runner.WhyServerIsLost is not null;
        });
        if (runner.WhyServerIsLost is { } reason)
        {
            EngineLog.Warning(reason);
        }

        Console.WriteLine(FormattableString.Invariant(
            $"{session.GetTimeComponent().simulationTick} ticks at {setup.Network.DesiredClientEndPoint}, {driven:0} m driven"));
        return driven > 1 ? 0 : 1;
    }
}
