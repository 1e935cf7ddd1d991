namespace Zell.Engine.Content;

/// <summary>Where the files of a catalog are.</summary>
internal interface IContentFolder
{
    /// <summary>The path under which a file can be opened once it was fetched.</summary>
    string PathOf(string file);

    /// <summary>Makes sure that the file is on this machine.</summary>
    Task Fetch(string file);
}

/// <summary>A folder of this machine: nothing needs fetching.</summary>
internal sealed class LocalFolder(string path) : IContentFolder
{
    public string PathOf(string file) => Path.Combine(path, file);

    public Task Fetch(string file) => Task.CompletedTask;
}
