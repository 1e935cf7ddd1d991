using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>What is seen between two ticks.</summary>
public sealed class InterpolationTests : PresentationFixture
{
    private readonly Entity cart;

    public InterpolationTests()
    {
        ShowCarts("carts/red");
        RunFrame();
        cart = AddCart(Red, new Vector3(4, 0, 0));
        RunFrame();
    }

    private float SeenAt => Shown[0].Transform.Position.X;

    [Fact]
    public void ACartGlidesFromTheTickBeforeToTheLatest()
    {
        Assert.Equal(4, SeenAt);
        MoveTo(8);
        RunFrame();
        Assert.Equal(4, SeenAt);
        RunFrame(Step / 4);
        Assert.Equal(5, SeenAt);

        // Two steps are due in the next frame, so the way to the latest position takes as long as both.
        MoveTo(12);
        RunFrame(2 * Step);
        Assert.Equal(8 + (4 * 0.625f), SeenAt);
    }

    [Fact]
    public void ACartThatIsPutFarAwayIsThereAtOnce()
    {
        MoveTo(50);
        RunFrame();
        Assert.Equal(50, SeenAt);
    }

    [Fact]
    public void ATurnNeverPassesThroughNothing()
    {
        var turn = Quaternion.AboutAxis(Vector3.UnitY, 10);
        Session.EntityManager.Write<Rotation>(cart).Value = -turn;
        RunFrame();
        RunFrame(Step / 2);
        Assert.Equal(5, Quaternion.Angle(Quaternion.Identity, Shown[0].Transform.Rotation), 1e-3);
    }

    private void MoveTo(float x) => Session.EntityManager.Write<Translation>(cart).Value.X = x;
}
