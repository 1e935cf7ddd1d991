/*
 * Lists a folder's report files once, at construction, and offers them one at a time. Read returns
 * the same report until Cleanup deletes its file and takes it off the list; the next Read then
 * moves on to an older one.
 */
using System.Text.Json;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>The reports of earlier runs, newest first.</summary>
internal sealed class StoredReports
{
    private readonly List<string> crashReportFilenames;
    private string? readPath;
    private CrashReportDto? lastCrashReportDto;

    internal StoredReports(string folder)
    {
        crashReportFilenames = Directory.Exists(folder) ? [.. Directory.GetFiles(folder, "CrashReport-*.json")] : [];
        // The swapped arguments make the order descending; names start with their time, so the
        // newest comes first.
        crashReportFilenames.Sort((one, other) => string.CompareOrdinal(other, one));
    }

    /// <summary>
    /// Includes files not yet looked into, so Read can lower it by dropping empty or unreadable
    /// ones.
    /// </summary>
    internal int Count => crashReportFilenames.Count;

    /// <summary>One that can't be read is deleted; an empty one is passed over.</summary>
    internal CrashReportDto? Read()
    {
        while (lastCrashReportDto is null && crashReportFilenames.Count > 0)
        {
            readPath = crashReportFilenames[0];
            try
            {
                var text = File.ReadAllText(readPath);
                lastCrashReportDto = text.Length == 0 ? null : Parse(text);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
            {
                EngineLog.Warning($"A crash report can't be read: {exception.Message}");
                Delete();
            }

            // An empty file and a failed one both end up here. Without the removal the loop would
            // try the same path again.
            if (lastCrashReportDto is null)
            {
                crashReportFilenames.RemoveAt(0);
            }
        }

        return lastCrashReportDto;
    }

    internal void Cleanup()
    {
        // Needs an earlier Read, which sets the path. If deleting fails, the name still leaves the
        // list, so this run doesn't offer the report again.
        Delete();
        crashReportFilenames.Remove(readPath ?? "");
        lastCrashReportDto = null;
    }

    /// <summary>Whoever sends a report relies on all of it.</summary>
    private static CrashReportDto Parse(string text) =>
        JsonSerializer.Deserialize<CrashReportDto>(text) is { TimeStampUtc: <= long.MaxValue, IsComplete: true } report
            ? report
            : throw new JsonException("something in it is missing.");

    private void Delete()
    {
        try
        {
            File.Delete(readPath!);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"A crash report can't be deleted: {exception.Message}");
        }
    }
}
