using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>A session that shows carts, which only tests know. Frames last a quarter of a second, and so do steps.</summary>
public abstract class PresentationFixture : ContentFixture
{
    protected const float Step = 0.25f;

    protected static readonly Hash128 Red = new(1, 0, 0, 0);
    protected static readonly Hash128 Blue = new(2, 0, 0, 0);

    private readonly List<CatalogEntry> templates = [];

    protected PresentationFixture()
    {
        Runtime.Time.FixedDeltaTime = Step;
        WriteTemplate("carts/red", Red);
        WriteTemplate("carts/blue", Blue);
        ContentCatalog.Write(Path.Combine(Folder, ContentCatalog.FileName), templates);
        Runtime.Content.AddCatalog(Folder);
        Session.Initialise("Test");
        Session.SetMaxFixedUpdatesPerFrame(10);
        Session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
    }

    protected HcSession Session { get; } = new();

    protected HcSceneObjectPresentationState State => Session.GetSessionState<HcSceneObjectPresentationState>()!;

    protected IReadOnlyList<SceneObject> Shown => State.InjectionScene.Roots;

    protected void RunFrame(float deltaTime = Step) => Runtime.RunFrame(deltaTime);

    /// <summary>Loads a template for as long as its state lives.</summary>
    protected IHcSessionState ShowCarts(string key)
    {
        var state = new HcVisualPrefabState<CartExportSystem, Cart>(new HcAddressableLoadRequest(key));
        state.InitState(Session);
        return state;
    }

    protected Entity AddCart(Hash128 visual, Vector3 at = default)
    {
        var cart = Session.EntityManager.Create();
        Session.EntityManager.Add<Cart>(cart);
        Session.EntityManager.Add(cart, new VisualPrefabGuid { guid = visual });
        Session.EntityManager.Add(cart, new Translation { Value = at });
        Session.EntityManager.Add(cart, new Rotation { Value = Quaternion.Identity });
        Session.EntityManager.Add<InterpolatedTranslation>(cart);
        Session.EntityManager.Add<InterpolatedRotation>(cart);
        return cart;
    }

    private void WriteTemplate(string key, Hash128 guid)
    {
        var file = key.Replace('/', '-') + ".json";
        File.WriteAllText(Path.Combine(Folder, file), $$"""{"name": "{{key}}", "behaviours": [{"type": "HcSessionBehaviour"}]}""");
        templates.Add(new CatalogEntry(key, guid.ToString(), "SceneObject", file, [], []));
    }
}

public struct Cart : IComponent;

public struct CartExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class CartExportSystem(World world) : HcEntitySceneObjectExportSystem<Cart, CartExport>(world, capacity: 2)
{
    /// <summary>What the carts' exporters were told.</summary>
    public List<string> Calls { get; } = [];

    protected override HcEntitySceneObjectExporter[] CreateExporters() =>
        [new InterpolatedTransformExporter(), new HcSessionExporter(), new NotingExporter(Calls)];

    private sealed class NotingExporter(List<string> calls) : HcEntitySceneObjectExporter
    {
        public override void OnCreate() => calls.Add("create");

        public override void OnExport() => calls.Add("export");

        public override void OnUpdate(float frameAlpha) => calls.Add($"update {frameAlpha}");

        public override void OnDestroy() => calls.Add("destroy");
    }
}

/// <summary>Balls come and go all the time.</summary>
public struct Ball : IComponent;

public struct BallExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class BallExportSystem(World world) : HcEntitySceneObjectExportSystem<Ball, BallExport>(world, capacity: 2, spares: 1)
{
    protected override HcEntitySceneObjectExporter[] CreateExporters() => [];
}
