/*
 * Stages a looping match for the showcase, without any real game rules. Show builds a session with
 * four seated vehicles and an observer, then hands over to Script. Once the observer has a target,
 * Script prepares the interface and runs a clock, from which it derives the match state, damage,
 * respawn, gadget and marker of each frame. When the clock runs out, the round number goes up and
 * picks the next result and input device.
 */
using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>
/// The display of a short match in which nobody drives: the player is broken, comes back and wins. Then it begins again with other
/// controls.
/// </summary>
public static class DisplayScene
{
    /// <summary>
    /// Looked up by player number. Seats are numbered from 1, so the first entry belongs to nobody.
    /// </summary>
    private static readonly string[] Names = ["", "小明 🏁", "דני 99", "MaximilianThunderwheelTheThird1", "Ziggy สมชาย"];

    /// <summary>Lets <see cref="Showcase"/> know it.</summary>
    public static void Register() => Showcase.Add("display", Show);

    private static void Show()
    {
        Showcase.Level("coin-haul");
        var session = new HcSession();
        session.Initialise("Display");
        session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
        session.AddSessionState(new StagedMode());
        session.AddSessionState(new PlayerNameProviderState(new StagedNames()));
        session.AddSessionState(new VorazAreVudePresentationState("Coin Haul", new("objects/match/coin-display")));
        var own = Seat(session, 1, "buggy", new Vector3(-9, 0, -2.2f), 78, TeamComponent.Team.TeamA);
        Seat(session, 2, "racer", new Vector3(2, 0, -4), -60, TeamComponent.Team.TeamB);
        Seat(session, 3, "scout", new Vector3(-1, 0, 4.5f), 100, TeamComponent.Team.TeamA);
        var target = Seat(session, 4, "dozer", new Vector3(6, 0, 1.5f), -110, TeamComponent.Team.TeamB);

        var player = session.CreatePlayer();
        var observer = new GameObserverState(new("objects/match/observer"), 0);
        player.AddObserverState(session, observer);
        observer.WatchPlayer(player);
        player.AddObserverState(session, new GamemodeObserverState());
        new SceneObject("Script").Add<Script>().Begin(session, observer, target, Showcase.ChaseCamera(own, 0));
    }

    /// <summary>
    /// Places a vehicle model and creates two entities for it: one for the player with the team,
    /// one for the vehicle with health and place. Only the shared playerId ties them together, so
    /// it must differ for each seat. Returns the model, which Show uses for the camera and as the
    /// target.
    /// </summary>
    private static SceneObject Seat(HcSession session, int player, string vehicle, Vector3 at, float turn, TeamComponent.Team team)
    {
        // The second team is that of player 1, so sides are seen from there.
        var shown = Actors.Vehicle(vehicle, at, turn, Sides.Of(team, TeamComponent.Team.TeamA));
        var entities = session.EntityManager;
        var seat = entities.Create();
        entities.Add<ClankersPlayerComponent>(seat);
        entities.Add(seat, new HcOwnedByPlayer { playerId = player });
        entities.Add(seat, new TeamComponent { Value = team });
        var driven = entities.Create();
        entities.Add<VehicleEntity>(driven);
        entities.Add(driven, new HcOwnedByPlayer { playerId = player });
        entities.Add(driven, new HealthComponent { MaxHealth = 100 });
        // Taken once from the model; this class does not move either of them afterwards.
        entities.Add(driven, new Translation { Value = shown.Transform.Position });
        entities.Add(driven, new HcEntitySceneObjectComponent(shown));
        entities.Add<InterpolatedTranslation>(driven);
        return shown;
    }

    private sealed class StagedMode : GamemodeSimulationState;

    private sealed class StagedNames : IPlayerNameProvider
    {
        public string GetPlayerName(int playerIndex) => Names[playerIndex];

        /// <summary>
        /// Unique ids equal player numbers here, so only 0 to 4 have a name.
        /// </summary>
        public string GetPlayerNameFromUniqueId(long playerUniqueId) => Names[(int)playerUniqueId];
    }

    /// <summary>Goes through the match again and again.</summary>
    private sealed class Script : Behaviour
    {
        /// <summary>
        /// Seconds in a round: 3 waiting, 3 countdown, 14 playing and 3 outro. The times in
        /// OnUpdate depend on it.
        /// </summary>
        private const float Length = 23;

        private static readonly GadgetData Gadget = new() { NumShoots = 1, Cooldown = 4 };
        private static readonly GamemodeResult[] Results = [GamemodeResult.Win, GamemodeResult.Lose, GamemodeResult.Draw];
        private static readonly string[] TouchLayouts = ["ReverseButton", "NoReverse", "PullDown", "BottomArea"];

        private HcSession session = null!;
        private GameObserverState observerState = null!;
        private SceneObject target = null!;
        private Camera firstCamera = null!;
        private Entity gamemode;
        /// <summary>
        /// Empty until the observer is ready; Prepare then sets it together with marker and
        /// controls.
        /// </summary>
        private UIPlayerDataProvider? provider;
        private SceneObject? marker;
        private Transform? controls;
        private float time;
        /// <summary>
        /// Counts from 0 and never goes back; results, devices and touch layouts are all derived
        /// from it.
        /// </summary>
        private int round;

        /// <param name="staged">The match.</param>
        /// <param name="observer">Who looks on.</param>
        /// <param name="aimedAt">What the gadget would hit.</param>
        /// <param name="first">Shows the scene until the observer has a camera.</param>
        public void Begin(HcSession staged, GameObserverState observer, SceneObject aimedAt, Camera first)
        {
            (session, observerState, target, firstCamera) = (staged, observer, aimedAt, first);
            gamemode = session.EntityManager.Create();
            session.EntityManager.Add<GamemodeComponent>(gamemode);
        }

        protected override void OnUpdate()
        {
            // The clock stands still until the observer exists and its target has a model, so the
            // first round loses no time to loading.
            if (observerState.ObserverBehaviourInstance is not { TargetEntity.sceneObject: not null } observer)
            {
                return;
            }

            // Runs Prepare once only, since it destroys the first camera and creates objects.
            provider ??= Prepare(observer);
            time += Runtime.Current.Time.DeltaTime;
            if (time > Length)
            {
                time = 0;
                round++;
                // Not called for round 0, which keeps whatever device is in use.
                TakeUpDevice();
            }

            // The first matching case wins, so each needs only its upper end. At 4.5 the countdown
            // shows 1.5; at 12 there are 8 seconds left to play.
            session.EntityManager.Write<GamemodeComponent>(gamemode) = time switch
            {
                < 3 => new GamemodeComponent { state = GamemodeState.Waiting },
                < 6 => new GamemodeComponent { state = GamemodeState.Countdown, timer = 6 - time },
                < 20 => new GamemodeComponent { state = GamemodeState.Playing, timer = 20 - time },
                _ => new GamemodeComponent { state = GamemodeState.Outro, result = Results[round % Results.Length] },
            };

            // Total damage so far, not the hit: 40 at 10 seconds, 80 at 11 and all 100 at 12. At
            // 16.5 it drops to 0, and the vehicle is whole again.
            var damage = time switch { < 10 => 0, < 11 => 40, < 12 => 80, < 16.5f => 100, _ => 0 };
            provider.HealthEventDispatcher.ProcessNextHealthState(
                new HealthComponent { MaxHealth = 100, DamageAccumulated = damage, DamageSourcePlayerUniqueId = 3 });
            // Counts down from 4.5 while the vehicle is broken, and reaches 0 just as the damage
            // is cleared.
            var timer = damage == 100 ? 16.5f - time : 0;
            provider.RespawnEventDispatcher.ProcessNextRespawnState(new RespawnTimerComponent { RespawnTimer = timer });
            // The gadget is used at 9 seconds. The 4 seconds until 13 match Gadget.Cooldown, so
            // change them together.
            var cooldown = time is > 9 and < 13 ? 13 - time : 0;
            provider.GadgetEventDispatcher.ProcessNextGadgetState(new GadgetComponent { GadgetData = Gadget, CooldownTime = cooldown });
            // "and" binds before "or": the marker shows between 6 and 9, and again between 17 and
            // 20, both while playing.
            marker!.SetActive(time is > 6 and < 9 or > 17 and < 20);
        }

        protected override void OnLateUpdate()
        {
            var display = Runtime.Current.Devices.Display.Size;
            // ToPicture gives fractions of the picture, so 0.5 on a display 1920 wide becomes 960.
            // This runs in the late update, after OnUpdate has prepared the marker. Without a
            // marker or main camera nothing moves.
            if (marker is not null && RenderWorld.Current.MainCamera?.ToPicture(target.Transform.Position, display.X / display.Y) is { } seen)
            {
                marker.Transform.Position = new Vector3(seen.X * display.X, seen.Y * display.Y, 0);
            }
        }

        /// <summary>
        /// Takes over once the observer is there: removes the first camera, gives the interface its
        /// vehicles, and adds the target marker and touch controls. Object paths such as
        /// "Marks/Targets" must exist in the content, as their absence is not handled.
        /// </summary>
        private UIPlayerDataProvider Prepare(GameObserverBehaviour observer)
        {
            firstCamera.Owner.Destroy();
            var found = observer.Owner.GetInChildren<UIPlayerDataProvider>()!;
            found.Owner.GetInChildren<UIVehicleChoice>()!.Vehicles = [new(VehicleId.Jeep, 0), new(VehicleId.Racer, 33), new(VehicleId.Scout, 44)];
            marker = SceneObject.Instantiate(Actors.Load<SceneObject>("objects/match/target-mark"), observer.Transform.Find("Marks/Targets")!.Owner);
            var touch = SceneObject.Instantiate(Actors.Load<SceneObject>("objects/controls/touch"));
            controls = touch.Transform.Find("Controls");
            var hides = new SceneObject("Visibility");
            // Kept off until the component has both its fields, so that it does not become active
            // with them empty.
            hides.SetActive(false);
            var visibility = hides.Add<UIPlayerInputVisibility>();
            (visibility.playerDataProvider, visibility.uiElementsToHideOnDisableInput) = (found, [controls!.Owner]);
            hides.SetActive(true);
            return found;
        }

        /// <summary>Keys, a layout for fingers, keys again, the next layout.</summary>
        private void TakeUpDevice()
        {
            // In the game each match has a display of its own.
            var display = Runtime.Current.Scenes.FindFirst<UIGamemodeHudBase>()!;
            display.VictoryRoot.SetActive(false);
            display.DefeatRoot.SetActive(false);
            display.DrawRoot.SetActive(false);

            var isTouch = round % 2 == 1;
            // Odd rounds use touch. Even ones alternate: 2 is the gamepad, 4 the keyboard, 6 the
            // gamepad again.
            Runtime.Current.Devices.InUse = isTouch ? DeviceKind.Touch : round % 4 == 0 ? DeviceKind.Keyboard : DeviceKind.Gamepad;
            for (var i = 0; i < TouchLayouts.Length; i++)
            {
                // At most one layout is on, and none in even rounds. Rounds 1, 3, 5 and 7 give
                // indices 0 to 3, and round 9 starts over.
                controls!.Find(TouchLayouts[i] + "/Area")!.Owner.SetActive(isTouch && i == round / 2 % TouchLayouts.Length);
            }
        }
    }
}
