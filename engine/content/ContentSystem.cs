using System.Numerics;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;
using Zell.Engine.Storage;
using Zell.Engine.Web;

namespace Zell.Engine.Content;

/// <summary>
/// Loads the game's content by key. Loads end at the start of a later frame, in the order in which they were asked for; whoever
/// can't wait calls <see cref="LoadOperation{T}.Now"/>. A load that fails leaves nothing behind.
/// </summary>
public sealed class ContentSystem
{
    /// <summary>What is added to the name of an object made by key, to tell it from its template.</summary>
    public const string CopySuffix = " (copy)";

    private readonly ContentReaders readers = new();
    private readonly List<IContentLocator> locators = [];
    private readonly List<(LoadOperation Operation, ContentRequest? Request)> open = [];
    private readonly Dictionary<SceneObject, LoadOperation> instances = [];
    private readonly AssetStore store;
    private readonly Func<DataFolder> data;
    private readonly SceneManager scenes;
    private readonly WebClient web;

    internal ContentSystem(FrameLoop loop, SceneManager scenes, WebClient web, Func<DataFolder> data)
    {
        (this.scenes, this.web, this.data) = (scenes, web, data);
        store = new AssetStore(readers, locators);
        Register(file => file.ReadText());
        Register(SceneTemplateReader.Read);
        readers.Register(typeof(Scene), file => SceneTemplateReader.ReadScene(file));
        loop.Append(FramePhase.Initialisation, typeof(ContentSystem), Update);

        // An instance may go with what it hangs below.
        scenes.TookApart += instance => ReleaseInstance(instance);
    }

    /// <summary>Asked in order. Without any, the first load adds the catalog in the folder "content" beside the program.</summary>
    public IReadOnlyList<IContentLocator> Locators => locators;

    /// <summary>Values for the names in braces or brackets in the paths of catalogs, such as "{BranchName}" or "[BuildTarget]".</summary>
    public Dictionary<string, string> Properties { get; } = [];

    /// <summary>For how long a web server may keep silent before a load from it fails.</summary>
    public TimeSpan ServerPatience { get; set; } = TimeSpan.FromSeconds(10);

    public void Add(IContentLocator locator) => locators.Add(locator);

    /// <summary>Says how content of a type is read. The catalog calls it by the short name of the class.</summary>
    public void Register<T>(Func<ContentFile, T> read)
        where T : class => readers.Register(typeof(T), read);

    /// <summary>
    /// Says what is shown where content names a T that is missing or broken; the log names file and line. Without a stand-in, what
    /// needs the T can't be loaded either.
    /// </summary>
    public void RegisterStandIn<T>(T asset)
        where T : DataAsset => readers.RegisterStandIn(typeof(T), asset);

    public LoadOperation<T> Load<T>(ContentAddress address)
        where T : class
    {
        ContentLocation? held = null;
        return Start<T>(
            () => store.Acquire(held = Locate(address, typeof(T))),
            _ => store.Release(held!),
            TryLocate(address, typeof(T)));
    }

    /// <summary>Loads everything of that type that carries the label.</summary>
    public LoadOperation<IReadOnlyList<T>> LoadAll<T>(string label)
        where T : class
    {
        var held = new List<ContentLocation>();
        return Start<IReadOnlyList<T>>(LoadEach, _ => held.ForEach(store.Release), LocateAll(label, typeof(T)));

        List<T> LoadEach()
        {
            var assets = new List<T>();
            try
            {
                foreach (var location in LocateAll(label, typeof(T)))
                {
                    assets.Add((T)store.Acquire(location));
                    held.Add(location);
                }
            }
            catch
            {
                held.ForEach(store.Release);
                throw;
            }

            return assets;
        }
    }

    /// <summary>Loads a scene beside the others. Releasing the operation unloads it.</summary>
    public LoadOperation<Scene> LoadScene(ContentAddress address)
    {
        ContentLocation? held = null;
        return Start<Scene>(Open, scene => Close((Scene)scene), TryLocate(address, typeof(Scene)));

        Scene Open()
        {
            held = Locate(address, typeof(Scene));
            var template = (SceneTemplate)store.Acquire(held);
            return template.Open(scenes);
        }

        void Close(Scene scene)
        {
            scenes.Unload(scene);
            store.Release(held!);
        }
    }

    /// <summary>Makes a copy of a scene-object template. Releasing the operation destroys it.</summary>
    public LoadOperation<SceneObject> Instantiate(ContentAddress address, SceneObject? parent = null, bool keepWorldPose = false) =>
        Instantiate(address, template => SceneObject.Instantiate(template, parent, keepWorldPose));

    /// <inheritdoc cref="Instantiate(ContentAddress, SceneObject?, bool)"/>
    public LoadOperation<SceneObject> Instantiate(
        ContentAddress address, Vector3 position, Quaternion rotation, SceneObject? parent = null) =>
        Instantiate(address, template => SceneObject.Instantiate(template, position, rotation, parent));

    /// <summary>Destroys an object that was made by key, and gives back its template; false if it was not.</summary>
    public bool ReleaseInstance(SceneObject instance)
    {
        if (!instances.Remove(instance, out var operation))
        {
            return false;
        }

        operation.Release();
        return true;
    }

    /// <summary>Whether something of the content has to come from a web server first, as it is new there or isn't here yet.</summary>
    public bool NeedsDownload(ContentAddress address, Type type) =>
        TryLocate(address, type).SelectMany(location => location.Catalog.Fetch(location.Entry)).Any(file => !file.IsCompletedSuccessfully);

    /// <summary>Brings everything here that carries the label, with all that it needs, without loading it.</summary>
    public LoadOperation<string> Download(string label) => Start<string>(() => label, _ => { }, LocateAll(label, typeof(object)));

    /// <summary>Everything of that type with the key, GUID or label.</summary>
    public IReadOnlyList<ContentLocation> LocateAll(string key, Type type)
    {
        AddOwnCatalog();
        return [.. locators.SelectMany(locator => locator.Locate(key, type))];
    }

    /// <summary>Adds the catalog of a folder now.</summary>
    /// <exception cref="ContentException">The catalog is missing or broken.</exception>
    public ContentCatalog AddCatalog(string folder) => LoadCatalog(Path.Combine(folder, ContentCatalog.FileName)).Now();

    /// <summary>Adds a catalog, given by the path or web address of its file. One that failed may be asked for again.</summary>
    public LoadOperation<ContentCatalog> LoadCatalog(string path)
    {
        path = EvaluatePath(path);
        var file = path[(path.LastIndexOfAny(['/', '\\']) + 1)..];
        var home = path[..^file.Length];
        var isOnWeb = path.StartsWith("http://", StringComparison.Ordinal) || path.StartsWith("https://", StringComparison.Ordinal);
        IContentFolder folder = isOnWeb
            ? new WebFolder(web, new Uri(home), data().PathOf("content"), ServerPatience)
            : new LocalFolder(Path.GetFullPath(home, AppContext.BaseDirectory));
        return Start<ContentCatalog>(Open, catalog => locators.Remove((ContentCatalog)catalog), [folder.Fetch(file)]);

        ContentCatalog Open()
        {
            var catalog = new ContentCatalog(path, folder, readers, ContentCatalog.Read(JsonValue.ReadFile(folder.PathOf(file), path)));
            Add(catalog);
            return catalog;
        }
    }

    /// <summary>Puts the values of <see cref="Properties"/> into a path; a name without a value stays as it is.</summary>
    public string EvaluatePath(string path)
    {
        foreach (var (name, value) in Properties)
        {
            path = path.Replace($"{{{name}}}", value, StringComparison.Ordinal).Replace($"[{name}]", value, StringComparison.Ordinal);
        }

        return path;
    }

    internal void TellLater(LoadOperation operation) => open.Add((operation, null));

    private LoadOperation<SceneObject> Instantiate(ContentAddress address, Func<SceneObject, SceneObject> copy)
    {
        ContentLocation? held = null;
        LoadOperation<SceneObject>? operation = null;
        operation = Start<SceneObject>(Make, instance => Unmake((SceneObject)instance), TryLocate(address, typeof(SceneObject)));
        return operation;

        SceneObject Make()
        {
            held = Locate(address, typeof(SceneObject));
            var instance = copy((SceneObject)store.Acquire(held));
            instance.Name += CopySuffix;
            instances.Add(instance, operation!);
            return instance;
        }

        void Unmake(SceneObject instance)
        {
            instances.Remove(instance);
            instance.Destroy();
            store.Release(held!);
        }
    }

    private LoadOperation<T> Start<T>(Func<object> work, Action<object> undo, IEnumerable<ContentLocation> needed) =>
        Start<T>(work, undo, needed.SelectMany(location => location.Catalog.Fetch(location.Entry)));

    private LoadOperation<T> Start<T>(Func<object> work, Action<object> undo, IEnumerable<Task> files)
    {
        var downloads = files.Where(file => !file.IsCompletedSuccessfully).ToList();
        var request = new ContentRequest(work, undo, downloads.Count == 0 ? null : new Download(downloads));
        var operation = new LoadOperation<T>(request);
        open.Add((operation, request));
        return operation;
    }

    private ContentLocation Locate(ContentAddress address, Type type) => address.Location ?? store.Locate(address.Key, type);

    private IReadOnlyList<ContentLocation> TryLocate(ContentAddress address, Type type) =>
        address.Location is { } location ? [location] : [.. LocateAll(address.Key, type).Take(1)];

    private void AddOwnCatalog()
    {
        if (locators.Count == 0)
        {
            AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        }
    }

    private void Update()
    {
        // Loads that handlers ask for wait for the next frame.
        var count = open.Count;
        for (var i = 0; i < count; i++)
        {
            var (operation, request) = open[i];
            if (request is { IsReady: false })
            {
                open.Add((operation, request));
                continue;
            }

            request?.Run();
            if (request is { Error: { } error } && operation.IsValid)
            {
                EngineLog.Error(error.Message, error is ContentException ? null : error);
            }

            try
            {
                operation.Finish();
            }
            catch (Exception exception)
            {
                EngineLog.Uncaught("Somebody who waited for content failed.", exception);
            }
        }

        open.RemoveRange(0, count);
    }
}
