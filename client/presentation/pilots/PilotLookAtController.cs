using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets a pilot look at whoever is near. Its place and forward axis are the pilot's view.</summary>
public sealed class PilotLookAtController : Behaviour
{
    /// <summary>In metres.</summary>
    public float maxDistance = 100;

    /// <summary>How wide the view is, in degrees from one side to the other.</summary>
    public float maxAngle = 180;

    private readonly FloatDelayer headRotationDelayer = new(0, 0, 1);
    private PilotIKController ikController = null!;
    private List<PilotPointOfInterest> exceptions = [];
    private PilotPointOfInterest? currentTarget;
    private float targetLookAtWeight = 1;

    protected override void OnAwake()
    {
        ikController = Owner.GetInChildren<PilotIKController>()!;
        exceptions = Owner.GetAllInChildren<PilotPointOfInterest>();
    }

    protected override void OnEnable() => ikController.OnSetIkWeights += OnSetIkWeights;

    protected override void OnDisable() => ikController.OnSetIkWeights -= OnSetIkWeights;

    protected override void OnUpdate()
    {
        var hasTarget = PilotPointOfInterest.FindClosestPointOfInterest(Transform, maxDistance, maxAngle, exceptions, out var found);
        if (found != currentTarget)
        {
            currentTarget = found;
            headRotationDelayer.Reset(0, 1, headRotationDelayer.Delay);
        }

        FollowWeight(hasTarget);
        headRotationDelayer.Update(Runtime.Current.Time.DeltaTime);
        if (ikController is { HeadTransform: { } head, LookAtIkTarget: { } target })
        {
            var desired = currentTarget?.Transform.Position ?? head.Position + head.Forward;
            target.Position = Vectors.Lerp(target.Position, desired, headRotationDelayer.Current);
        }
    }

    private void OnSetIkWeights(float right, float left, float head) => targetLookAtWeight = head;

    /// <summary>The head is free without anything to see, else as free as the pilot's state lets it.</summary>
    private void FollowWeight(bool hasTarget)
    {
        var weight = ikController.LookAtWeight;
        if (weight > 0 != hasTarget)
        {
            ikController.SetLookAtIkWeight(hasTarget ? targetLookAtWeight : 0);
        }
        else if (weight != targetLookAtWeight && targetLookAtWeight > 0 == hasTarget)
        {
            ikController.SetLookAtIkWeight(targetLookAtWeight);
        }
    }
}
