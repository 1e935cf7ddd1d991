using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Moves what is seen smoothly from tick to tick. However many ticks a frame had, it leads from the last tick of the frame before
/// to the last one of this frame.
/// </summary>
[UpdateIn<HcSceneObjectPresentationGroup>]
public sealed class HcEntitySceneObjectInterpolationSystem(World world) : EntitySystem(world)
{
    /// <summary>Nothing moves that far between two frames: it was put elsewhere, and is seen there at once.</summary>
    private const float WarpDistance = 15;

    private readonly Query translations = world.Query<InterpolatedTranslation, Translation>();
    private readonly Query rotations = world.Query<InterpolatedRotation, Rotation>();
    private uint lastSimulationTick;

    protected override void OnUpdate()
    {
        var time = Entities.Singleton<HcTime>();
        if (time.simulationTick != lastSimulationTick)
        {
            lastSimulationTick = time.simulationTick;
            ShiftTranslations();
            ShiftRotations();
        }

        BlendTranslations(time.stretchedFrameAlpha);
        BlendRotations(time.stretchedFrameAlpha);
    }

    private void ShiftTranslations()
    {
        foreach (var chunk in translations.Chunks)
        {
            var shown = chunk.Write<InterpolatedTranslation>();
            var current = chunk.Read<Translation>();
            for (var i = 0; i < shown.Length; i++)
            {
                ref var one = ref shown[i];
                var now = current[i].Value;
                one.previous = one.hasStarted && Vector3.DistanceSquared(one.target, now) < WarpDistance * WarpDistance ? one.target : now;
                one.target = now;
                one.hasStarted = true;
            }
        }
    }

    private void ShiftRotations()
    {
        foreach (var chunk in rotations.Chunks)
        {
            var shown = chunk.Write<InterpolatedRotation>();
            var current = chunk.Read<Rotation>();
            for (var i = 0; i < shown.Length; i++)
            {
                ref var one = ref shown[i];
                var now = current[i].Value;
                one.previous = one.hasStarted ? one.target : now;

                // q and -q are the same rotation, but halfway between them there is none.
                one.target = Quaternion.Dot(one.previous, now) < 0 ? -now : now;
                one.hasStarted = true;
            }
        }
    }

    private void BlendTranslations(float alpha)
    {
        foreach (var chunk in translations.Chunks)
        {
            foreach (ref var one in chunk.Write<InterpolatedTranslation>())
            {
                one.interpolated = one.previous + ((one.target - one.previous) * alpha);
            }
        }
    }

    private void BlendRotations(float alpha)
    {
        foreach (var chunk in rotations.Chunks)
        {
            foreach (ref var one in chunk.Write<InterpolatedRotation>())
            {
                one.interpolated = one.previous + ((one.target - one.previous) * alpha);
            }
        }
    }
}
