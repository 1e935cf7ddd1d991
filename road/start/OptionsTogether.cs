using Zell.Clankers.Automation;

namespace Zell.Clankers.Road;

/// <summary>Which options go together. Nobody shall wonder why one of them does nothing.</summary>
internal static class OptionsTogether
{
    /// <summary>Where one of these is given, only its others have an effect.</summary>
    private static readonly (string Name, string[] Others)[] Beside =
    [
        (HeadlessClientManager.ArgumentNames.HeadlessClient, ["-backend"]),
        (HeadlessClientManager.ArgumentNames.HeadlessClientWarmup, ["-backend"]),
        ("-showcase", ["-picture", "-after", "-quality", "-size"]),
        ("-connect", ["-vehicle", "-name", "-backend", "-picture", "-after", "-quality", "-size", "-headlessSeconds", "-sound"]),
        ("-headlessSeconds", ["-level", "-vehicle", "-name", "-drivers", "-connect", "-sound"]),
    ];

    private static readonly (string Name, string Other)[] Needed = [("-sound", "-headlessSeconds"), ("-after", "-picture")];

    /// <param name="name">One of those given.</param>
    /// <param name="given">All that the command line names.</param>
    /// <exception cref="OptionException">It would have no effect.</exception>
    public static void Check(string name, IReadOnlyCollection<string> given)
    {
        if (Array.Find(Beside, one => one.Name != name && given.Contains(one.Name) && !one.Others.Contains(name)).Name is { } other)
        {
            throw new OptionException($"{name} has no effect beside {other}: leave one of them out.");
        }

        if (Array.Find(Needed, one => one.Name == name && !given.Contains(one.Other)).Other is { } missing)
        {
            throw new OptionException($"{name} has no effect without {missing}.");
        }
    }
}
