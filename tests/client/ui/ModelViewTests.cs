using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Ui;

/// <summary>Models that stand behind the screens.</summary>
public sealed class ModelViewTests : IDisposable
{
    private readonly Runtime runtime = new();

    public ModelViewTests() => ModelFile.Register(runtime.Content);

    public void Dispose() => runtime.Dispose();

    /// <summary>The result is known while the curtain is still closed.</summary>
    [Fact]
    public void APilotWhoIsNotSeenYetTakesTheResultToHeart()
    {
        var view = new SceneObject("pilot").Add<PilotMetaView>();
        view.SetVisible(false);
        view.AddPilot(runtime.Content.Load<SceneObject>("objects/pilots/standing"), view.PlayLose);
        Run();
        view.SetVisible(true);
        Run();
        Assert.Equal("lose", view.Owner.GetInChildren<Animator>()!.GetState(0).Name);
    }

    [Fact]
    public void TheGunOfAVehicleInAMenuLooksAhead()
    {
        GamePlayContainerState.OpenWhereMissing();
        var view = new SceneObject("vehicle").Add<VehicleMetaView>();
        view.Transform.Position = new Vector3(5, 0, 9);
        view.AddVehicle(runtime.Content.Load<SceneObject>("objects/vehicles/buggy"));
        Run();
        var gun = view.Owner.GetInChildren<GadgetVisuals>()!;
        Assert.Equal(1, Vector3.Dot(gun.Transform.Forward, view.Transform.Forward), 0.001f);
    }

    [Fact]
    public void AVehicleArrivesEachTimeItComesIntoSight()
    {
        GamePlayContainerState.OpenWhereMissing();
        var view = new SceneObject("vehicle").Add<VehicleMetaView>();
        view.AddVehicle(runtime.Content.Load<SceneObject>("objects/vehicles/buggy"));
        Run();
        Assert.Equal(Vector3.One, Size());
        view.SetVisible(false);
        Run();
        view.SetVisible(true);
        runtime.RunFrame(5);
        Assert.InRange(Size().X, 0.01f, 0.2f);
        Run();
        Assert.Equal(Vector3.One, Size());

        Vector3 Size() => view.Owner.GetInChildren<VehicleModel>()!.Transform.WorldScale;
    }

    /// <summary>What the level gains is easily forgotten there.</summary>
    [Fact]
    public void MenusShowAllPartsOfTheirRoof()
    {
        var level = runtime.Content.LoadScene("scenes/levels/coin-haul").Now();
        var expected = PartsOf(level.Roots);
        Assert.NotEmpty(expected);
        foreach (var roof in new[] { "objects/screens/roof", "objects/screens/stage" })
        {
            Assert.Equal(expected, PartsOf([runtime.Content.Instantiate(roof).Now()]));
        }

        static IEnumerable<string> PartsOf(IEnumerable<SceneObject> roots) =>
            roots.SelectMany(root => root.GetAllInChildren<MeshRenderer>()).Where(part => part.IsStanding).Select(part => part.Part).Order();
    }

    private void Run()
    {
        for (var i = 0; i < 60; i++)
        {
            runtime.RunFrame(1 / 30f);
        }
    }
}
