namespace Zell.Engine.Entities;

/// <summary>
/// What an author writes about an entity: public fields, set from a content file. The content build turns it into components;
/// the game never sees it.
/// </summary>
public abstract class Authoring
{
    /// <summary>Gives the entity the components that the fields describe.</summary>
    public abstract void Convert(Entity entity, EntityManager entities, IBakeContext context);
}

/// <summary>What authoring may ask of the content build.</summary>
public interface IBakeContext
{
    /// <summary>The content that the key names. Without it the build fails.</summary>
    T Asset<T>(string key);

    /// <summary>Another entity of the same template or level. Without it the build fails.</summary>
    Entity EntityNamed(string name);

    void Warn(string message);

    /// <summary>Reports a mistake in the content file. The build goes on, to find others, and then fails.</summary>
    void Fail(string message);
}
