using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Net;

public sealed class DiagnosticsTests : CartMatch
{
    [Fact]
    public void TheOverlaysOfTheGameTellOfARunningMatch()
    {
        StartServer();
        var player = Join();
        RunUntil(() => player.Plays);
        Runtime.Current.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        player.Session.AddSessionState(Load<HcNetClientDiagnosticsStateFactory>("client").Create());
        ServerSession.AddSessionState(Load<HcNetServerDiagnosticsStateFactory>("server").Create());
        RunFrames(20);

        var texts = Runtime.Current.Scenes.ActiveScene.Roots.Select(root => root.GetInChildren<Label>()?.Text ?? "").ToList();
        Assert.Contains(texts, text => text.StartsWith("Status: Connected\nEnd Point: 127.0.0.1 ") && text.Contains("\nTime Scale: 1\n"));
        Assert.Contains(texts, text => text.StartsWith("Status: Listening\n") && text.Contains("\nConnected Clients: 1\nSnapshot Size: "));

        player.Session.Dispose();
        RunFrames(2);
        Assert.Single(Runtime.Current.Scenes.ActiveScene.Roots);
    }

    private static T Load<T>(string side) where T : class
    {
        var load = Runtime.Current.Content.Load<T>($"data/network/{side}-diagnostics");
        while (!load.IsDone)
        {
            Runtime.Current.RunFrame(0);
        }

        return load.Result!;
    }
}
