using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Tells the other behaviours of a scene object to which session it belongs.</summary>
public sealed class HcSessionBehaviour : Behaviour
{
    /// <summary>There from the first frame on.</summary>
    public IHcSession? Session { get; internal set; }
}

public sealed class HcSessionExporter : HcEntitySceneObjectExporter
{
    public override void OnCreate()
    {
        if (ExportSceneObject.Get<HcSessionBehaviour>() is { } behaviour)
        {
            behaviour.Session = HalcyonSession;
        }
    }
}
