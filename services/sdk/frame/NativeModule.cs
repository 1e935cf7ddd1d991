namespace Zell.Vantor;

/// <summary>What the SDK knows a module by.</summary>
internal readonly record struct ModuleState(nint impl);

/// <summary>What the making of a module returns: its state and the functions that can be called, of which each gets the state first.</summary>
internal readonly record struct NativeModule<TApi>(ModuleState state, TApi api)
    where TApi : unmanaged;

internal static class IntPtrExtensions
{
    /// <summary>The record at an address; none at zero.</summary>
    public static unsafe T? AsStruct<T>(this nint address)
        where T : unmanaged => address == 0 ? null : *(T*)address;
}
