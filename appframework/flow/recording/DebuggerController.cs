using Orvane.Core;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>
/// Records what flow machines do while the program runs, tells a viewer about it once a frame, and saves it. It goes on from
/// machine to machine.
/// </summary>
public sealed class DebuggerController : Behaviour
{
    private const string TextEnding = ".orvane";
    private const string PackedEnding = ".orvanebin";

    private static readonly SingleBehaviour<DebuggerController> Single = new();
    private static readonly string[] ValidExtensions = ["orvane", "orvanebin"];

    private readonly List<HierarchyElement> hierarchyElements = [];
    private readonly LogRecord fullLogRecord = new();

    /// <summary>What came since the viewer was told last.</summary>
    private readonly LogRecord diffLogRecord = new();
    private bool treeChanged;
    private bool logChanged;
    private bool fullLog;

    public event Action<IReadOnlyList<HierarchyElement>>? OnTreeChanged;

    /// <summary>Brings the new events or, if the second argument says so, all of them.</summary>
    public event Action<LogRecord, bool>? OnLogChanged;

    /// <summary>The recorder of this program, made when it is first needed.</summary>
    public static DebuggerController Instance => Single.GetOrCreate(nameof(DebuggerController));

    /// <summary>Reads a recording of the program's data folder.</summary>
    public static bool LoadLog(string path, out List<HierarchyElement>? tree, out LogRecord? log)
    {
        (tree, log) = (null, null);
        return StorageFor(path)?.LoadLog(path, out tree, out log) ?? false;
    }

    /// <summary>Deletes all recordings in a folder but the newest ones.</summary>
    public static void DeleteOldLogs(string path, int numLogsToKeep)
    {
        if (!Directory.Exists(path))
        {
            return;
        }

        var old = new DirectoryInfo(path).GetFiles()
            .Where(file => ValidExtensions.Any(ending => file.Name.EndsWith(ending, StringComparison.Ordinal)))
            .OrderByDescending(file => file.LastWriteTimeUtc)
            .Skip(numLogsToKeep);
        foreach (var file in old)
        {
            File.Delete(file.FullName + ".meta");
            file.Delete();
        }
    }

    /// <summary>Notes a machine's states.</summary>
    public void BuildTree(State rootState)
    {
        AddToTree(rootState, null);
        RequestFullLog();
    }

    public void UpdateLogDirective(LogEventDirective newEvent)
    {
        diffLogRecord.Directives.Add(newEvent);
        logChanged = true;
    }

    public void UpdateLogTransition(LogEventTransition newEvent)
    {
        diffLogRecord.Transitions.Add(newEvent);
        logChanged = true;
    }

    /// <summary>Has the viewer told everything anew.</summary>
    public void RequestFullLog() => treeChanged = logChanged = fullLog = true;

    public void UpdateTree()
    {
        if (treeChanged)
        {
            treeChanged = false;
            OnTreeChanged?.Invoke(hierarchyElements);
        }
    }

    public void UpdateLog()
    {
        if (!logChanged)
        {
            return;
        }

        logChanged = false;
        fullLogRecord.Add(diffLogRecord);
        OnLogChanged?.Invoke(fullLog ? fullLogRecord : diffLogRecord, fullLog);
        diffLogRecord.Clear();
        fullLog = false;
    }

    /// <summary>Saves everything so far in the program's data folder; the ending of the path chooses the form.</summary>
    public void SaveLog(string path)
    {
        UpdateTree();
        UpdateLog();
        StorageFor(path)?.SaveLog(hierarchyElements, fullLogRecord, path);
    }

    protected override void OnUpdate()
    {
        UpdateTree();
        UpdateLog();
    }

    private static IStorageManager? StorageFor(string path) =>
        path.EndsWith(TextEnding, StringComparison.Ordinal) ? new JsonStorageManager()
        : path.EndsWith(PackedEnding, StringComparison.Ordinal) ? new BinaryStorageManager() : null;

    private void AddToTree(State state, State? parent)
    {
        if (hierarchyElements.Exists(known => known.Id == state.Guid))
        {
            return;
        }

        hierarchyElements.Add(new HierarchyElement
        {
            Id = state.Guid,
            AssetId = state.SourceDescription?.AssetId,
            InnerStateId = state.InnerStateId,
            Name = state.Name,
            Parent = parent?.Guid,
            Children = [.. state.Children.Select(child => child.Guid)],
        });
        foreach (var child in state.Children)
        {
            AddToTree(child, state);
        }
    }
}
