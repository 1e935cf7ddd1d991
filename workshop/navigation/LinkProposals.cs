using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Workshop;

/// <summary>Tells the designer of a level where else one could drop or jump there.</summary>
internal static class LinkProposals
{
    /// <param name="output">Gets a line for each link.</param>
    /// <param name="folder">With the built content.</param>
    /// <param name="level">The name of the level's file.</param>
    /// <exception cref="ContentException">There is no such level.</exception>
    public static void Print(TextWriter output, string folder, string level)
    {
        using var runtime = new Runtime();
        runtime.Content.AddCatalog(folder);
        using var world = new World(level);
        var physics = Load(runtime.Content, level, world);
        var mesh = runtime.Content.Load<NavigationSurface>($"levels/{level}/navigation").Now().Mesh;
        var solid = new CollisionFilter(~0u, (uint)(PhysicsCategories.Level | PhysicsCategories.Barrier));
        var generator = new NavMeshLinksGenerator(mesh, physics) { Layers = solid };
        foreach (var link in generator.Generate())
        {
            output.WriteLine(FormattableString.Invariant($"{link.Area} from {link.TakeOff.Middle:0.0} to {link.Landing.Middle:0.0}"));
        }
    }

    /// <summary>What stands in a level when a match begins.</summary>
    internal static PhysicsWorld Load(ContentSystem content, string level, World world)
    {
        content.Register(file => new HcSerializedSubScene(file));
        content.Load<HcSerializedSubScene>($"levels/{level}").Now().LoadIntoWorld(world);
        var group = world.GetOrCreate<SimulationGroup>();
        group.Add(world.GetOrCreate<PhysicsBuildSystem>());
        group.Update();
        return world.System<PhysicsBuildSystem>().PhysicsWorld;
    }
}
