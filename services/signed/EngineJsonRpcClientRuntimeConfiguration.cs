using Orvane.Core;

namespace Zell.Clankers.Services;

/// <summary>How a match server reaches the backend that started it.</summary>
public sealed class EngineJsonRpcClientRuntimeConfiguration : BaseGameConfig
{
    /// <summary>Without one the server plays for itself.</summary>
    public string ServerUrl { get; set; } = "";

    /// <summary>The key that signs the server's calls.</summary>
    public string Secret { get; set; } = "";
}
