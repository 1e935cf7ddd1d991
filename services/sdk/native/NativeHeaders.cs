using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Native;

/// <summary>What each request tells of the program.</summary>
internal sealed record NativeHeaders(int ApplicationId, string Version, long Channel)
{
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate(nint logger, nint deviceInfo, nint applicationId, nint version, nint channel) =>
        NativeInstance.Create(new NativeHeaders((int)applicationId, NativeText.Read(version) ?? "", channel));

    public void AddTo(HttpRequestMessage request)
    {
        request.Headers.Add("x-zell-app-id", ApplicationId.ToString(CultureInfo.InvariantCulture));
        request.Headers.Add("x-zell-version", Version);
        request.Headers.Add("x-zell-channel", Channel.ToString(CultureInfo.InvariantCulture));
    }
}
