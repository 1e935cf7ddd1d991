using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Zell.Engine.Diagnostics;

/// <summary>
/// What the runtime wrote down at a crash in native code, if its environment asks it to: the frames of the thread that crashed.
/// </summary>
public static class NativeStack
{
    private const string Ending = ".crashreport.json";

    /// <summary>Reads and deletes the file of a process that has ended; empty if there is none, or if the runtime died while it wrote.</summary>
    /// <param name="files">Where the runtime writes, with %p for the process: its variable DOTNET_DbgMiniDumpName.</param>
    /// <param name="process">The number of the process.</param>
    public static string Take(string? files, string process)
    {
        var path = files?.Replace("%p", process, StringComparison.Ordinal) + Ending;
        if (files is null || !File.Exists(path))
        {
            return "";
        }

        try
        {
            var text = File.ReadAllText(path);
            File.Delete(path);
            return Describe(JsonNode.Parse(text));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            return "";
        }
    }

    private static string Describe(JsonNode? report)
    {
        var stack = new StringBuilder();
        foreach (var thread in report?["payload"]?["threads"]?.AsArray() ?? [])
        {
            if (thread?["crashed"]?.ToString() == "true")
            {
                foreach (var frame in thread["stack_frames"]?.AsArray() ?? [])
                {
                    var place = $"{frame?["native_module"] ?? frame?["filename"]} {frame?["native_image_offset"]}";
                    stack.Append(frame?["method_name"] is { } method ? $"at {method} in {place}\n" : $"{place} {frame?["unmanaged_name"]}\n");
                }
            }
        }

        return stack.ToString();
    }
}
