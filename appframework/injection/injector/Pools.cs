namespace Orvane.Injection;

/// <summary>Lends arrays for the arguments of calls.</summary>
internal sealed class ParametersArrayPool
{
    private readonly Dictionary<int, Stack<object?[]>> poolOfPools = [];

    public object?[] Rent(int size)
    {
        if (!poolOfPools.TryGetValue(size, out var pool))
        {
            poolOfPools.Add(size, pool = []);
        }

        return pool.TryPop(out var array) ? array : new object?[size];
    }

    public void Return(object?[] array)
    {
        Array.Clear(array);
        poolOfPools[array.Length].Push(array);
    }
}

/// <summary>Lends the records that conditions are asked with.</summary>
internal sealed class InjectionContextPool
{
    private readonly Stack<InjectionContext> pool = [];

    public InjectionContext Rent() => pool.TryPop(out var context) ? context : new InjectionContext();

    public void Return(InjectionContext context)
    {
        context.Member = InjectionMember.None;
        context.MemberType = null;
        context.MemberName = null;
        context.Identifier = null;
        context.ParentType = null;
        context.ParentInstance = null;
        context.InjectType = null;
        pool.Push(context);
    }
}
