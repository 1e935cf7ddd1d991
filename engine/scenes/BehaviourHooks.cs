using System.Collections.Concurrent;
using System.Reflection;
using Zell.Engine.Canvas;

namespace Zell.Engine.Scenes;

/// <summary>Says which frame hooks a class of behaviours has, so that nobody is called for nothing.</summary>
internal sealed class BehaviourHooks
{
    private static readonly ConcurrentDictionary<Type, BehaviourHooks> Known = new();

    private BehaviourHooks(Type type)
    {
        Order = type.GetCustomAttribute<UpdateOrderAttribute>()?.Order ?? 0;
        FixedUpdate = Overrides(type, "OnFixedUpdate");
        Update = Overrides(type, "OnUpdate");
        LateUpdate = Overrides(type, "OnLateUpdate");
        IsWatched = AttributeKey.Of(type).Length > 0;
    }

    public int Order { get; }

    public bool FixedUpdate { get; }

    public bool Update { get; }

    public bool LateUpdate { get; }

    /// <summary>Whether developers have marked a member to see it on the screen.</summary>
    public bool IsWatched { get; }

    public static BehaviourHooks Of(Type type) => Known.GetOrAdd(type, static type => new BehaviourHooks(type));

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Behaviour);
}
