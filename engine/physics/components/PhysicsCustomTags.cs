using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>Bits that an entity's body carries for the game.</summary>
public struct PhysicsCustomTags : IComponent
{
    public byte Value;
}
