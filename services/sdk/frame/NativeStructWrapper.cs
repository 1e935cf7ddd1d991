using System.Runtime.InteropServices;

namespace Zell.Vantor;

/// <summary>Lays records into one piece of memory for the SDK, from its end to its start.</summary>
public class NativeStructWrapper : IDisposable
{
    private int bufferSize;
    private nint endAddress;

    public nint Address { get; private set; }

    /// <summary>The record at an address.</summary>
    public static unsafe T Read<T>(nint address)
        where T : unmanaged => *(T*)address;

    /// <summary>Makes room for a record; before <see cref="Alloc"/>.</summary>
    public unsafe void CalculateBufferSizeForBaseClass<T>(T value)
        where T : unmanaged => bufferSize += sizeof(T);

    public unsafe void Alloc()
    {
        Address = (nint)NativeMemory.AllocZeroed((nuint)bufferSize);
        endAddress = Address + bufferSize;
    }

    public unsafe void Copy<T>(T value)
        where T : unmanaged
    {
        endAddress -= sizeof(T);
        *(T*)endAddress = value;
    }

    public virtual unsafe void Dispose()
    {
        NativeMemory.Free((void*)Address);
        Address = 0;
        GC.SuppressFinalize(this);
    }
}
