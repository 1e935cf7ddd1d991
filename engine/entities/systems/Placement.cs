namespace Zell.Engine.Entities;

/// <summary>Places a system in a group. A system may stand in several; derived systems inherit the places.</summary>
public abstract class UpdateInAttribute : Attribute
{
    private protected UpdateInAttribute(Type group) => Group = group;

    public Type Group { get; }
}

/// <inheritdoc cref="UpdateInAttribute"/>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class UpdateInAttribute<TGroup>() : UpdateInAttribute(typeof(TGroup)) where TGroup : SystemGroup;

/// <summary>Makes a system run after another one of the same group. Without that other it means nothing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class UpdateAfterAttribute<TSystem> : Attribute, IOrderDeclaration where TSystem : EntitySystem
{
    Type IOrderDeclaration.Other => typeof(TSystem);

    bool IOrderDeclaration.IsAfter => true;
}

/// <summary>Makes a system run before another one of the same group. Without that other it means nothing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class UpdateBeforeAttribute<TSystem> : Attribute, IOrderDeclaration where TSystem : EntitySystem
{
    Type IOrderDeclaration.Other => typeof(TSystem);

    bool IOrderDeclaration.IsAfter => false;
}

/// <summary>Keeps a system running while none of its queries matches an entity.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UpdateAlwaysAttribute : Attribute;

internal interface IOrderDeclaration
{
    Type Other { get; }

    bool IsAfter { get; }
}
