using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The camera behind the screens. All of them show one roof, and it flies from one view to the next.</summary>
[UpdateOrder(20)]
public sealed class StageCamera : Behaviour
{
    /// <summary>The view of the first screen.</summary>
    public StageView Home { get; set; } = new();

    public StageView? Modes { get; set; }

    public StageView? Collection { get; set; }

    public StageView? Upgrade { get; set; }

    /// <summary>How far it has flown from home to the game modes, 0 to 1.</summary>
    public float TowardsModes { get; set; }

    /// <summary>From home to the collection.</summary>
    public float TowardsCollection { get; set; }

    /// <summary>From the collection to the upgrade.</summary>
    public float TowardsUpgrade { get; set; }

    public StagePose Pose
    {
        get
        {
            var frame = ScreenFrame.Current;
            var home = Home.PoseIn(frame);
            var modes = Modes?.PoseIn(frame) ?? home;
            var collection = Collection?.PoseIn(frame) ?? home;
            var upgrade = Upgrade?.PoseIn(frame) ?? collection;
            var away = StagePose.Lerp(collection, upgrade, TowardsUpgrade);
            return StagePose.Lerp(StagePose.Lerp(home, modes, TowardsModes), away, TowardsCollection);
        }
    }

    protected override void OnEnable() => Follow();

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        var pose = Pose;
        (Transform.Position, Transform.Rotation) = (pose.Position, pose.Rotation);
        if (Get<UICamera3D>() is { } camera)
        {
            camera.FieldOfView = pose.FieldOfView;
        }
    }
}
