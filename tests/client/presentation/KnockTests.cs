using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>When things that lie around are heard.</summary>
public sealed class KnockTests : PresentationFixture
{
    /// <summary>Frames of a slow machine have now one step, now several.</summary>
    [Fact]
    public void ABallThatRollsIsSilentUntilItIsKnocked()
    {
        Runtime.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        Runtime.Sounds.Load();
        RunFrame();
        var (ball, exporter, heard) = (AddCart(Red, new Vector3(-90, 0, 0)), new KnockSoundExporter(), 0);
        exporter.Init(new SceneObject("Ball").Add<KnockSound>().Owner, Session.EntityManager, ball, Session);
        exporter.ExportSceneObject.GetRequired<KnockSound>().sound = "knock.rubber";
        exporter.OnCreate();
        Runtime.Sounds.Mixer!.Started += _ => heard++;
        for (var frame = 0; frame < 40; frame++)
        {
            Roll(6, steps: 1 + (frame % 2));
        }

        Assert.Equal(0, heard);
        Roll(-6, steps: 1);
        Assert.Equal(1, heard);

        void Roll(float speed, int steps)
        {
            RunFrame(steps * Step);
            Session.EntityManager.Write<Translation>(ball).Value += new Vector3(speed * steps * Step, 0, 0);
            exporter.OnExport();
            Runtime.Sounds.Mix(new float[960]);
        }
    }
}
