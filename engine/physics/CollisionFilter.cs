namespace Zell.Engine.Physics;

/// <summary>What a collider is and what it meets, as sets of categories. Two colliders meet when each wants the other.</summary>
/// <param name="BelongsTo">The categories that the collider is of.</param>
/// <param name="CollidesWith">The categories that it meets.</param>
/// <param name="GroupIndex">Two of the same group always meet when it is positive, never when it is negative. 0 is no group.</param>
public readonly record struct CollisionFilter(uint BelongsTo, uint CollidesWith, int GroupIndex = 0)
{
    public static CollisionFilter Everything => new(~0u, ~0u);

    public bool Meets(in CollisionFilter other) => GroupIndex != 0 && GroupIndex == other.GroupIndex
        ? GroupIndex > 0
        : (BelongsTo & other.CollidesWith) != 0 && (other.BelongsTo & CollidesWith) != 0;
}
