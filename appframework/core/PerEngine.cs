using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Orvane.Core;

/// <summary>
/// Something that exists once for a program, which means once per running engine: a game and a server in one process each have
/// their own.
/// </summary>
internal sealed class PerEngine<T>
    where T : class, new()
{
    private readonly ConditionalWeakTable<Runtime, T> values = [];

    public T Value => values.GetOrCreateValue(Runtime.Current);
}
