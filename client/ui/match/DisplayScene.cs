using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>The display of a short match in which nobody drives: the player is broken, comes back and wins.</summary>
public static class DisplayScene
{
    /// <summary>Lets <see cref="Showcase"/> know it.</summary>
    public static void Register() => Showcase.Add("display", Show);

    private static void Show()
    {
        Showcase.Level("coin-haul");
        var vehicle = Actors.Vehicle("allrounder", new Vector3(-9, 0, -2.2f), 78, Side.Own);
        Showcase.ChaseCamera(vehicle, 0);

        var session = new HcSession();
        session.Initialise("Display");
        session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
        session.AddSessionState(new StagedMode());
        session.AddSessionState(new VorazAreVudePresentationState("Coin Haul", new("objects/match/coin-display")));
        session.CreatePlayer().AddObserverState(session, new GamemodeObserverState());

        var display = SceneObject.Instantiate(Actors.Load<SceneObject>("objects/match/vehicle-display"));
        var provider = display.GetRequired<UIPlayerDataProvider>();
        var script = display.Add<Script>();
        provider.observer = script;
        script.Begin(session, provider, vehicle);
    }

    private sealed class StagedMode : GamemodeSimulationState;

    /// <summary>Goes through the match again and again.</summary>
    private sealed class Script : HcEntitySceneObjectProviderBehaviour
    {
        private const float Length = 20;

        private static readonly GadgetData Gadget = new() { NumShoots = 1, Cooldown = 4 };

        private Engine.Entities.Entity gamemode;
        private HcSession? session;
        private SceneObject? vehicle;
        private UIPlayerDataProvider provider = null!;
        private float time;

        public override IHcSession? HalcyonSession => session;

        public override HcEntitySceneObject TargetEntity => new(default, vehicle);

        public void Begin(HcSession staged, UIPlayerDataProvider dataProvider, SceneObject watched)
        {
            (session, provider, vehicle) = (staged, dataProvider, watched);
            gamemode = session.EntityManager.Create();
            session.EntityManager.Add<GamemodeComponent>(gamemode);
        }

        protected override void OnUpdate()
        {
            time = Scalar.Wrap(time + Runtime.Current.Time.DeltaTime, Length);
            session!.EntityManager.Write<GamemodeComponent>(gamemode) = time switch
            {
                < 3 => new GamemodeComponent { state = GamemodeState.Countdown, timer = 3 - time },
                < 17 => new GamemodeComponent { state = GamemodeState.Playing, timer = 17 - time },
                _ => new GamemodeComponent { state = GamemodeState.Outro, result = GamemodeResult.Win },
            };

            var damage = time switch { < 5 => 0, < 6 => 40, < 7 => 80, < 12.5f => 100, _ => 0 };
            provider.HealthEventDispatcher.ProcessNextHealthState(new HealthComponent { MaxHealth = 100, DamageAccumulated = damage });
            var timer = damage == 100 ? 12.5f - time : 0;
            provider.RespawnEventDispatcher.ProcessNextRespawnState(new RespawnTimerComponent { RespawnTimer = timer });
            var cooldown = Scalar.Max(0, 4 - Scalar.Wrap(time, 6));
            provider.GadgetEventDispatcher.ProcessNextGadgetState(new GadgetComponent { GadgetData = Gadget, CooldownTime = cooldown });
        }
    }
}
