using System.Diagnostics.CodeAnalysis;

namespace Orvane.Flow;

/// <summary>A file format of recordings. Paths are within the program's data folder.</summary>
public interface IStorageManager
{
    void SaveLog(List<HierarchyElement> hierarchyElements, LogRecord log, string path);

    /// <summary>False if there is no recording, or the file is none.</summary>
    bool LoadLog(string path, [NotNullWhen(true)] out List<HierarchyElement>? hierarchyElements, [NotNullWhen(true)] out LogRecord? log);
}
