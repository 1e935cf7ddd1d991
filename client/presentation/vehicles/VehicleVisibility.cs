using Zell.Clankers.Rendering;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>What is switched of a piece that is hidden with its vehicle.</summary>
public enum VisibilityType
{
    SceneObject = 0,
    Renderer = 1,

    /// <summary>Nothing new comes out; what is in the air stays until it ends.</summary>
    ParticleEmission = 2,
    LODGroup = 3,
}

/// <summary>On a piece of a vehicle: how it follows when the vehicle is hidden and shown.</summary>
public sealed class VehicleVisibilityFlags : Behaviour
{
    public VisibilityType type;

    public bool disableWhenInvisible = true;

    public bool enableWhenVisible = true;
}

/// <summary>One piece, or several that follow alike. Without flags, its renderers are simply switched.</summary>
[Authored]
public sealed class VisibilityAction
{
    public VehicleVisibilityFlags? flags;

    public SceneObject? sceneObject;

    public MeshRenderer[] renderers = [];

    public EffectPlayer[] particleSystems = [];

    public LevelOfDetailGroup? lodGroup;

    internal void SetVisible(bool visible)
    {
        if (flags is not null && !(visible ? flags.enableWhenVisible : flags.disableWhenInvisible))
        {
            return;
        }

        switch (flags?.type ?? VisibilityType.Renderer)
        {
            case VisibilityType.SceneObject:
                sceneObject?.SetActive(visible);
                break;
            case VisibilityType.Renderer:
            case VisibilityType.LODGroup:
                if (flags?.type == VisibilityType.LODGroup)
                {
                    lodGroup?.Enabled = visible;
                }

                foreach (var renderer in renderers)
                {
                    renderer.Enabled = visible;
                }

                break;
            case VisibilityType.ParticleEmission:
                foreach (var particles in particleSystems)
                {
                    Emit(particles, visible);
                }

                break;
        }
    }

    private static void Emit(EffectPlayer particles, bool visible)
    {
        if (visible)
        {
            particles.Play();
        }
        else
        {
            particles.Stop();
        }
    }
}

/// <summary>Hides and shows a vehicle with its pilot, piece by piece.</summary>
public sealed class VehicleVisibility : Behaviour
{
    public VisibilityAction[] visibilityActions = [];

    public bool IsVisible { get; private set; } = true;

    public void SetVisibility(bool visible)
    {
        IsVisible = visible;
        Get<VehicleMountBase>()?.SetPilotVisibility(visible);
        foreach (var action in visibilityActions)
        {
            action.SetVisible(visible);
        }
    }
}
