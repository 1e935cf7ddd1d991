/*
 * Keeps a recording as one formatted JSON text of a SessionData, written to and read from the data
 * folder. LoadLog gives the text to Read, and a null from there becomes false with both results
 * null.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using Zell.Engine;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Orvane.Flow;

/// <summary>Recordings that people can read.</summary>
public sealed class JsonStorageManager : IStorageManager
{
    public void SaveLog(List<HierarchyElement> hierarchyElements, LogRecord log, string path) => Runtime.Current.DataFolder.Write(
        path, JsonSerializer.Serialize(new SessionData { Tree = hierarchyElements, Log = log }, format: true));

    public bool LoadLog(
        string path, [NotNullWhen(true)] out List<HierarchyElement>? hierarchyElements, [NotNullWhen(true)] out LogRecord? log)
    {
        var session = Runtime.Current.DataFolder.ReadText(path) is { } text ? Read(text) : null;
        hierarchyElements = session?.Tree;
        log = session?.Log;
        return session is not null;
    }

    private static SessionData? Read(string text)
    {
        try
        {
            // A JsonException means that the text is no recording and becomes null; other
            // exceptions reach the caller of LoadLog.
            return JsonSerializer.Deserialize<SessionData>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
