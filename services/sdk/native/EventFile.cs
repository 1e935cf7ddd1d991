using System.Text;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Vantor.Native;

/// <summary>Some events that are sent together. Sent again, they go by the same number, and count once.</summary>
internal sealed record EventBatch(string Id, IReadOnlyList<string> Events);

/// <summary>
/// Events that the backend doesn't have yet: a line of the file each, oldest first, and a line with a number behind those that were
/// sent together.
/// </summary>
internal sealed class EventFile
{
    private const string Name = "events.jsonl";
    private const string Mark = "batch ";
    private const int MostBytes = 1 << 20;
    private const int MostOfBatch = 50;

    private readonly DataFolder folder;
    private readonly List<string> lines;

    public EventFile(DataFolder folder)
    {
        this.folder = folder;
        lines = [.. (folder.ReadText(Name) ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries)];
    }

    public void Add(IReadOnlyCollection<string> events)
    {
        if (events.Count > 0)
        {
            lines.AddRange(events);
            DropOldest();
            Save();
        }
    }

    /// <summary>The oldest events that have to be sent, if there are any.</summary>
    public EventBatch? Next()
    {
        var count = lines.FindIndex(IsMark);
        if (count < 0)
        {
            count = Math.Min(lines.Count, MostOfBatch);
            if (count == 0)
            {
                return null;
            }

            lines.Insert(count, $"{Mark}{Guid.NewGuid()}");
            Save();
        }

        return new EventBatch(lines[count][Mark.Length..], lines[..count]);
    }

    /// <summary>The backend has them.</summary>
    public void Remove(EventBatch batch)
    {
        lines.RemoveRange(0, batch.Events.Count + 1);
        Save();
    }

    private static bool IsMark(string line) => line.StartsWith(Mark, StringComparison.Ordinal);

    private void DropOldest()
    {
        var bytes = lines.Sum(line => Encoding.UTF8.GetByteCount(line) + 1);
        var dropped = 0;
        while (bytes > MostBytes)
        {
            bytes -= Encoding.UTF8.GetByteCount(lines[dropped++]) + 1;
        }

        lines.RemoveRange(0, dropped);
    }

    private void Save()
    {
        try
        {
            folder.Write(Name, string.Join('\n', lines));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"Events of this run may be lost: {exception.Message}");
        }
    }
}
