namespace Zell.Clankers.Backend.Storage;

/// <summary>Where the backend keeps what must last. Only its own user may look inside.</summary>
internal sealed class DataFolders
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    public DataFolders(IConfiguration configuration)
    {
        var local = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        Path = System.IO.Path.GetFullPath(configuration["Data"] is { Length: > 0 } chosen ? chosen : System.IO.Path.Combine(local, "ClankersBackend"));
        Make(Path);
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
