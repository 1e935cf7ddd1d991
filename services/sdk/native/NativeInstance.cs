using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Zell.Engine.Diagnostics;

namespace Zell.Vantor.Native;

/// <summary>The memory of a module: what it is made of, then the functions that can be called.</summary>
internal static unsafe class NativeInstance
{
    /// <summary>More than any module has.</summary>
    private const int Fields = 64;

    /// <summary>Makes a module that nobody asks anything. It takes whatever it is given.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate() => Create(null);

    /// <param name="state">What the functions work on; it is disposed of with the module.</param>
    /// <param name="functions">In the order in which the module has them.</param>
    public static nint Create(object? state, params ReadOnlySpan<nint> functions)
    {
        var fields = (nint*)NativeMemory.AllocZeroed(Fields, (nuint)sizeof(nint));
        fields[0] = state is null ? 0 : GCHandle.ToIntPtr(GCHandle.Alloc(state));
        functions.CopyTo(new Span<nint>(fields + 1, Fields - 1));
        return (nint)fields;
    }

    /// <summary>What a module that was handed over is made of; none if it is absent.</summary>
    public static T? Of<T>(nint instance)
        where T : class => instance == 0 ? null : From<T>(*(nint*)instance);

    /// <summary>What a function was called on.</summary>
    public static T From<T>(nint state)
        where T : class => (T)GCHandle.FromIntPtr(state).Target!;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static void Free(nint instance) => Guard(() =>
    {
        if (*(nint*)instance is not 0 and var state)
        {
            var handle = GCHandle.FromIntPtr(state);
            (handle.Target as IDisposable)?.Dispose();
            handle.Free();
        }

        NativeMemory.Free((void*)instance);
    });

    /// <summary>No exception may leave the SDK: the other side of the boundary can't catch it.</summary>
    public static void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception exception)
        {
            EngineLog.Error("The SDK failed.", exception);
        }
    }

    /// <inheritdoc cref="Guard(Action)"/>
    /// <returns>Zero if it failed.</returns>
    public static nint Guard(Func<nint> work)
    {
        nint result = 0;
        Guard(() => { result = work(); });
        return result;
    }
}
