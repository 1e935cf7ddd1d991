using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Start;

/// <summary>Whether this program is the server of a match, and how it was told to be one.</summary>
public sealed class ServerInfo
{
    public const ushort DefaultServerPort = 5000;
    public const ushort DefaultServerSqpPort = 9010;
    public const string DefaultMultiplayServerJsonPath = "server.json";

    public static readonly string DefaultServerName = Environment.MachineName;

    public ServerInfo(CommandLineArguments commandLineArguments)
    {
        StartServer = commandLineArguments.IsProvided(ArgumentNames.StartServer);
        ServerPort = ReadPort(commandLineArguments, ArgumentNames.ServerPort, DefaultServerPort);
        ServerSqpPort = ReadPort(commandLineArguments, ArgumentNames.ServerSqpPort, DefaultServerSqpPort);
        HasServerJson = commandLineArguments.IsProvided(ArgumentNames.MultiplayServerJsonPath);
        MultiplayServerJsonPath = commandLineArguments.ExtractValue(ArgumentNames.MultiplayServerJsonPath, DefaultMultiplayServerJsonPath);
        ServerName = commandLineArguments.ExtractValue(ArgumentNames.ServerName, DefaultServerName);
        DisableMultiplay = commandLineArguments.IsProvided(ArgumentNames.DisableMultiplay);
    }

    /// <summary>By this all parts of the program tell a server from a player's game.</summary>
    public bool StartServer { get; }

    public ushort ServerPort { get; }

    public ushort ServerSqpPort { get; }

    /// <summary>Whether a file says which match is played, and by whom.</summary>
    public bool HasServerJson { get; }

    public string MultiplayServerJsonPath { get; }

    public string ServerName { get; }

    /// <summary>Whether it plays for whoever comes, in any case.</summary>
    public bool DisableMultiplay { get; }

    private static ushort ReadPort(CommandLineArguments arguments, string name, ushort defaultPort)
    {
        var number = arguments.ExtractValueInt(name, defaultPort);
        var port = unchecked((ushort)number);
        if (port != number)
        {
            EngineLog.Warning($"There is no port {number}; {name} is taken as {port}.");
        }

        return port;
    }

    public static class ArgumentNames
    {
        public static string StartServer => "-startServer";

        public static string ServerPort => "-serverPort";

        public static string ServerSqpPort => "-serverSqpPort";

        public static string MultiplayServerJsonPath => "-serverjson";

        public static string ServerName => "-serverName";

        public static string DisableMultiplay => "-disableMultiplay";
    }
}
