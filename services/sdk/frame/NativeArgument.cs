namespace Zell.Vantor;

/// <summary>A value as it is handed to the SDK: a module, a text, a record or a number.</summary>
internal readonly record struct NativeArgument(nint Value)
{
    public static implicit operator NativeArgument(nint value) => new(value);

    /// <summary>A module that is absent is a zero.</summary>
    public static implicit operator NativeArgument(VantorModule? module) => new(module?.NativeInstancePtr ?? 0);

    public static implicit operator NativeArgument(NativeText text) => new(text.Address);
}
