using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>When things that lie around are heard.</summary>
public sealed class KnockTests : PresentationFixture
{
    private readonly KnockSoundExporter exporter = new();
    private int heard;

    /// <summary>Frames of a slow machine have now one step, now several.</summary>
    [Fact]
    public void ABallThatRollsIsSilentUntilItIsKnocked()
    {
        ListenToBall(-90);
        for (var frame = 0; frame < 40; frame++)
        {
            Roll(6, steps: 1 + (frame % 2));
        }

        Assert.Equal(0, heard);
        Roll(-6, steps: 1);
        Assert.Equal(1, heard);
    }

    /// <summary>Who joins late sees it for a moment where it lay at the start.</summary>
    [Fact]
    public void ABallThatLiesElsewhereByNowIsNotKnockedThere()
    {
        ListenToBall(0);
        Roll(0, steps: 1);
        Roll(20, steps: 1);
        Roll(0, steps: 1);
        Assert.Equal(0, heard);
    }

    private void ListenToBall(float start)
    {
        Runtime.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        Runtime.Sounds.Load();
        RunFrame(10 * Step);
        exporter.Init(new SceneObject("Ball").Add<KnockSound>().Owner, Session.EntityManager, AddCart(Red, new Vector3(start, 0, 0)), Session);
        exporter.ExportSceneObject.GetRequired<KnockSound>().sound = "knock.rubber";
        exporter.OnCreate();
        Runtime.Sounds.Mixer!.Started += _ => heard++;
    }

    private void Roll(float speed, int steps)
    {
        RunFrame(steps * Step);
        Session.EntityManager.Write<Translation>(exporter.ExportEntity).Value += new Vector3(speed * steps * Step, 0, 0);
        exporter.OnExport();
        Runtime.Sounds.Mix(new float[960]);
    }
}
