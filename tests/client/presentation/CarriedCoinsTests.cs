using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

public sealed class CarriedCoinsTests : IDisposable
{
    private readonly Runtime runtime = new();

    public CarriedCoinsTests() => ModelFile.Register(runtime.Content);

    public void Dispose() => runtime.Dispose();

    /// <summary>However the pilot leans and the gadget aims. The stack is all that tells how much somebody carries.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    [InlineData(0, 1)]
    [InlineData(0, -1)]
    public void NoVehicleCutsThroughTheCoinsThatItCarries(float aside, float along)
    {
        foreach (var definition in Actors.Load<VehicleManagerSettings>("data/match/vehicles").vehicles)
        {
            var vehicle = Actors.Vehicle(definition.Name, Vector3.Zero, 0);
            var coins = Actors.GiveCoins(vehicle.GetRequired<CollectableContainer>(), 6).ConvertAll(coin => coin.GetInChildren<MeshRenderer>()!);
            vehicle.GetRequired<VehicleMountBase>().OnExport(new VehicleControl { Steering = aside });
            vehicle.GetRequired<VehicleMotionAnimations>()
                .ReceiveMotionData(new VehicleMotionData { LocalAcceleration = new Vector3(aside, 0, along) * 40 });
            var gadget = vehicle.GetInChildren<GadgetVisuals>()!;
            gadget.UpdateHasTarget(true);
            gadget.UpdateTargetPosition(new Vector3(aside, 0, along) * 50);
            for (var i = 0; i < 90; i++)
            {
                runtime.RunFrame(1 / 60f);
            }

            var cuts =
                from part in vehicle.GetAllInChildren<MeshRenderer>()
                where part.Mesh is not null && coins.Exists(coin => Cuts(part, coin))
                select $"{definition.Name}: {part.Owner.Name}";
            Assert.Empty(cuts);
            vehicle.Destroy();
        }
    }

    /// <summary>Looks at points of the part that lie close together. A coin is a flat cylinder.</summary>
    private static bool Cuts(MeshRenderer part, MeshRenderer coin)
    {
        var (size, into) = (coin.Mesh!.Bounds.Size / 2, part.Transform.LocalToWorld * coin.Transform.WorldToLocal);
        var corners = Array.ConvertAll(part.Mesh!.Vertices, vertex => Vector3.Transform(vertex.Position, into) / size);
        foreach (var chunk in part.Mesh.Chunks)
        {
            for (var i = chunk.Fine.First; i < chunk.Fine.First + chunk.Fine.Count; i += 3)
            {
                var (a, b, c) = (corners[part.Mesh.Indices[i]], corners[part.Mesh.Indices[i + 1]], corners[part.Mesh.Indices[i + 2]]);
                if (IsNear(Vector3.Max(a, Vector3.Max(b, c))) && IsNear(-Vector3.Min(a, Vector3.Min(b, c))) && HoldsPointOf(a, b, c))
                {
                    return true;
                }
            }
        }

        return false;

        static bool IsNear(Vector3 farthest) => farthest is { X: > -1, Y: > -1, Z: > -1 };
    }

    private static bool HoldsPointOf(Vector3 a, Vector3 b, Vector3 c)
    {
        var steps = (int)(MathF.Max(Vector3.Distance(a, b), MathF.Max(Vector3.Distance(b, c), Vector3.Distance(c, a))) * 8) + 1;
        for (var u = 0; u <= steps; u++)
        {
            for (var v = 0; v <= steps - u; v++)
            {
                var point = a + ((b - a) * u / steps) + ((c - a) * v / steps);
                if (MathF.Abs(point.Z) < 1 && (point.X * point.X) + (point.Y * point.Y) < 1)
                {
                    return true;
                }
            }
        }

        return false;
    }
}
