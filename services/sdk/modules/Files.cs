/*
 * Wraps the native modules for files, folders, archives and stored data, which build on one
 * another. FileIo needs only a logger, FileSystem adds the activity provider, Persistence takes
 * both, and Libzip also needs Path. The constructors do the work, by handing their dependencies to
 * Create.
 */
namespace Zell.Vantor.Modules;

// The program calls none of these modules. It makes them because others are made from them.

public sealed class FileIo : VantorModule
{
    public FileIo(Logger? logger)
        : base("FileIo") => Create(logger);
}

public sealed class FileSystem : VantorModule
{
    public FileSystem(Logger? logger, Assert? assert, AndroidActivityProvider? activityProvider)
        : base("FileSystem", "_android") => Create(logger, assert, activityProvider);
}

public sealed class Persistence : VantorModule
{
    public Persistence(Logger? logger, Assert? assert, FileIo? fileIo, FileSystem? fileSystem)
        : base("Persistence") => Create(logger, assert, fileIo, fileSystem);
}

/// <summary>The folders in which the SDK works.</summary>
public sealed class Path : VantorModule
{
    public Path(Logger? logger, Assert? assert, char separator, string cache, string synced, string nonSynced, string assets)
        : base("Path")
    {
        // Each folder gets its own native text, and all four are disposed only after Create has
        // returned.
        using var cacheText = new NativeText(cache);
        using var syncedText = new NativeText(synced);
        using var nonSyncedText = new NativeText(nonSynced);
        using var assetsText = new NativeText(assets);
        // The four folders have the same type, so a swapped pair would compile and send files to
        // the wrong place.
        Create(logger, assert, separator, cacheText, syncedText, nonSyncedText, assetsText);
    }
}

public sealed class Libzip : VantorModule
{
    public Libzip(Logger? logger, FileSystem? fileSystem, FileIo? fileIo, Path? path)
        : base("Libzip") => Create(logger, fileSystem, fileIo, path);
}

public sealed class Cloudstorage : VantorModule
{
    public Cloudstorage(Logger logger, AndroidActivityProvider activityProvider)
        : base("Cloudstorage", "_android")
    {
        // Both modules are mandatory here, so they are checked before Create reaches native code.
        Require(logger, activityProvider);
        Create(logger, activityProvider);
    }
}
