using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Bots;

/// <summary>Drives a bot's vehicle to one goal at a time, by nothing but the input that a player has as well.</summary>
public sealed partial class Navigator(Agent agent)
{
    /// <summary>Wherever a goal or the bot is, there is ground as near as that.</summary>
    private const float PlacementDistance = 100;

    private readonly NavigationPath corners = new();
    private readonly VertexPath plannedPath = new();
    private PathFinder? finder;
    private VertexPath? path;
    private Entity target;
    private Vector3 destination;
    private float tolerance;
    private float pathAge;

    /// <summary>Running with a goal; Failed when there is no way to it.</summary>
    public ActionStatus Status { get; private set; }

    /// <summary>The way that the bot drives, if any.</summary>
    public VertexPath? Path => path;

    /// <summary>Whether the way has no more than a metre left.</summary>
    public bool IsAtEnd => path is not null && path.Length - progress < 1;

    private NavigationProfile Profile => agent.profile!.navigationProfile;

    private NavigationMesh Mesh => agent.Managers.navigation.Mesh;

    public void NavigateToDestination(Vector3 destination, float tolerance)
    {
        Start(Entity.Null);
        (this.destination, this.tolerance) = (destination, tolerance);
        path = null;
    }

    /// <summary>Who is chosen again keeps the way to him, until it is old.</summary>
    public void FollowEntity(Entity target, float tolerance)
    {
        path = target == this.target ? path : null;
        this.tolerance = tolerance;
        Start(target);
        Status = target.IsNull ? ActionStatus.Failed : Status;
    }

    public void NavigateThroughPath(VertexPath path)
    {
        Start(Entity.Null);
        (this.path, pathAge, progress) = (path, float.NegativeInfinity, 0);
    }

    /// <summary>Lets go of everything, unless another goal follows in the same tick.</summary>
    public void Stop() => Status = ActionStatus.Pending;

    public bool IsAtDestination(Vector3 place, float tolerance) =>
        Vector3.DistanceSquared(agent.position, place) < tolerance * tolerance;

    public bool IsAtDestination(Entity entity, float tolerance) =>
        TryGetEntityPositionOnNavmesh(entity, out var place) && IsAtDestination(place, tolerance);

    /// <summary>The nearest place on which the bot may drive, or infinity in all three coordinates.</summary>
    public bool TrySamplePositionOnNavmesh(Vector3 position, float tolerance, out Vector3 result)
    {
        var isFound = Mesh.TryPlace(position, tolerance, Profile.navigableAreas, out var place);
        result = place.Position;
        return isFound;
    }

    /// <summary>Once a tick, after the brain has decided.</summary>
    public void Update()
    {
        if (Status == ActionStatus.Running)
        {
            UpdatePath();
        }

        if (Status != ActionStatus.Running || path is null)
        {
            Rest();
            return;
        }

        Drive(path);
    }

    private bool TryGetEntityPositionOnNavmesh(Entity entity, out Vector3 place)
    {
        place = new Vector3(float.PositiveInfinity);
        return agent.Entities.TryRead<Translation>(entity, out var at) && TrySamplePositionOnNavmesh(at.Value, PlacementDistance, out place);
    }

    private void Start(Entity next)
    {
        target = next;
        Status = ActionStatus.Running;
    }

    /// <summary>Plans on the ground only: in the air the old way holds.</summary>
    private void UpdatePath()
    {
        pathAge += agent.DeltaTime;
        var isDue = path is null || (Profile.allowPathUpdates && pathAge >= Profile.pathUpdateTime);
        if (!target.IsNull && !agent.Entities.Exists(target))
        {
            Status = ActionStatus.Failed;
        }
        else if (isDue && agent.isOnGround)
        {
            Status = TryPlan() ? ActionStatus.Running : ActionStatus.Failed;
        }
    }

    private bool TryPlan()
    {
        finder ??= new PathFinder(Mesh);
        pathAge = 0;
        progress = 0;
        var areas = Profile.navigableAreas;
        if ((!target.IsNull && !TryGetEntityPositionOnNavmesh(target, out destination))
            || !Mesh.TryPlace(agent.position, PlacementDistance, areas, out var from)
            || !Mesh.TryPlace(destination, tolerance, areas, out var to)
            || (!finder.TryFind(from, to, areas, corners) && corners.Count == 0))
        {
            path = null;
            return false;
        }

        plannedPath.Follow(corners);
        path = plannedPath;
        return true;
    }
}
