namespace Zell.Engine.Entities;

/// <summary>Names one entity of one world. The default value is the null entity.</summary>
public readonly record struct Entity(int Index, int Version)
{
    public static Entity Null => default;

    public bool IsNull => Version == 0;
}
