using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Vantor;

namespace Zell.Clankers.Road;

/// <summary>
/// The start-up step that lets the command line say where the SDK keeps its files, so that several players fit on one machine, and which
/// backend it speaks with. It stands before the SDK's own step.
/// </summary>
public sealed class VantorFolderChanger : StartupInitializer
{
    [Inject]
    public CommandLineArguments? Arguments { get; private set; }

    public override IEnumerator? Init()
    {
        InjectionUtil.Inject(this, ContextId.Bootstrap);
        if (ConfigurationProvider.Instance?.GetConfiguration<VantorRunConfiguration>() is { } configuration)
        {
            configuration.VantorFolder = Arguments!.ExtractValue("-vantorCustomFolder", "");
            configuration.ServerUrl = Complete(Arguments.ExtractValue("-backend", configuration.ServerUrl));
        }

        return null;
    }

    /// <summary>People leave out what browsers add.</summary>
    private static string Complete(string address) =>
        address.Length == 0 || address.Contains("://", StringComparison.Ordinal) ? address : $"http://{address}";
}
