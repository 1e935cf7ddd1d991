using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Puts a scene object where its entity is seen.</summary>
public sealed class InterpolatedPositionExporter : HcEntitySceneObjectExporter
{
    public override void OnCreate() => ExportSceneObject.Transform.Position = GetComponentData<Translation>().Value;

    public override void OnUpdate(float frameAlpha) =>
        ExportSceneObject.Transform.Position = GetComponentData<InterpolatedTranslation>().interpolated;
}

/// <summary>Turns a scene object as its entity is seen.</summary>
public sealed class InterpolatedRotationExporter : HcEntitySceneObjectExporter
{
    public override void OnCreate() => ExportSceneObject.Transform.Rotation = GetComponentData<Rotation>().Value;

    public override void OnUpdate(float frameAlpha) =>
        ExportSceneObject.Transform.Rotation = GetComponentData<InterpolatedRotation>().interpolated;
}

/// <summary>Puts a scene object where its entity is seen, and turns it alike.</summary>
public sealed class InterpolatedTransformExporter : HcEntitySceneObjectExporter
{
    public override void OnCreate() =>
        ExportSceneObject.Transform.SetPose(GetComponentData<Translation>().Value, GetComponentData<Rotation>().Value);

    public override void OnUpdate(float frameAlpha) => ExportSceneObject.Transform.SetPose(
        GetComponentData<InterpolatedTranslation>().interpolated, GetComponentData<InterpolatedRotation>().interpolated);
}
