using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>Writes the players' names above their vehicles, the nearest in front.</summary>
public sealed class UIPlayerNameCanvas : Behaviour
{
    private const int MaxPlayers = 16;

    /// <summary>In metres above the vehicle.</summary>
    private const float Height = 2.5f;

    /// <summary>Width and height in units of what the game mode shows at the top, and half a name below it.</summary>
    public Vector2 TopDisplay;

    public GameObserverBehaviour observer = null!;

    public UIPlayerName playerNamePrefab = null!;

    private readonly UIPlayerName[] nameInstances = new UIPlayerName[MaxPlayers];
    private readonly float[] depths = new float[MaxPlayers];

    /// <summary>The tags from the farthest to the nearest, as they were drawn last.</summary>
    private readonly int[] order = [.. Enumerable.Range(0, MaxPlayers)];

    private Query? vehicleQuery;
    private EntityManager? entityManager;
    private PlayerNameProviderState? playerNameProvider;
    private GameObserverState? gameObserverState;
    private GamemodeObserverState? gamemodeObserverState;
    private GamemodeSimulationState? gamemodeSimulationState;
    private GamemodePresentationState? gamemodePresentationState;

    protected override void OnAwake()
    {
        for (var player = 0; player < MaxPlayers; player++)
        {
            nameInstances[player] = SceneObject.Instantiate(playerNamePrefab.Owner, Owner).GetRequired<UIPlayerName>();
            nameInstances[player].Owner.SetActive(false);
        }
    }

    protected override void OnStart()
    {
        var session = observer.HalcyonSession;
        playerNameProvider = session?.GetSessionState<PlayerNameProviderState>();
        gamemodeSimulationState = session?.GetSessionState<GamemodeSimulationState>();
        gamemodePresentationState = session?.GetSessionState<GamemodePresentationState>();
        gameObserverState = observer.Observer?.GetObserverState<GameObserverState>();
        gamemodeObserverState = observer.Observer?.GetObserverState<GamemodeObserverState>();
        entityManager = session?.EntityManager;
        vehicleQuery = entityManager?.Query<VehicleEntity, HcOwnedByPlayer, InterpolatedTranslation>();
    }

    protected override void OnLateUpdate()
    {
        if (!observer.IsAlive || playerNameProvider is null || observer.HalcyonSession is not { IsInitialised: true })
        {
            return;
        }

        var shown = gameObserverState is { ShowPlayerNames: true } ? ShowNames() : 0;
        for (var player = 0; player < MaxPlayers; player++)
        {
            if ((shown & (1 << player)) == 0)
            {
                nameInstances[player].Owner.SetActive(false);
            }
        }

        SortByDepth();
    }

    /// <summary>Gives a bit for each player whose tag is shown.</summary>
    private int ShowNames()
    {
        var display = Runtime.Current.Devices.Display;
        var aspect = display.Size.X / display.Size.Y;
        var observerTeam = TeamOf(gamemodeObserverState?.TargetPlayerId ?? 0);
        var showsOwn = gamemodeSimulationState is { CurrentGamemodeState: not (GamemodeState.Countdown or GamemodeState.Playing) };
        var shown = 0;
        foreach (var vehicle in vehicleQuery!)
        {
            var player = vehicle.Read<HcOwnedByPlayer>().playerId;
            var isWanted = player is > 0 and < MaxPlayers && (showsOwn || player != observer.TargetPlayerId);
            if (!isWanted || entityManager!.Read<HealthComponent>(vehicle.Entity).Health <= 0)
            {
                continue;
            }

            var above = vehicle.Read<InterpolatedTranslation>().interpolated + new Vector3(0, Height, 0);
            if (observer.OutputCamera?.ToPicture(above, aspect) is not { Z: > 0 } seen)
            {
                continue;
            }

            var tag = nameInstances[player];
            tag.Transform.Position = new Vector3(KeepReadable(new Vector2(seen.X, seen.Y) * display.Size, tag.Width / 2), 0);
            tag.SetName(playerNameProvider!.GetPlayerName(player));
            tag.Owner.SetActive(true);
            tag.UpdateTeamColor(observerTeam, TeamOf(player));
            depths[player] = seen.Z;
            shown |= 1 << player;
        }

        return shown;
    }

    /// <summary>Names don't stick out of the screen while their vehicle is on it, and lie below what is shown at the top.</summary>
    private Vector2 KeepReadable(Vector2 place, float halfWidth)
    {
        var screen = Runtime.Current.Devices.Display.Size;
        if (place.X < 0 || place.X > screen.X)
        {
            return place;
        }

        place.X = MathF.Max(halfWidth, MathF.Min(place.X, screen.X - halfWidth));
        var taken = TopDisplay * Runtime.Current.Canvases.ScaleFactor;
        var isBelowIt = MathF.Abs(place.X - (screen.X / 2)) < (taken.X / 2) + halfWidth;
        return isBelowIt ? place with { Y = MathF.Min(place.Y, screen.Y - taken.Y) } : place;
    }

    private TeamComponent.Team TeamOf(int player) => gamemodePresentationState?.GetPlayerTeam(player) ?? TeamComponent.Team.None;

    /// <summary>Few and nearly sorted.</summary>
    private void SortByDepth()
    {
        var hasChanged = false;
        for (var i = 1; i < MaxPlayers; i++)
        {
            for (var at = i; at > 0 && depths[order[at - 1]] < depths[order[at]]; at--)
            {
                (order[at - 1], order[at]) = (order[at], order[at - 1]);
                hasChanged = true;
            }
        }

        for (var i = 0; i < MaxPlayers && hasChanged; i++)
        {
            nameInstances[order[i]].Transform.SiblingIndex = Transform.ChildCount - 1;
        }
    }
}
