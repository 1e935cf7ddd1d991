using System.Net.Sockets;
using Zell.Clankers.Backend;

try
{
    await using var backend = await BackendServer.Start(args);
    await backend.Ended;
    return 0;
}
catch (Exception exception) when (exception is IOException or InvalidOperationException or UnauthorizedAccessException or InvalidDataException
    or SocketException or FormatException)
{
    // A port that is taken or closed to this user, a file that isn't there or is damaged, a setting that makes no sense.
    await Console.Error.WriteLineAsync($"The backend can't run: {exception.Message}");
    return 1;
}
