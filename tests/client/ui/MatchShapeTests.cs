using Zell.Clankers.Collections;
using Zell.Clankers.Input;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Ui;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Ui;

/// <summary>What lies over a match, in windows of all shapes, with and without fingers, and with the longest names.</summary>
public sealed class MatchShapeTests : MatchDisplayFixture
{
    private const string LongName = "MaximilianThunderwheelTheThird1";

    private readonly ScreenInspector inspector = new();

    public static TheoryData<int, int, int, int> Shapes => new()
    {
        { 960, 720, 0, 0 }, { 1280, 720, 0, 0 }, { 1720, 720, 0, 0 }, { 1560, 720, 60, 40 },
        { 720, 960, 0, 0 }, { 720, 1280, 0, 0 }, { 720, 1560, 0, 60 }, { 960, 940, 0, 0 }, { 940, 960, 0, 0 },
    };

    [Theory]
    [MemberData(nameof(Shapes))]
    public void EverythingCanBeReadAndHit(int width, int height, int cutOut, int foot)
    {
        ModelFile.Register(Runtime.Content);
        Runtime.Devices.Display.Resize(width, height, new Rect(cutOut, foot, width - (2 * cutOut), height - foot));
        Session.AddSessionState(new PlayerNameProviderState(new Names()));
        var controls = Runtime.Content.Instantiate("objects/match/player").Now().GetRequired<CKMainControlSchemeManager>();
        var leave = Runtime.Content.Instantiate("objects/match/way-out").Now().GetInChildren<LeavePrompt>()!;
        Play(new GamemodeComponent { state = GamemodeState.Waiting }, frames: 4);
        var observer = Shown.Single(root => root.Name == "Observer");
        var provider = observer.GetInChildren<UIPlayerDataProvider>()!;
        var choice = observer.GetInChildren<UIVehicleChoice>()!;
        var findings = new List<string>();
        foreach (var scheme in Enum.GetValues<CKMainControlSchemeManager.ControlSchemes>())
        {
            controls.SetControlScheme(scheme);
            inspector.LeastText = scheme < CKMainControlSchemeManager.ControlSchemes.Keyboard ? 22 : 22 * 0.8f;
            Look("waiting", new GamemodeComponent { state = GamemodeState.Waiting });
            Look("countdown", new GamemodeComponent { state = GamemodeState.Countdown, timer = 2.5f });
            LookWhileAsked("countdown", new GamemodeComponent { state = GamemodeState.Countdown, timer = 2.5f });
            Play(new GamemodeComponent { state = GamemodeState.Countdown, timer = 0.5f });
            Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 108 }, frames: 10);
            Damage(78);
            LookWhileAsked("playing", new GamemodeComponent { state = GamemodeState.Playing, timer = 107 });
            Damage(100);
            provider.RespawnEventDispatcher.ProcessNextRespawnState(new RespawnTimerComponent { RespawnTimer = 3.2f });
            Look("broken", new GamemodeComponent { state = GamemodeState.Playing, timer = 96 });
            provider.RespawnEventDispatcher.ProcessNextRespawnState(default);
            choice.Vehicles = [new(VehicleId.Jeep, 0), new(VehicleId.Racer, 33), new(VehicleId.Scout, 44)];
            provider.RespawnEventDispatcher.ProcessNextRespawnState(new RespawnTimerComponent { RespawnTimer = 3.2f });
            Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 96 }, frames: 20);
            Look("choosing", new GamemodeComponent { state = GamemodeState.Playing, timer = 96 });
            Assert.True(choice.root.IsActive);
            provider.RespawnEventDispatcher.ProcessNextRespawnState(default);
            choice.Vehicles = [];
            Damage(0);
        }

        // By then everybody has driven.
        controls.Owner.GetInChildren<UIControlsHint>()!.Owner.SetActive(false);
        foreach (var result in new[] { GamemodeResult.Win, GamemodeResult.Lose, GamemodeResult.Draw })
        {
            Look($"{result}", new GamemodeComponent { state = GamemodeState.Outro, result = result });
            LookWhileAsked($"{result}", new GamemodeComponent { state = GamemodeState.Outro, result = result });
            Play(new GamemodeComponent { state = GamemodeState.Waiting });
        }

        Assert.True(findings.Count == 0, string.Join('\n', findings));

        void Look(string moment, GamemodeComponent state)
        {
            Play(state, frames: 3);
            findings.AddRange(inspector.Inspect(Runtime).Select(finding => $"{controls.CurrentControlSchemeForConsole}, {moment}: {finding}"));
        }

        void LookWhileAsked(string moment, GamemodeComponent state)
        {
            leave.Submit();
            Look($"{moment}, leaving", state);
            RunFrame(4);
        }

        void Damage(float damage)
        {
            var health = new HealthComponent { MaxHealth = 100, DamageAccumulated = damage, DamageSourcePlayerUniqueId = 7 };
            provider.HealthEventDispatcher.ProcessNextHealthState(health);
            controls.Owner.GetInChildren<UIPlayerDataProvider>()!.HealthEventDispatcher.ProcessNextHealthState(health);
        }
    }

    private sealed class Names : IPlayerNameProvider
    {
        public string GetPlayerName(int playerIndex) => LongName;

        public string GetPlayerNameFromUniqueId(long playerUniqueId) => LongName;
    }
}
