using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Clankers.Start;

namespace Zell.Clankers.Matches;

/// <summary>The start-up step that reads which match a server is to play. It stands before the one that calls the backend.</summary>
public sealed class ServerFileInitializer : StartupInitializer
{
    /// <summary>Nothing on a server among friends.</summary>
    public ServerFile? File { get; private set; }

    public override IEnumerator? Init()
    {
        var server = ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<ServerInfo>();
        if (!server.HasServerJson || server.DisableMultiplay)
        {
            return null;
        }

        try
        {
            File = ServerFile.Take(server.MultiplayServerJsonPath);
        }
        catch (ServerFileException exception)
        {
            NotifyInitializationError(exception.Message);
            return null;
        }

        if (ConfigurationProvider.Instance?.GetConfiguration<EngineJsonRpcClientRuntimeConfiguration>() is { } backend)
        {
            (backend.ServerUrl, backend.Secret) = (File.ServerUrl, File.Secret);
        }

        return null;
    }
}
