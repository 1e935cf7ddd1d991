/*
 * Passes the targets, updates, transitions and warps of a virtual camera on to whichever camera is
 * set in ProxyCamera, and takes over that camera's State after an update or a transition. With
 * none set, reads give null or false and calls leave State as it was, so the proxy counts as
 * having no target.
 */
using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Stands for another virtual camera, which may change: whoever names this one gets whatever that one sees.</summary>
public sealed class VirtualCameraProxy : VirtualCamera
{
    private VirtualCamera? proxyCamera;

    public VirtualCamera? ProxyCamera
    {
        get => proxyCamera.OrNull();
        set => proxyCamera = value;
    }

    public override Transform? Follow
    {
        get => ProxyCamera?.Follow;
        set
        {
            if (ProxyCamera is { } camera)
            {
                camera.Follow = value;
            }
        }
    }

    public override Transform? LookAt
    {
        get => ProxyCamera?.LookAt;
        set
        {
            if (ProxyCamera is { } camera)
            {
                camera.LookAt = value;
            }
        }
    }

    public override bool HasTarget => ProxyCamera is { HasTarget: true };

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        // Only a live proxy drives its camera; otherwise State stays at the last copy.
        if (IsLive && ProxyCamera is { } camera)
        {
            camera.UpdateState(worldUp, deltaTime);
            State = camera.State;
        }
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime)
    {
        // Not bound to IsLive, unlike UpdateState, so State is already taken over with the
        // transition itself.
        if (ProxyCamera is { } camera)
        {
            camera.OnTransitionFrom(other, worldUp, deltaTime);
            State = camera.State;
        }
    }

    public override void OnTargetWarped(Transform target, Vector3 positionDelta) => ProxyCamera?.OnTargetWarped(target, positionDelta);
}
