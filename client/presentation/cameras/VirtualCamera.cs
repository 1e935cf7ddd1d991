using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// A way of looking at the game. It draws nothing itself: the <see cref="CameraBrain"/> puts the real camera where the one with
/// the highest priority wants it.
/// </summary>
public abstract class VirtualCamera : Behaviour
{
    private int priority;

    /// <summary>The highest one wins, and of equals the one that was raised last.</summary>
    public int Priority
    {
        get => priority;
        set
        {
            if (value > priority)
            {
                RaisedAt = CameraStage.Current.NextTurn();
            }

            priority = value;
        }
    }

    /// <summary>Height of the picture in degrees.</summary>
    public float FieldOfView { get; set; } = 58;

    /// <summary>The seconds in which the picture comes here, if the table of blends shall not say it; 0 is a cut.</summary>
    public float? BlendIn { get; set; }

    /// <summary>The seconds in which the picture leaves for a camera that says nothing itself.</summary>
    public float? BlendOut { get; set; }

    public virtual Transform? Follow { get; set; }

    public virtual Transform? LookAt { get; set; }

    public virtual CameraState State { get; protected set; } = CameraState.Default;

    /// <summary>Whether there is anything to be seen. Without it, the camera is passed over.</summary>
    public virtual bool HasTarget => true;

    /// <summary>Whether the picture comes from this one.</summary>
    public bool IsLive => CameraStage.Current.Live == this;

    internal int RaisedAt { get; private set; }

    /// <summary>Computes the state of this frame; called while the camera is live.</summary>
    public abstract void UpdateState(Vector3 worldUp, float deltaTime);

    /// <summary>The camera has become live, after another one or as the first.</summary>
    public virtual void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime) => UpdateState(worldUp, deltaTime);

    /// <summary>Something that the camera may follow was put elsewhere in one go.</summary>
    public virtual void OnTargetWarped(Transform target, Vector3 positionDelta)
    {
    }

    protected override void OnEnable()
    {
        RaisedAt = CameraStage.Current.NextTurn();
        CameraStage.Current.Cameras.Add(this);
    }

    protected override void OnDisable() => CameraStage.Current.Cameras.Remove(this);
}
