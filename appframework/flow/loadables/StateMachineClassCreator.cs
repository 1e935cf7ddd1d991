using System.Collections.Concurrent;
using System.Reflection;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>
/// Makes logic objects by the name of their class. A program may register factories in a derived asset; other classes are found
/// by themselves.
/// </summary>
public abstract class StateMachineClassCreator : DataAsset
{
    private static readonly ConcurrentDictionary<string, Func<IStateLogic>> ClassCreators = new();
    private static readonly ConcurrentDictionary<string, Type> FoundClasses = new();

    /// <summary>Says how logic of a class is made; the last one who says so counts.</summary>
    public static void RegisterCreator(string className, Func<IStateLogic> creator) => ClassCreators[className] = creator;

    /// <summary>A logic object of the class, given by its full name in any letter case; none if it is no class of logic.</summary>
    public static IStateLogic? CreateClassInstance(string? className)
    {
        if (string.IsNullOrEmpty(className))
        {
            EngineLog.Error("Invalid class name");
            return null;
        }

        if (ClassCreators.TryGetValue(className, out var create))
        {
            return create();
        }

        if (!FoundClasses.TryGetValue(className, out var type))
        {
            type = Find(className);
            if (type is null)
            {
                EngineLog.Error($"There is no flow logic '{className}'.");
                return null;
            }

            FoundClasses[className] = type;
        }

        const BindingFlags Constructor = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions;
        return (IStateLogic)Activator.CreateInstance(type, Constructor, null, null, null)!;
    }

    /// <summary>Called when the asset is loaded; registers the program's factories.</summary>
    protected abstract override void OnLoaded();

    /// <summary>The names stand in content, which may come from far away: nothing but logic is ever considered.</summary>
    private static Type? Find(string className) => AppDomain.CurrentDomain.GetAssemblies()
        .Where(MayHoldLogic)
        .Select(module => module.GetType(className, throwOnError: false, ignoreCase: true))
        .FirstOrDefault(type => type is { IsAbstract: false } && type.IsAssignableTo(typeof(IStateLogic)) && type.GetConstructor([]) is not null);

    private static bool MayHoldLogic(Assembly module)
    {
        var own = typeof(IStateLogic).Assembly;
        return !module.IsDynamic && (module == own || module.GetReferencedAssemblies().Any(name => name.Name == own.GetName().Name));
    }
}
