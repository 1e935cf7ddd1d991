using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Vantor.Native;

/// <summary>A number for this copy of the program, made at its first start. It says nothing of its owner.</summary>
internal sealed class InstallId
{
    private const string FileName = "install.json";

    public string Id = "";

    public static string FindIn(DataFolder folder)
    {
        try
        {
            if (folder.ReadText(FileName) is { } text && JsonSerializer.Deserialize<InstallId>(text) is { Id.Length: > 0 } known)
            {
                return known.Id;
            }
        }
        catch (Exception exception) when (exception is System.Text.Json.JsonException or IOException or UnauthorizedAccessException)
        {
            // A new one does as well.
        }

        var made = new InstallId { Id = Guid.NewGuid().ToString() };
        try
        {
            folder.Write(FileName, JsonSerializer.Serialize(made));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"This copy of the program gets another number at its next start: {exception.Message}");
        }

        return made.Id;
    }
}
