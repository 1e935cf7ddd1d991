using System.Reflection;

namespace Orvane.Injection;

public static class TypeUtils
{
    private static readonly string[] ForeignModules = ["System", "Microsoft", "mscorlib", "netstandard", "Zell.Engine"];

    /// <summary>Whether something of the second type can stand where the first is wanted.</summary>
    public static bool IsAssignable(Type potentialBase, Type potentialDescendant) => potentialBase.IsAssignableFrom(potentialDescendant);

    /// <summary>The class of that full name in the program's own modules, or none.</summary>
    public static Type? GetType(string? typeName) => GetType("", typeName);

    /// <inheritdoc cref="GetType(string?)"/>
    public static Type? GetType(string? namespaceName, string? typeName)
    {
        if (string.IsNullOrEmpty(typeName))
        {
            return null;
        }

        var fullName = namespaceName is null or "" or "-" ? typeName : $"{namespaceName}.{typeName}";
        return AppDomain.CurrentDomain.GetAssemblies()
            .Where(module => !ForeignModules.Any(module.GetName().Name!.StartsWith))
            .SelectMany(TypesOf)
            .FirstOrDefault(type => type.FullName == fullName);
    }

    private static Type[] TypesOf(Assembly module)
    {
        try
        {
            return module.GetTypes();
        }
        catch (ReflectionTypeLoadException)
        {
            return [];
        }
    }
}
