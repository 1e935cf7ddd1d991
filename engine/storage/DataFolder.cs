using System.Text;

namespace Zell.Engine.Storage;

/// <summary>
/// The folder that keeps the player's files from one start to the next. A file is always whole: it is written beside the old one
/// and then takes its place.
/// </summary>
public sealed class DataFolder : IDisposable
{
    private const string Unfinished = ".new";

    private readonly bool isTemporary;

    /// <summary>Keeps files in the given folder, which is made when the first one is written.</summary>
    public DataFolder(string path) => Path = System.IO.Path.GetFullPath(path);

    private DataFolder()
        : this(System.IO.Path.Combine(System.IO.Path.GetTempPath(), $"data-{Guid.NewGuid():N}")) => isTemporary = true;

    public string Path { get; }

    /// <summary>The folder of a program for the user who runs it.</summary>
    public static DataFolder OfProgram(string program) => new(System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), program));

    /// <summary>A folder that goes when it is disposed of.</summary>
    public static DataFolder Temporary() => new();

    /// <summary>The full path of a file; a name that leads out of the folder is refused.</summary>
    public string PathOf(string name)
    {
        var path = System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, name));
        return path.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"'{name}' is outside the data folder.", nameof(name));
    }

    public bool Has(string name) => File.Exists(PathOf(name));

    /// <summary>The file's text, or null if there is none.</summary>
    public string? ReadText(string name) => Has(name) ? File.ReadAllText(PathOf(name)) : null;

    /// <summary>The file's bytes, or null if there is none.</summary>
    public byte[]? ReadBytes(string name) => Has(name) ? File.ReadAllBytes(PathOf(name)) : null;

    public void Write(string name, string text) => Write(name, Encoding.UTF8.GetBytes(text));

    public void Write(string name, ReadOnlySpan<byte> bytes) => Write(name, bytes, new FileStreamOptions());

    /// <summary>Writes a file that only the player who runs the program can read: for keys and the like.</summary>
    public void WritePrivate(string name, string text)
    {
        var options = new FileStreamOptions();
        if (!OperatingSystem.IsWindows())
        {
            // On Windows the folder of a user is closed to others anyway.
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        // A file that a crash left behind would keep its own rights.
        if (Has(name + Unfinished))
        {
            Delete(name + Unfinished);
        }

        Write(name, Encoding.UTF8.GetBytes(text), options);
    }

    /// <summary>Keeps a file that can't be read beside the new one, for whoever can mend it.</summary>
    public void SetAside(string name) => File.Move(PathOf(name), PathOf(name + ".unreadable"), overwrite: true);

    public void Delete(string name) => File.Delete(PathOf(name));

    public void Dispose()
    {
        for (var tries = 20; isTemporary && Directory.Exists(Path); tries--)
        {
            try
            {
                Directory.Delete(Path, recursive: true);
            }
            catch (Exception exception) when (tries > 0 && exception is IOException or UnauthorizedAccessException)
            {
                // Somebody still writes there.
                Thread.Sleep(10);
            }
        }
    }

    private void Write(string name, ReadOnlySpan<byte> bytes, FileStreamOptions options)
    {
        var path = PathOf(name);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        var unfinished = path + Unfinished;
        (options.Mode, options.Access) = (FileMode.Create, FileAccess.Write);
        try
        {
            using (var file = new FileStream(unfinished, options))
            {
                file.Write(bytes);

                // On the disk before it takes the place of the old file, or a power cut could leave neither.
                file.Flush(flushToDisk: true);
            }

            Replace(path, unfinished);
        }
        catch
        {
            // On a full disk half a file would take the room of smaller ones.
            File.Delete(unfinished);
            throw;
        }
    }

    /// <summary>On Windows that fails while a virus scanner reads the old file or the new one, which takes a moment.</summary>
    private static void Replace(string path, string finished)
    {
        for (var tries = OperatingSystem.IsWindows() ? 20 : 0; ; tries--)
        {
            try
            {
                File.Move(finished, path, overwrite: true);
                return;
            }
            catch (Exception exception) when (tries > 0 && exception is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(10);
            }
        }
    }
}
