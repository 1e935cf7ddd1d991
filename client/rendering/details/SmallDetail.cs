using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Marks what a slow machine may do without: it is only there to be looked at from near.</summary>
public sealed class SmallDetail : Behaviour
{
    private readonly List<MeshRenderer> smallDetailsRenderers = [];

    public void SetVisible(bool visible)
    {
        foreach (var renderer in smallDetailsRenderers)
        {
            renderer.IsForcedOff = !visible;
        }
    }

    protected override void OnEnable()
    {
        smallDetailsRenderers.AddRange(Owner.GetAllInChildren<MeshRenderer>());
        if (smallDetailsRenderers.Count > 0)
        {
            DetailsManager.instance.RegisterSmallDetail(this);
        }
    }

    protected override void OnDisable()
    {
        if (smallDetailsRenderers.Count > 0)
        {
            DetailsManager.instance.UnregisterSmallDetail(this);
            smallDetailsRenderers.Clear();
        }
    }
}
