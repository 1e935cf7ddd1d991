/*
 * Collects traffic, step costs and prediction errors of a match, with one Watch after each step,
 * and sums them up in Print. For the errors, NotePlace files where the server has a player's
 * vehicle; NoteCorrection fetches that place once the client has validated the same tick and
 * compares it with the client's predicted history. Print needs at least one watched step and one
 * correction, because an empty list has no median.
 */
using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Bench.Network;

/// <summary>Watches a networked match from step to step.</summary>
internal sealed class NetworkReport(NetworkWorld world)
{
    /// <summary>A vehicle that is farther off was put elsewhere after its loss, and where to, only the server knows.</summary>
    private const float FarthestCorrection = 5;

    private readonly Dictionary<(uint Tick, int Player), Vector3> places = [];
    private readonly List<double> serverSteps = [];
    private readonly List<double> clientSteps = [];
    private readonly List<double> corrections = [];
    private readonly List<double> allocations = [];
    private long bytesDown;
    private long bytesUp;
    private int largestSnapshot;

    public void Watch()
    {
        serverSteps.Add(world.Server.Milliseconds);
        // Server and client steps share this list, so the printed median is over all machines.
        allocations.Add(world.Server.AllocatedBytes);
        foreach (var size in world.Server.Session.SimulationWorld.System<HcNetServerSystem>().GetAllSnapshotSendSizes())
        {
            bytesDown += size;
            largestSnapshot = Math.Max(largestSnapshot, size);
        }

        foreach (var client in world.Clients)
        {
            clientSteps.Add(client.Milliseconds);
            allocations.Add(client.AllocatedBytes);
            var connection = client.Session.SimulationWorld.System<HcNetClientSystem>();
            bytesUp += connection.GetInputSendSize();
            NotePlace(connection.ClientNetworkId);
            NoteCorrection(client, connection.ClientNetworkId);
        }
    }

    public void Print()
    {
        // Steps times seconds per step times clients: 3600 steps of 1/60 s with six clients would
        // make 360. The byte sums are over all clients, so dividing by this gives the rate of one.
        var clientSeconds = serverSteps.Count * world.Server.Session.GetTimeComponent().fixedDeltaTime * world.Clients.Count;
        Figures.Print("down per client", bytesDown / clientSeconds, "B/s");
        Figures.Print("up per client", bytesUp / clientSeconds, "B/s");
        Figures.Print("largest snapshot", largestSnapshot, "B");
        Figures.Print("server step", Median(serverSteps), "ms");
        Figures.Print("client step", Median(clientSteps), "ms");
        Console.WriteLine(FormattableString.Invariant($"correction: {Median(corrections):0.#####} m, at worst {corrections.Max():0.##} m"));
        Figures.Print("allocated per step", Median(allocations), "B");
    }

    private static double Median(List<double> values)
    {
        // Sorts the caller's list in place; the order in time is lost, which nothing here relies
        // on.
        values.Sort();
        return values[values.Count / 2];
    }

    private void NotePlace(int player)
    {
        var session = world.Server.Session;
        var vehicle = session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(player);
        // The place after tick 99 is filed under 100, the number by which NoteCorrection looks it
        // up.
        places[(session.GetTimeComponent().simulationTick + 1, player)] = session.EntityManager.Read<Translation>(vehicle).Value;
    }

    /// <summary>How far the player's vehicle was, by the latest word of the server, from where the client had thought it to be.</summary>
    private void NoteCorrection(NetworkPeer client, int player)
    {
        var tick = client.Session.EntityManager.Singleton<HcNetClientTime>().lastValidatedTick;
        var vehicle = client.Session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(player);
        var foretold = client.Session.SimulationWorld.System<HcNetClientEntitySystem>().Deserializer.PredictedPhysicsSnapshots;
        // Remove takes the place out, so a tick that stays the last validated one for several
        // steps is compared once. The place is used up even if the history has no snapshot for the
        // tick or the distance is 5 or more; no correction is added then.
        if (places.Remove((tick, player), out var place)
            && foretold.TryGetSnapshotBuffer(vehicle, out var history)
            && history.GetSnapshotAtTick(tick, out var state)
            && Vector3.Distance(place, state.worldFromBody.Position) is < FarthestCorrection and var distance)
        {
            corrections.Add(distance);
        }
    }
}
