using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Says which entity of which session is being looked at.</summary>
public interface IHcEntitySceneObjectProvider
{
    IHcSession? HalcyonSession { get; }

    /// <summary>The null entity while there is none.</summary>
    HcEntitySceneObject TargetEntity { get; }
}

/// <inheritdoc cref="IHcEntitySceneObjectProvider"/>
public abstract class HcEntitySceneObjectProviderBehaviour : Behaviour, IHcEntitySceneObjectProvider
{
    public abstract IHcSession? HalcyonSession { get; }

    public abstract HcEntitySceneObject TargetEntity { get; }
}
