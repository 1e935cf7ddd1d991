using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;

namespace Zell.Clankers.Workshop;

/// <summary>
/// The folder with the built content. A list beside it tells from what each file was made, so that dear work is done once: what
/// was made from the same bytes by the same workshop is still right.
/// </summary>
internal sealed class OutputFolder : IDisposable
{
    private readonly string folder;
    private readonly string listPath;
    private readonly FileStream door;
    private readonly Dictionary<string, string> before;
    private readonly DateTime listed;
    private readonly ConcurrentDictionary<string, string> now = new();
    private bool isFinished;

    /// <summary>Waits while another build works on the same folder.</summary>
    public OutputFolder(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        listPath = this.folder + ".list";
        Directory.CreateDirectory(this.folder);
        door = Enter(this.folder + ".lock");
        (before, listed) = (ReadList(listPath), File.GetLastWriteTimeUtc(listPath));
    }

    /// <summary>The file of that name, made anew if anything in its <paramref name="sources"/> has changed.</summary>
    public void Make(string name, Func<byte[]> make, params ReadOnlySpan<byte[]> sources)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(OutputFolder).Module.ModuleVersionId.ToByteArray());
        foreach (var source in sources)
        {
            hash.AppendData(BitConverter.GetBytes(source.Length));
            hash.AppendData(source);
        }

        var madeFrom = Convert.ToHexString(hash.GetHashAndReset());
        if (before.GetValueOrDefault(name) != madeFrom || !File.Exists(PathOf(name)) || IsOfBrokenOffBuild(name))
        {
            Write(name, make());
        }

        now[name] = madeFrom;
    }

    /// <summary>Writes a file unless it has these bytes already.</summary>
    public void Write(string name, byte[] bytes)
    {
        var path = Keep(name);
        if (File.Exists(path) && new FileInfo(path).Length == bytes.Length && File.ReadAllBytes(path).AsSpan().SequenceEqual(bytes))
        {
            return;
        }

        // Nobody ever sees half a file, and copies that share their place on the disk with the old one stay whole.
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }

    /// <summary>Says that a file belongs here which somebody else writes, and tells him its path.</summary>
    public string Keep(string name)
    {
        now[name] = "";
        return PathOf(name);
    }

    /// <summary>Removes what no source makes any more.</summary>
    public void Finish()
    {
        foreach (var path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            if (!now.ContainsKey(Path.GetRelativePath(folder, path).Replace('\\', '/')))
            {
                File.Delete(path);
            }
        }

        isFinished = true;
    }

    public void Dispose()
    {
        // A mistake has ended the build early: what it didn't come to is as right as before, and dear to make again.
        var untouched = isFinished ? [] : before.Where(file => !now.ContainsKey(file.Key) && !IsOfBrokenOffBuild(file.Key));
        File.WriteAllText(listPath, JsonSerializer.Serialize(now.Where(file => file.Value.Length > 0).Concat(untouched).ToDictionary()));
        door.Dispose();
    }

    /// <summary>What is newer than the list may have been made from something else than the list says.</summary>
    private bool IsOfBrokenOffBuild(string name) => File.GetLastWriteTimeUtc(PathOf(name)) > listed;

    private static FileStream Enter(string path)
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < 1200)
            {
                Thread.Sleep(50);
            }
        }
    }

    private static Dictionary<string, string> ReadList(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(path)) ?? [];
        }
        catch (Exception exception) when (exception is IOException or JsonException)
        {
            return [];
        }
    }

    public string PathOf(string name) => Path.Combine(folder, name);
}
