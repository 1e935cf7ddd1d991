using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Marks what the watched vehicle's gadget would hit. A marker that gets another target glides over to it.</summary>
public sealed class UIPlayerGadgetTargetIndicator : PresentationObserverBehaviour
{
    /// <summary>With a clip named "reset", which draws the eye to a new target.</summary>
    public SceneObject targetIndicatorPrefab = null!;

    private readonly List<Entity> targetsList = [];
    private readonly List<(Entity Target, TargetIndicatorController Marker)> activeIndicators = [];
    private readonly Stack<TargetIndicatorController> indicatorsPull = [];
    private GadgetSystem? gadgetSystem;

    protected override bool CacheSystems(World simulationWorld) => (gadgetSystem ??= simulationWorld.Find<GadgetSystem>()) is not null;

    protected override void OnSimulationTick(uint simulationTick, EntityManager entityManager, HcEntitySceneObject targetEntity)
    {
        var vehicle = targetEntity.entity;
        gadgetSystem!.GetTargetCandidateListForEntity(vehicle).FillListWithTargets(targetsList, GadgetDetectionArea.AreaType.Attack);
        var gadget = entityManager.Read<GadgetComponent>(vehicle);
        var isOff = WatchedSession?.GetSessionState<GamemodeSimulationState>() is { IsOver: true }
            || entityManager.Read<StunnableComponent>(vehicle).IsStunned || gadget.IsInCooldown
            || (entityManager.TryRead<HealthComponent>(vehicle, out var health) && health.Health <= 0);
        UpdateActiveTargetIndicators(isOff ? 0 : gadget.GadgetData.NumShoots);
    }

    protected override void OnUpdate(EntityManager entityManager, HcEntitySceneObject targetEntity)
    {
        foreach (var (target, marker) in activeIndicators)
        {
            if (entityManager.Has<InterpolatedTranslation>(target))
            {
                marker.SetTargetWorldPosition(entityManager.Read<InterpolatedTranslation>(target).interpolated);
            }
            else if (entityManager.Has<Translation>(target))
            {
                marker.SetTargetWorldPosition(entityManager.Read<Translation>(target).Value);
            }

            marker.Update(RenderWorld.Current.MainCamera, Runtime.Current.Time.DeltaTime);
        }
    }

    private void UpdateActiveTargetIndicators(int allowed)
    {
        if (targetsList.Count > allowed)
        {
            targetsList.RemoveRange(allowed, targetsList.Count - allowed);
        }

        for (var i = 0; i < activeIndicators.Count; i++)
        {
            if (!targetsList.Contains(activeIndicators[i].Target))
            {
                activeIndicators[i].Marker.ResetForNewTarget();
                indicatorsPull.Push(activeIndicators[i].Marker);
                activeIndicators.RemoveAt(i--);
            }
        }

        foreach (var target in targetsList)
        {
            if (!IsMarked(target))
            {
                activeIndicators.Add((target, GetFreeIndicatorController()));
            }
        }

        foreach (var marker in indicatorsPull)
        {
            marker.Enabled = false;
        }
    }

    private bool IsMarked(Entity target)
    {
        foreach (var (marked, _) in activeIndicators)
        {
            if (marked == target)
            {
                return true;
            }
        }

        return false;
    }

    private TargetIndicatorController GetFreeIndicatorController()
    {
        if (!indicatorsPull.TryPop(out var marker))
        {
            return new TargetIndicatorController(SceneObject.Instantiate(targetIndicatorPrefab, Owner)) { Enabled = true };
        }

        marker.Enabled = true;
        return marker;
    }

    private sealed class TargetIndicatorController(SceneObject indicator)
    {
        private const float TargetPositionInterpolationTime = 1;
        private const string ResetClip = "reset";

        private readonly ClipPlayer? animator = indicator.Get<ClipPlayer>();
        private float interpolationTimer = TargetPositionInterpolationTime;
        private Vector3 targetWorldPosition;

        public bool Enabled
        {
            get;
            set
            {
                if (field == value)
                {
                    return;
                }

                field = value;
                indicator.SetActive(value);
                if (!value)
                {
                    ResetForNewTarget();
                    interpolationTimer = TargetPositionInterpolationTime;
                }
            }
        } = indicator.IsActive;

        public void SetTargetWorldPosition(Vector3 position) => targetWorldPosition = position;

        public void ResetForNewTarget()
        {
            animator?.Play(ResetClip);
            interpolationTimer = 0;
        }

        public void Update(Camera? camera, float deltaTime)
        {
            var display = Runtime.Current.Devices.Display;
            var seen = camera?.ToPicture(targetWorldPosition, display.Size.X / display.Size.Y) ?? default;

            // What is behind the camera would be marked in front of it.
            indicator.SetActive(seen.Z > 0);
            var place = new Vector3(seen.X * display.Size.X, seen.Y * display.Size.Y, 0);
            if (interpolationTimer < TargetPositionInterpolationTime)
            {
                interpolationTimer += deltaTime;
                var way = MathF.Min(interpolationTimer / TargetPositionInterpolationTime, 1);
                place = Vector3.Lerp(indicator.Transform.Position, place, way);
            }

            indicator.Transform.Position = place;
        }
    }
}
