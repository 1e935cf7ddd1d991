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

    private void Run()
    {
        for (var i = 0; i < 60; i++)
        {
            runtime.RunFrame(1 / 30f);
        }
    }
}
