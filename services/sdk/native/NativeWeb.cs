using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Zell.Engine;
using Zell.Engine.Web;

namespace Zell.Vantor.Native;

/// <summary>The way to the network. Nothing is sent before somebody has an address.</summary>
internal static class NativeWeb
{
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint InstantiateBase(nint logger, nint taskQueue, nint virtualMachine, nint certificate) => NativeInstance.Guard(() =>
    {
        var client = Runtime.Current.Web;
        if (NativeText.Read(certificate) is { Length: > 0 } text)
        {
            client.Trust(text);
        }

        return NativeInstance.Create(new Web(client));
    });

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint InstantiateService(nint logger, nint httpBase) => NativeInstance.Create(NativeInstance.Of<Web>(httpBase));

    /// <summary>The engine's client outlives the modules that use it.</summary>
    internal sealed record Web(WebClient Client);
}
