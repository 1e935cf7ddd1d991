namespace Zell.Clankers.Backend.Storage;

/// <summary>Where the backend keeps what must last. Only its own user may look inside.</summary>
internal sealed class DataFolders : IDisposable
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    private readonly FileStream inUse;

    /// <exception cref="InvalidOperationException">Another backend works there.</exception>
    public DataFolders(IConfiguration configuration)
    {
        var local = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        Path = System.IO.Path.GetFullPath(configuration["Data"] is { Length: > 0 } chosen ? chosen : System.IO.Path.Combine(local, "ClankersBackend"));
        Make(Path);
        try
        {
            inUse = new FileStream(File("in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException exception)
        {
            throw new InvalidOperationException($"Another backend works with {Path}. Give this one a folder of its own: --Data FOLDER", exception);
        }
    }

    public string Path { get; }

    public string File(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>A folder inside, made if it isn't there.</summary>
    public string Folder(string name)
    {
        Make(File(name));
        return File(name);
    }

    /// <summary>Writes a file that only this user can read.</summary>
    public static void WriteSecret(string path, ReadOnlySpan<byte> bytes)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        using var file = new FileStream(path, options);
        file.Write(bytes);
        file.Flush(flushToDisk: true);
    }

    /// <summary>Lets another backend work there. Also the end of the program does.</summary>
    public void Dispose() => inUse.Dispose();

    private static void Make(string folder)
    {
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder);
        }
        else
        {
            Directory.CreateDirectory(folder, OwnerOnly);
        }
    }
}
