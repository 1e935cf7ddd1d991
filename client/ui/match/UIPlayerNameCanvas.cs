using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>Writes the players' names above their vehicles, the nearest in front.</summary>
public sealed class UIPlayerNameCanvas : Behaviour
{
    private const int MaxPlayers = 16;

    /// <summary>In metres above the vehicle.</summary>
    private const float Height = 2.5f;

    /// <summary>In units, from one name to another one above it.</summary>
    private const float Line = 54;

    /// <summary>In units a second, for names that make room.</summary>
    private const float Speed = 300;

    /// <summary>In metres: from the first on names become smaller, at the second they are as small as one can read.</summary>
    private const float Near = 18;
    private const float Far = 60;
    private const float FarScale = 0.76f;

    /// <summary>Width and height in units of what the game mode shows at the top, and half a name below it.</summary>
    public Vector2 TopDisplay;

    public GameObserverBehaviour observer = null!;

    public UIPlayerName playerNamePrefab = null!;

    private readonly UIPlayerName[] nameInstances = new UIPlayerName[MaxPlayers];
    private readonly float[] depths = new float[MaxPlayers];
    private readonly Vector2[] places = new Vector2[MaxPlayers];

    /// <summary>How far each name stands above its place, to make room for others.</summary>
    private readonly float[] lifts = new float[MaxPlayers];
    private int shownBefore;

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
        StandApart(shown);
        shownBefore = shown;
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
            tag.SetName(playerNameProvider!.GetPlayerName(player));
            tag.Owner.SetActive(true);
            tag.Transform.LocalScale = playerNamePrefab.Transform.LocalScale * Scalar.Lerp(1, FarScale, Scalar.InverseLerp(Near, Far, seen.Z));
            tag.UpdateTeamColor(observerTeam, TeamOf(player));
            places[player] = KeepReadable(new Vector2(seen.X, seen.Y) * display.Size, tag.Width / 2);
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

    /// <summary>Where names would lie on each other, the farther one goes above the nearer, or below it where there is no room.</summary>
    private void StandApart(int shown)
    {
        for (var i = MaxPlayers - 1; i >= 0; i--)
        {
            var player = order[i];
            if ((shown & (1 << player)) == 0)
            {
                continue;
            }

            var tag = nameInstances[player];
            var (place, scale) = (places[player], tag.Transform.WorldScale.Y);
            var free = FindFreeHeight(i, shown, Line * scale);
            if (KeepReadable(place with { Y = free }, tag.Width / 2).Y < free)
            {
                free = FindFreeHeight(i, shown, -Line * scale);
            }

            var isNew = (shownBefore & (1 << player)) == 0;
            lifts[player] = isNew ? free - place.Y : Scalar.MoveTowards(lifts[player], free - place.Y, Speed * scale * Runtime.Current.Time.DeltaTime);
            tag.Transform.Position = new Vector3(place.X, place.Y + lifts[player], 0);
            places[player].Y = free;
            tag.group.Alpha = 1 - FindCover(i, shown);
        }
    }

    /// <summary>Goes up or down, line by line, until no nearer name is there.</summary>
    private float FindFreeHeight(int rank, int shown, float line)
    {
        var player = order[rank];
        var (place, halfWidth) = (places[player], nameInstances[player].Width / 2);
        for (var i = rank + 1; i < MaxPlayers; i++)
        {
            var other = order[i];
            var isInTheWay = (shown & (1 << other)) != 0
                && MathF.Abs(places[other].X - place.X) < halfWidth + (nameInstances[other].Width / 2)
                && MathF.Abs(places[other].Y - place.Y) < MathF.Abs(line) - 0.5f;
            if (isInTheWay)
            {
                // Which may be in the way of one that was passed.
                place.Y = places[other].Y + line;
                i = rank;
            }
        }

        return place.Y;
    }

    /// <summary>How much of a name lies behind nearer ones. It fades while it passes them, so that letters never mix.</summary>
    private float FindCover(int rank, int shown)
    {
        var tag = nameInstances[order[rank]];
        var (place, line) = (tag.Transform.Position, Line * tag.Transform.WorldScale.Y);
        var covered = 0f;
        for (var i = rank + 1; i < MaxPlayers; i++)
        {
            if ((shown & (1 << order[i])) != 0)
            {
                var other = nameInstances[order[i]];
                var apart = Vector3.Abs(other.Transform.Position - place);
                covered = MathF.Max(covered, MathF.Min(((tag.Width + other.Width) / 2) - apart.X, (line * 0.8f) - apart.Y));
            }
        }

        return Scalar.Saturate(covered / (line * 0.25f));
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
