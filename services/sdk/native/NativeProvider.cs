using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Native;

/// <summary>Holds a text that several modules need, such as the key of the session.</summary>
internal sealed unsafe class NativeProvider : IDisposable
{
    private volatile string value = "";
    private string copied = "";
    private NativeText copy = new("");

    /// <summary>Any thread may ask and set.</summary>
    public string Value
    {
        get => value;
        set => this.value = value;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate(nint logger) => NativeInstance.Create(
        new NativeProvider(),
        0,
        0,
        (nint)(delegate* unmanaged[Cdecl]<nint, nint>)&Get,
        (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&Set);

    /// <summary>Who rewrites addresses needs the key of the session, and passes it on to who sends.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint InstantiateRewriter(nint logger, nint sessionKeyProvider, nint endpoint) =>
        NativeInstance.Create(new SessionKey(NativeInstance.Of<NativeProvider>(sessionKeyProvider)));

    public void Dispose() => copy.Dispose();

    /// <returns>A text that lasts until the next call.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Get(nint state)
    {
        var provider = NativeInstance.From<NativeProvider>(state);
        if (provider.copied != provider.value)
        {
            provider.copied = provider.value;
            provider.copy.Dispose();
            provider.copy = new NativeText(provider.copied);
        }

        return provider.copy.Address;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Set(nint state, nint value) => NativeInstance.From<NativeProvider>(state).value = NativeText.Read(value) ?? "";
}

/// <summary>The key of the session, for who sends requests.</summary>
internal sealed record SessionKey(NativeProvider? Provider)
{
    public string Value => Provider?.Value ?? "";

    public override string ToString() => nameof(SessionKey);
}
