using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Entities and the scene objects that show them.</summary>
public sealed class SceneObjectExportTests : PresentationFixture
{
    private List<string> Calls => Session.SimulationWorld.System<CartExportSystem>().Calls;

    [Fact]
    public void AnEntityIsSeenFromItsFirstTickToItsEnd()
    {
        ShowCarts("carts/red");
        RunFrame();
        var cart = AddCart(Red);
        RunFrame(Step / 4);
        Assert.Empty(Shown);

        RunFrame(3 * Step);
        Assert.Equal("carts/red", Assert.Single(Shown).Name);
        Assert.Same(Shown[0], HcEntitySceneObjectComponentUtils.GetEntitySceneObject(Session.EntityManager, cart));
        Assert.Same(Session, Shown[0].Get<HcSessionBehaviour>()!.Session);

        RunFrame(Step / 4);
        Session.EntityManager.Destroy(cart);
        RunFrame(Step / 4);
        Assert.Empty(Shown);
        Assert.False(Session.EntityManager.Exists(cart));
        Assert.Equal(["create", "export", "update 0.75", "update 0.8333333", "destroy"], Calls);
    }

    [Fact]
    public void AnEntityWaitsForItsTemplate()
    {
        ShowCarts("carts/red");
        AddCart(Blue);
        RunFrame();
        RunFrame();
        Assert.Empty(Shown);

        ShowCarts("carts/blue");
        RunFrame();
        Assert.Equal("carts/blue", Assert.Single(Shown).Name);
    }

    [Fact]
    public void ATemplateStaysForAsLongAsAnybodyNeedsIt()
    {
        var first = ShowCarts("carts/red");
        var second = ShowCarts("carts/red");
        var other = ShowCarts("carts/blue");
        RunFrame();

        first.DestroyState(Session);
        other.DestroyState(Session);
        AddCart(Red);
        AddCart(Blue);
        RunFrame();
        Assert.Equal("carts/red", Assert.Single(Shown).Name);
        Assert.NotNull(State.GetSceneObjectAccessorForType<Cart>());

        second.DestroyState(Session);
        AddCart(Red);
        RunFrame();
        Assert.Single(Shown);
        Assert.Null(State.GetSceneObjectAccessorForType<Cart>());
    }

    [Fact]
    public void AnAccessorFindsMoreThanTheUsualNumber()
    {
        ShowCarts("carts/red");
        RunFrame();
        var accessor = State.GetSceneObjectAccessorForType<Cart>()!;
        Assert.True(accessor.Begin());
        Assert.True(accessor.HasChanged(HcSceneObjectAccessor.InvalidVersion, out var version));
        Assert.False(accessor.HasChanged(version, out version));

        for (var i = 0; i < 9; i++)
        {
            AddCart(Red);
        }

        RunFrame();
        Assert.True(accessor.HasChanged(version, out _));
        Assert.Equal(9, accessor.GetSceneObjectEntityArray().Length);
        Assert.Equal(9, Shown.Count);

        var (player, cart) = (Session.EntityManager.Create(), accessor.GetSceneObjectEntityArray()[4]);
        Session.EntityManager.Add(cart.entity, new OwnedByHalcyonPlayer { playerEntity = player });
        Assert.Equal(cart, accessor.GetSceneObjectEntityOwnedByPlayer(player));
        Assert.Equal(default, accessor.GetSceneObjectEntityOwnedByPlayer(cart.entity));
    }

    [Fact]
    public void KindsThatComeAndGoUseTheirSceneObjectsAgain()
    {
        var state = new HcVisualPrefabState<BallExportSystem, Ball>(new HcAddressableLoadRequest("carts/red"));
        state.InitState(Session);
        RunFrame();
        var spare = Assert.Single(Shown);
        Assert.False(spare.IsActive);

        var (first, second) = (AddBall(), AddBall());
        RunFrame();
        Assert.Same(spare, HcEntitySceneObjectComponentUtils.GetEntitySceneObject(Session.EntityManager, first));
        Assert.Equal((2, true), (Shown.Count, spare.IsActive));

        Session.EntityManager.Destroy(first);
        RunFrame();
        Assert.False(spare.IsActive);
        var third = AddBall();
        RunFrame();
        Assert.Same(spare, HcEntitySceneObjectComponentUtils.GetEntitySceneObject(Session.EntityManager, third));

        Session.EntityManager.Destroy(second);
        RunFrame();
        state.DestroyState(Session);
        Session.EntityManager.Destroy(third);
        RunFrame();
        Assert.Empty(Shown);

        Entity AddBall()
        {
            var ball = Session.EntityManager.Create();
            Session.EntityManager.Add<Ball>(ball);
            Session.EntityManager.Add(ball, new VisualPrefabGuid { guid = Red });
            return ball;
        }
    }

    [Fact]
    public void ASessionLeavesNothingBehind()
    {
        var scenes = Runtime.Scenes.Loaded.Count;
        ShowCarts("carts/red");
        AddCart(Red);
        RunFrame();
        var shown = Assert.Single(Shown);
        var calls = Calls;

        Session.Dispose();
        Assert.Null(shown.OrNull());
        RunFrame();
        Assert.True(Session.IsDisposed);
        Assert.Equal("destroy", calls[^1]);
        Assert.Equal(scenes - 1, Runtime.Scenes.Loaded.Count);
    }
}
