using System.Collections;
using Orvane.Core;

namespace Zell.Clankers.Services;

/// <summary>The start-up step that lets a match server speak with the backend, if there is one.</summary>
public sealed class EngineJsonRpcClientInitializer : StartupInitializer
{
    public override IEnumerator? Init()
    {
        var configuration = ConfigurationProvider.Instance?.GetConfiguration<EngineJsonRpcClientRuntimeConfiguration>();
        if (configuration is { ServerUrl.Length: > 0 })
        {
            JsonRpcApiFactory.Init(configuration.ServerUrl, configuration.Secret);
        }

        yield return null;
    }
}
