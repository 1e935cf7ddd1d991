namespace Zell.Engine.Content;

/// <summary>Files on their way to this machine.</summary>
internal sealed class Download(IReadOnlyList<Task> files)
{
    public bool IsDone => files.All(static file => file.IsCompleted);

    public float Progress => files.Count == 0 ? 1 : files.Count(static file => file.IsCompleted) / (float)files.Count;

    /// <summary>Waits for the last file; throws if one could not be had.</summary>
    public void Wait()
    {
        foreach (var file in files)
        {
            file.GetAwaiter().GetResult();
        }
    }
}
