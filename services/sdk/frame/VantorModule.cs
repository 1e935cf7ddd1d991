using System.Text.RegularExpressions;
using Zell.Vantor.Native;

namespace Zell.Vantor;

/// <summary>Ties the program to a module of the SDK. The module lives from the constructor to <see cref="Dispose"/>.</summary>
/// <param name="name">The module's name, from which those of its library and its functions follow.</param>
/// <param name="platform">What is added to the name of the function that makes the module.</param>
public abstract partial class VantorModule(string name, string platform = "") : IVantorModule
{
    /// <summary>More than any module takes.</summary>
    private const int MostArguments = 25;

    private nint nativeInstancePtr;
    private bool disposed;

    public virtual bool IsNativeInstanceAvailable => nativeInstancePtr != 0 && !disposed;

    public virtual nint NativeInstancePtr => nativeInstancePtr;

    public virtual void Dispose()
    {
        if (!disposed)
        {
            ReleaseUnmanagedResources();
            disposed = true;
            nativeInstancePtr = 0;
        }

        GC.SuppressFinalize(this);
    }

    /// <summary>Frees the module. Called once.</summary>
    protected virtual unsafe void ReleaseUnmanagedResources() => ((delegate* unmanaged[Cdecl]<nint, void>)Find("free"))(nativeInstancePtr);

    /// <summary>Makes the module.</summary>
    /// <exception cref="InvalidOperationException">The SDK can't.</exception>
    private protected void Create(params ReadOnlySpan<NativeArgument> arguments) => Create<ModuleState>(arguments);

    /// <summary>Makes the module.</summary>
    /// <returns>Its record.</returns>
    /// <exception cref="InvalidOperationException">The SDK can't.</exception>
    private protected unsafe TModule Create<TModule>(params ReadOnlySpan<NativeArgument> arguments)
        where TModule : unmanaged
    {
        // The caller cleans up in this convention, so a function may be handed more than it takes.
        Span<nint> all = stackalloc nint[MostArguments];
        for (var i = 0; i < arguments.Length; i++)
        {
            all[i] = arguments[i].Value;
        }

        var instantiate = (delegate* unmanaged[Cdecl]<
            nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint,
            nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint>)FindInstantiate();
        return Keep<TModule>(instantiate(
            all[0], all[1], all[2], all[3], all[4], all[5], all[6], all[7], all[8], all[9], all[10], all[11], all[12],
            all[13], all[14], all[15], all[16], all[17], all[18], all[19], all[20], all[21], all[22], all[23], all[24]));
    }

    /// <summary>The function that makes the module, for those that hand over whole records.</summary>
    private protected nint FindInstantiate() => Find($"instantiate{platform}");

    private protected static nint Of(VantorModule? module) => ((NativeArgument)module).Value;

    private protected TModule Keep<TModule>(nint instance)
        where TModule : unmanaged
    {
        nativeInstancePtr = instance;
        return instance.AsStruct<TModule>() ?? throw new InvalidOperationException($"Unable to instantiate {name} Module.");
    }

    /// <summary>For modules that can't do without what they depend on.</summary>
    private protected void Require(params ReadOnlySpan<VantorModule?> dependencies)
    {
        foreach (var dependency in dependencies)
        {
            if (dependency is null)
            {
                throw new InvalidOperationException($"The {name} Module lacks a module that it needs.");
            }
        }
    }

    [GeneratedRegex("(?<=.)(?=[A-Z])")]
    private static partial Regex BetweenWords();

    private nint Find(string function)
    {
        var words = BetweenWords().Replace(name, "_").ToLowerInvariant();
        return NativeLibraries.Find($"libvantor-{words.Replace('_', '-')}", $"vantor_{words}_{function}");
    }
}
