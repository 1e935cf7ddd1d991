using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Desktop;
using Zell.Clankers.Tests.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Tests.Presentation;

[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed class StunPictureTests(GraphicsThread graphics)
{
    [Theory]
    [InlineData("jolt")]
    [InlineData("spin-out")]
    [InlineData("bubble")]
    [InlineData("stall")]
    [InlineData("tumble")]
    public void AStunIsSeenAndLeavesNothingBehind(string stun) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard(0);
        var vehicle = Actors.Vehicle("racer", new Vector3(0, 0, 0), 90);
        var visuals = vehicle.GetInChildren<StunnedTargetVisuals>()!;
        var id = Actors.Load<StunnedStateConfiguration>("data/stuns/" + stun).GetId();
        Draw(studio, frames: 30);
        var before = studio.Draw();

        visuals.OnStartStunnedState(id);
        Assert.InRange(CountChanges(before, Draw(studio, frames: 8)), 30, int.MaxValue);

        visuals.OnEndStunnedState(id);
        Assert.InRange(CountChanges(before, Draw(studio, frames: 90)), 0, 5);   // the pilot never sits quite still
        Assert.Empty(studio.Errors);
    });

    private static Picture Draw(Studio studio, int frames)
    {
        for (var i = 1; i < frames; i++)
        {
            studio.Draw();
        }

        return studio.Draw();
    }

    private static int CountChanges(Picture before, Picture after)
    {
        var changes = 0;
        for (var y = 0; y < before.Height; y++)
        {
            for (var x = 0; x < before.Width; x++)
            {
                var ((r, g, b), (red, green, blue)) = (before[x, y], after[x, y]);
                changes += Math.Abs(r - red) + Math.Abs(g - green) + Math.Abs(b - blue) > 24 ? 1 : 0;
            }
        }

        return changes;
    }
}
