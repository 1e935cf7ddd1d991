using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Says where carried coins are stacked.</summary>
public interface ICollectableStackAnchorProvider
{
    Transform StackAnchor { get; }
}

/// <inheritdoc cref="ICollectableStackAnchorProvider"/>
public abstract class CollectableStackAnchorProviderBehaviour : Behaviour, ICollectableStackAnchorProvider
{
    public abstract Transform StackAnchor { get; }
}
