using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Marks an object whose shadow small machines may do without: it casts one only if it is tall enough.</summary>
public sealed class ShadowCaster : Behaviour
{
    private readonly List<MeshRenderer> shadowCasterRenderers = [];

    /// <summary>Of the box around everything that the object shows.</summary>
    public Vector3 size
    {
        get
        {
            var bounds = Bounds.Nothing;
            foreach (var renderer in shadowCasterRenderers)
            {
                bounds = bounds.With(renderer.Bounds);
            }

            return bounds.Size;
        }
    }

    public void SetCastingShadowsEnabled(bool enable)
    {
        foreach (var renderer in shadowCasterRenderers)
        {
            renderer.CastsShadows = enable;
        }
    }

    protected override void OnEnable()
    {
        shadowCasterRenderers.AddRange(Owner.GetAllInChildren<MeshRenderer>());
        if (shadowCasterRenderers.Count > 0)
        {
            ShadowsManager.instance.RegisterShadowCaster(this);
        }
    }

    protected override void OnDisable()
    {
        if (shadowCasterRenderers.Count > 0)
        {
            ShadowsManager.instance.UnregisterShadowCaster(this);
            shadowCasterRenderers.Clear();
        }
    }
}
