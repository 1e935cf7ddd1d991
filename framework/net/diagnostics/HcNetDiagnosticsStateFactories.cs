using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Lets content say what shows a client's connection.</summary>
[Authored]
public sealed class HcNetClientDiagnosticsStateFactory : HcSerializedSessionStateFactory
{
    public required SceneObject UIPrefab { get; set; }

    public override IHcSessionState Create() => new HcNetClientDiagnosticsState(UIPrefab);
}

/// <summary>Lets content say what shows a server's connections.</summary>
[Authored]
public sealed class HcNetServerDiagnosticsStateFactory : HcSerializedSessionStateFactory
{
    public required SceneObject UIPrefab { get; set; }

    public override IHcSessionState Create() => new HcNetServerDiagnosticsState(UIPrefab);
}
