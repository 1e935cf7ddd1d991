using System.Globalization;
using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Start;

/// <summary>The words with which the program was started.</summary>
public sealed class CommandLineArguments
{
    private const string FileName = "CommandLineArguments.txt";

    private static readonly ConditionalWeakTable<Runtime, string[]> Overrides = [];

    private readonly string[] args;

    /// <summary>Takes the words of the process, unless the program was delivered with others in a file beside it.</summary>
    public CommandLineArguments()
        : this(Find())
    {
    }

    public CommandLineArguments(string[] args)
    {
        this.args = args;
        EngineLog.Info("CMDLINE ARGS: ");
        EngineLog.Info(string.Join(' ', args));
    }

    /// <summary>What counts in the running engine instead of anything else; tests run several engines in one process.</summary>
    public static string[]? OverrideParametersForTesting
    {
        get => Runtime.IsRunning && Overrides.TryGetValue(Runtime.Current, out var words) ? words : null;
        set
        {
            Overrides.Remove(Runtime.Current);
            if (value is not null)
            {
                Overrides.Add(Runtime.Current, value);
            }
        }
    }

    public IReadOnlyList<string> Words => args;

    public bool IsProvided(string argName) => Array.IndexOf(args, argName) >= 0;

    /// <summary>The word behind the first one of that name; the default where there is none.</summary>
    public string ExtractValue(string argName, string defaultValue) =>
        Array.IndexOf(args, argName) is >= 0 and var place && place + 1 < args.Length ? args[place + 1] : defaultValue;

    /// <exception cref="FormatException">The word behind the name is no whole number.</exception>
    /// <exception cref="OverflowException">The number has more than 32 bits.</exception>
    public int ExtractValueInt(string argName, int defaultValue) =>
        int.Parse(ExtractValue(argName, defaultValue.ToString(CultureInfo.InvariantCulture)), CultureInfo.InvariantCulture);

    public static string[] Find() => OverrideParametersForTesting ?? ReadFile() ?? Environment.GetCommandLineArgs()[1..];

    private static string[]? ReadFile()
    {
        var path = Path.Combine(AppContext.BaseDirectory, FileName);
        if (!File.Exists(path))
        {
            return null;
        }

        var text = File.ReadAllText(path);
        EngineLog.Warning($"CommandLineArguments file found, contents: {text}");
        return text.Split(' ');
    }
}
