using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Workshop;

/// <summary>What the build of this program has put beside it.</summary>
public sealed class BuiltContentTests : IDisposable
{
    private readonly Runtime runtime = new();

    public BuiltContentTests() => ModelFile.Register(runtime.Content);

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData("scout")]
    [InlineData("racer")]
    [InlineData("buggy")]
    [InlineData("hauler")]
    [InlineData("dozer")]
    public void AVehicleStandsOnItsWheelsAndHasItsPlaces(string name)
    {
        var vehicle = runtime.Content.Load<ModelData>($"models/vehicles/{name}").Now();

        Assert.Equal(4, vehicle.Wheels.Count);
        Assert.All(vehicle.Wheels, wheel => Assert.Equal(vehicle.Ground, wheel.Y - vehicle.WheelRadius, 0.02f));
        Assert.All(["pilot", "gadget", "mark", "exhaust"], place => Assert.Contains(place, vehicle.Points));
        Assert.All([vehicle.Meshes[ModelData.Body], vehicle.Meshes[ModelData.Wheel]], AssertDrawable);
    }

    [Theory]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    [InlineData("course")]
    public void ALevelComesToLifeInAWorld(string name)
    {
        runtime.Content.Register(file => new HcSerializedSubScene(file));
        using var world = new World(name);
        var entities = runtime.Content.Load<HcSerializedSubScene>($"levels/{name}").Now().LoadIntoWorld(world);

        Assert.Contains(
            entities,
            entity => world.Entities.TryRead<PhysicsCollider>(entity, out var ground) && ground.Value!.Shapes.Length > 50);
        Assert.All(entities.Where(world.Entities.Has<HcNetPreExistingEntity>), mark =>
            Assert.True(world.Entities.Has<HcNetEntity>(world.Entities.Read<HcNetPreExistingEntity>(mark).netEntity)));
    }

    [Theory]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    [InlineData("course")]
    public void ALevelHasItsScenery(string name)
    {
        var scenery = runtime.Content.Load<ModelData>($"levels/{name}/scenery").Now();

        Assert.All([scenery.Meshes[ModelData.Body], scenery.Meshes[ModelData.Markings], scenery.Meshes[ModelData.Skyline]], AssertDrawable);
    }

    /// <summary>Stuns travel as these numbers: who changes one breaks matches between two versions.</summary>
    [Theory]
    [InlineData("jolt", -1487048387)]
    [InlineData("spin-out", 533971958)]
    [InlineData("bubble", -1029287942)]
    [InlineData("stall", 819624988)]
    [InlineData("tumble", 1940820182)]
    public void AStunKeepsItsNumber(string name, int id) =>
        Assert.Equal(id, runtime.Content.Load<StunnedStateConfiguration>($"data/stuns/{name}").Now().GetId());

    [Fact]
    public void AFolderIsALabelForAllThatIsInIt()
    {
        var stuns = runtime.Content.LoadAll<StunnedStateConfiguration>("data/stuns").Now();
        Assert.Superset(new HashSet<string> { "bubble", "jolt", "tumble" }, stuns.Select(stun => stun.Name).ToHashSet());
    }

    private static void AssertDrawable(MeshData mesh)
    {
        Assert.NotEmpty(mesh.Chunks);
        foreach (var chunk in mesh.Chunks)
        {
            Assert.True(chunk.Fine.Count + chunk.Rough.Count > 0);
            Assert.InRange(chunk.Fine.First + chunk.Fine.Count, 0, mesh.Indices.Length);
            Assert.All(mesh.Indices.AsSpan(chunk.Fine.First, chunk.Fine.Count).ToArray(), index =>
                Assert.InRange((mesh.Vertices[index].Position - chunk.Centre).Length(), 0, chunk.Radius + 0.01f));
        }
    }
}
