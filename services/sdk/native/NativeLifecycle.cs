using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Native;

/// <summary>Hears when the program starts and gets the player's attention. Nobody has asked for more yet.</summary>
internal static unsafe class NativeLifecycle
{
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate() => NativeInstance.Create(
        null, (nint)(delegate* unmanaged[Cdecl]<nint>)&Accept, (nint)(delegate* unmanaged[Cdecl]<nint>)&Accept);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Accept() => 0;
}
