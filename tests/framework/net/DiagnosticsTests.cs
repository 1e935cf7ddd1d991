using System.Globalization;
using Zell.Clankers.Tests.Canvas;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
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
        Assert.DoesNotContain(Runtime.Current.Scenes.ActiveScene.Roots, root => root.Name == "Client connection");
    }

    [Fact]
    public void AKeyOpensAndClosesTheClientsWordsAndGraphsInARunningMatch()
    {
        StartServer();
        var player = Join();
        Runtime.Current.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        player.Session.AddSessionState(new HcNetDiagnosticsKeyState("data/network/client-diagnostics"));
        RunUntil(() => player.Plays);
        Assert.Empty(PressKeyAndLook());

        var calls = PressKeyAndLook(Key.F3);
        string[] seen =
        [
            "text Status: Connected",
            "text Snapshot Ack: 11111111",
            "text Ticks Ahead 0 to 20",
            string.Create(CultureInfo.InvariantCulture, $"text Ticks Ahead Factor {player.State.Client!.TicksAheadFactor} "),
        ];
        Assert.All(seen, text => Assert.Contains(calls, call => call.StartsWith(text, StringComparison.Ordinal)));
        Assert.Empty(PressKeyAndLook(Key.F3));
    }

    private List<string> PressKeyAndLook(Key key = Key.None)
    {
        Runtime.Current.Devices.Keyboard.Press(key);
        RunFrames(60);
        Runtime.Current.Devices.Keyboard.Release(key);
        var painter = new RecordingPainter();
        Runtime.Current.Canvases.Paint(painter);
        return painter.Calls;
    }

    private static T Load<T>(string side) where T : class => Runtime.Current.Content.Load<T>($"data/network/{side}-diagnostics").Now();
}
