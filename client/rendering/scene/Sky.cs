using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Brings the sky and the light of a place; the one that came last holds.</summary>
public sealed class Sky : Behaviour
{
    private Surroundings? before;

    public Surroundings? Surroundings { get; set; }

    protected override void OnEnable()
    {
        before = RenderWorld.Current.Surroundings;
        RenderWorld.Current.Surroundings = Surroundings ?? before;
    }

    protected override void OnDisable()
    {
        if (RenderWorld.Current.Surroundings == Surroundings)
        {
            RenderWorld.Current.Surroundings = before!;
        }
    }
}
