using System.Runtime.InteropServices;

namespace Zell.Vantor;

/// <summary>A copy of a text for the time of a call: the SDK copies what it keeps.</summary>
internal readonly struct NativeText(string? text) : IDisposable
{
    /// <summary>UTF-8 that ends with a zero; zero for no text.</summary>
    public nint Address { get; } = Marshal.StringToCoTaskMemUTF8(text);

    public static string? Read(nint address) => Marshal.PtrToStringUTF8(address);

    public void Dispose() => Marshal.FreeCoTaskMem(Address);
}
