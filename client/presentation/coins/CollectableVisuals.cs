using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

public enum CollectableViewState
{
    Idle = 0,
    Dropped = 1,
    GoingToCollector = 2,
    Collected = 3,
}

/// <summary>A coin as it is seen: where the rules have it while it is free, and with its collector once it is taken.</summary>
public sealed class CollectableVisuals : Behaviour
{
    /// <summary>The coin itself, which moves about its place while it is free.</summary>
    public Transform viewRoot = null!;

    /// <summary>Run only while the coin is free.</summary>
    public Behaviour[] behavioursOnIdle = [];

    /// <summary>How far a carried coin lies from the one below it.</summary>
    public Vector3 OnStackPositionOffset;

    /// <summary>In degrees.</summary>
    public Vector3 OnStackRotationOffset;

    public Vector3 OnStackScale = Vector3.One;

    private CollectableContainer? collectableContainer;
    private CollectableViewState state;

    /// <param name="newCollectableComponent">What the rules say of the coin, which is in another state than before.</param>
    /// <param name="newCollectableContainer">That of the collector; none when nobody shows him.</param>
    public void UpdateCollectableState(in CollectableComponent newCollectableComponent, CollectableContainer? newCollectableContainer)
    {
        switch (newCollectableComponent.state)
        {
            case CollectableState.Idle:
                SetState(CollectableViewState.Idle);
                break;
            case CollectableState.Collected:
                SetCollectorVisuals(newCollectableContainer, null);
                SetState(CollectableViewState.GoingToCollector);
                break;
            case CollectableState.Dropped:
                SetState(CollectableViewState.Dropped);
                break;
            case CollectableState.Deposited:
                SetCollectorVisuals(newCollectableContainer, collectableContainer is { } carrier ? carrier.Score : null);
                SetState(CollectableViewState.GoingToCollector);

                // It scored, whether or not a zone is seen that it could fly into: it must not look free again.
                Owner.SetActive(newCollectableContainer is not null);
                break;
        }
    }

    /// <summary>As it was before anybody took it.</summary>
    public void SetFree() => SetState(CollectableViewState.Idle);

    protected override void OnUpdate()
    {
        if (state == CollectableViewState.GoingToCollector)
        {
            if (collectableContainer is null)
            {
                SetState(CollectableViewState.Idle);
            }
            else if (collectableContainer.IsTransitionFinishedForCollectable(Transform))
            {
                SetState(CollectableViewState.Collected);
            }
        }
        else if (state == CollectableViewState.Dropped)
        {
            SetState(CollectableViewState.Idle);
        }
    }

    protected override void OnDestroy() => collectableContainer?.RemoveCollectableTransform(Transform);

    private void SetState(CollectableViewState newState)
    {
        if (newState == state)
        {
            return;
        }

        state = newState;
        if (newState is CollectableViewState.Idle or CollectableViewState.Dropped)
        {
            Transform.Rotation = Quaternion.Identity;
            Transform.LocalScale = Vector3.One;
            SetCollectorVisuals(null, null);
        }

        if (newState != CollectableViewState.Dropped)
        {
            foreach (var behaviour in behavioursOnIdle)
            {
                behaviour.Enabled = newState == CollectableViewState.Idle;
            }
        }

        viewRoot.LocalPosition = Vector3.Zero;
        viewRoot.LocalRotation = Quaternion.Identity;
    }

    private void SetCollectorVisuals(CollectableContainer? container, Action? onTransitionFinished)
    {
        collectableContainer?.RemoveCollectableTransform(Transform);
        collectableContainer = container;
        container?.AddCollectableTransform(
            Transform, onTransitionFinished, OnStackPositionOffset, Quaternion.FromEuler(OnStackRotationOffset), OnStackScale);
    }
}
