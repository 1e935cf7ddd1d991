using Zell.Engine.Scenes;

namespace Zell.Clankers.Simulation;

/// <summary>An area that authors mark in a level.</summary>
public sealed class AreaOfInfluence : Behaviour
{
    public AreaType influenceAreaType;
    public float radius;

    public enum AreaType
    {
        Circle,
        Geometry,
    }
}
