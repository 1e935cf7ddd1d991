using System.Runtime.CompilerServices;

namespace Zell.Halcyon.Net;

internal static class RequiredCallback
{
    /// <summary>The callback, which whoever uses the system must have set.</summary>
    internal static T Required<T>(this T? callback, [CallerArgumentExpression(nameof(callback))] string name = "") where T : Delegate =>
        callback ?? throw new InvalidOperationException($"{name} has not been set!");
}
