namespace Zell.Engine.Scenes;

/// <summary>Behaviours with a lower number get their frame hooks first; those with equal ones in the order of being enabled.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UpdateOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
