using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Lets developers open and close an overlay over a running match.</summary>
/// <param name="factoryKey">Where content says what shows the overlay, such as <c>data/network/client-diagnostics</c>.</param>
/// <param name="key">The key that opens and closes it.</param>
public sealed class HcNetDiagnosticsKeyState(string factoryKey, Key key = Key.F3) : IHcSessionState
{
    private IHcSession? session;
    private IHcSessionState? overlay;

    public void InitState(IHcSession session)
    {
        this.session = session;
        session.AddPreEcsUpdateCallback(ReadKey);
    }

    public void DestroyState(IHcSession session)
    {
        session.RemovePreEcsUpdateCallback(ReadKey);
        overlay?.DestroyState(session);
        overlay = null;
    }

    private void ReadKey()
    {
        if (!Runtime.Current.Devices.Keyboard.WasPressed(key))
        {
            return;
        }

        if (overlay is null)
        {
            overlay = Runtime.Current.Content.Load<HcSerializedSessionStateFactory>(factoryKey).Now().Create();
            overlay.InitState(session!);
        }
        else
        {
            overlay.DestroyState(session!);
            overlay = null;
        }
    }
}
