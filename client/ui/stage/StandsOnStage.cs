using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Rendering;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Stands on the ground where a point of the interface is, in windows of all shapes, and knows what it covers of the screen.</summary>
[UpdateOrder(30)]
public sealed class StandsOnStage : Behaviour
{
    public ContextId contextId = ContextId.Meta;

    /// <summary>Its feet are there. If it has a width, a model that is wider gets smaller.</summary>
    public RectTransform anchor = null!;

    /// <summary>Degrees by which it looks past the camera.</summary>
    public float turn;

    /// <summary>Whether it belongs to the upgrade, not to the first screen.</summary>
    public bool isInUpgrade;

    private StageCamera? camera;
    private (ScreenFrame Frame, Vector2 Place)? last;

    /// <summary>What it covers of the screen, in units from the upper left corner; nothing without a model.</summary>
    public Box Covered { get; private set; }

    /// <summary>Grows whenever it covers something else.</summary>
    public int Version { get; private set; }

    [Inject]
    public void DoInject(UICameraProvider uiCameraProvider) => camera = uiCameraProvider.Get3dCamera()?.Owner.Get<StageCamera>();

    /// <summary>Looks at the model again, as it is another one.</summary>
    public void Measure() => last = null;

    protected override void OnLateUpdate()
    {
        if (camera is not { IsAlive: true })
        {
            this.Inject(contextId);
        }

        var frame = ScreenFrame.Current;
        var unit = Runtime.Current.Canvases.ScaleFactor;
        var place = new Vector2(anchor.Position.X / unit, frame.Height - (anchor.Position.Y / unit));
        if (camera is null || last == (frame, place))
        {
            return;
        }

        last = (frame, place);
        var view = isInUpgrade ? camera.Upgrade ?? camera.Home : camera.Home;
        var pose = view.PoseIn(frame);
        Transform.Position = pose.FindGround(place, frame);
        var back = -Vector3.Transform(Vector3.UnitZ, pose.Rotation) with { Y = 0 };
        Transform.Rotation = Quaternion.LookRotation(back, Vector3.UnitY) * Quaternion.AboutAxis(Vector3.UnitY, turn);
        Transform.LocalScale = Vector3.One;
        Cover(pose, frame);
        if (anchor.Size.X > 0 && Covered.Width > anchor.Size.X)
        {
            Transform.LocalScale = new Vector3(anchor.Size.X / Covered.Width);
            Cover(pose, frame);
        }
    }

    private void Cover(in StagePose pose, in ScreenFrame frame)
    {
        var (least, most) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var part in Owner.GetAllInChildren<MeshRenderer>())
        {
            if (part.Mesh is not { } mesh)
            {
                continue;
            }

            var toWorld = part.Transform.LocalToWorld;
            foreach (ref readonly var vertex in mesh.Vertices.AsSpan())
            {
                var at = pose.Project(Vector3.Transform(vertex.Position, toWorld), frame);
                (least, most) = (Vector2.Min(least, at), Vector2.Max(most, at));
            }
        }

        Covered = most.X > least.X ? new Box(least.X, least.Y, most.X - least.X, most.Y - least.Y) : default;
        Version++;
    }
}
