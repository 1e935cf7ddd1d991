using System.ComponentModel;
using System.Globalization;
using System.Reflection;

namespace Zell.Debugging;

/// <summary>A marked method of a living object, or of none if it is static.</summary>
public sealed class DebugCommand(object? owner, MethodInfo method, CMDCommand mark)
{
    public object? Owner { get; } = owner;

    public string Name => method.Name;

    public CMDCommand Mark { get; } = mark;

    /// <summary>The name with what has to follow it.</summary>
    public string Usage { get; } = string.Join(' ', method.GetParameters().Select(parameter => parameter.Name!).Prepend(method.Name));

    /// <summary>The same, and what it does.</summary>
    public string Help => Mark.Description.Length == 0 ? Usage : $"{Usage}: {Mark.Description}";

    public int ParameterCount { get; } = method.GetParameters().Length;

    /// <exception cref="FormatException">An argument is none of its kind.</exception>
    internal object? Run(ReadOnlySpan<string> words)
    {
        var parameters = method.GetParameters();
        var arguments = new object?[parameters.Length];
        for (var i = 0; i < arguments.Length; i++)
        {
            arguments[i] = Read(words[i], parameters[i].ParameterType);
        }

        return method.Invoke(Owner, BindingFlags.DoNotWrapExceptions, null, arguments, CultureInfo.InvariantCulture);
    }

    private static object? Read(string word, Type type)
    {
        try
        {
            return type == typeof(string) ? word : TypeDescriptor.GetConverter(type).ConvertFromInvariantString(word);
        }
        catch (Exception exception) when (exception is ArgumentException or NotSupportedException or FormatException)
        {
            throw new FormatException($"'{word}' is no {type.Name}.", exception);
        }
    }
}
