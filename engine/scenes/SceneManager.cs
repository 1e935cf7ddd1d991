using Zell.Engine.Loop;

namespace Zell.Engine.Scenes;

/// <summary>Holds the loaded scenes and gives their behaviours the frame: starts, fixed updates, updates, later the late updates.</summary>
public sealed class SceneManager
{
    /// <summary>After a long hitch the time owed is dropped, so that catching up can't take longer still.</summary>
    private const int MaximumFixedSteps = 10;

    private const int LastRounds = 3;

    private readonly FrameTime time;
    private readonly List<Scene> scenes = [];
    private readonly List<Behaviour> toStart = [];
    private readonly Queue<SceneObject> endedObjects = [];
    private readonly Queue<Behaviour> endedBehaviours = [];
    private readonly Queue<Action?> endedScenes = [];
    private readonly Stack<List<Behaviour>> spareLists = [];
    private readonly BehaviourList fixedUpdates = new(0, "OnFixedUpdate", Behaviour.FixedUpdate);
    private readonly BehaviourList updates = new(1, "OnUpdate", Behaviour.Update);
    private readonly BehaviourList lateUpdates = new(2, "OnLateUpdate", Behaviour.LateUpdate);
    private float owedTime;
    private int lastId;

    internal SceneManager(FrameLoop loop, FrameTime time)
    {
        this.time = time;
        Lasting = Create("Lasting");
        ActiveScene = Create("Main");
        loop.Append(FramePhase.Update, typeof(SceneManager), Update);
        loop.Append(FramePhase.PreLateUpdate, typeof(SceneManager), LateUpdate);
        loop.Append(FramePhase.Render, typeof(SceneManager), TakeApartWhatEnded);
    }

    /// <summary>Told of each object that was taken apart.</summary>
    internal event Action<SceneObject>? TookApart;

    /// <summary>Where new objects go.</summary>
    public Scene ActiveScene
    {
        get;
        set => field = value.IsLoaded ? value : throw new ArgumentException($"The scene '{value.Name}' is not loaded.", nameof(value));
    }

    /// <summary>The scene of what outlives all others; it can't be unloaded.</summary>
    public Scene Lasting { get; }

    public IReadOnlyList<Scene> Loaded => scenes;

    /// <summary>How many fixed updates there have been.</summary>
    public int FixedStepCount { get; private set; }

    public Scene Create(string name)
    {
        var scene = new Scene(name);
        scenes.Add(scene);
        return scene;
    }

    /// <summary>The loaded scene of exactly that name.</summary>
    public Scene? Find(string name) => scenes.Find(scene => scene.Name == name);

    /// <summary>Switches the scene's objects off now and destroys them at the end of the frame; then tells the caller.</summary>
    public void Unload(Scene scene, Action? done = null)
    {
        if (scene == Lasting)
        {
            throw new ArgumentException("What lasts can't be unloaded.", nameof(scene));
        }

        if (!scene.IsLoaded)
        {
            return;
        }

        scene.IsLoaded = false;
        scenes.Remove(scene);
        if (scene == ActiveScene)
        {
            ActiveScene = scenes.Find(other => other != Lasting) ?? Create("Main");
        }

        for (var i = scene.Roots.Count - 1; i >= 0; i--)
        {
            scene.Roots[i].Destroy();
        }

        endedScenes.Enqueue(done);
    }

    /// <summary>The first of a kind in all loaded scenes; what is switched off doesn't count.</summary>
    public T? FindFirst<T>()
        where T : class
    {
        foreach (var scene in scenes)
        {
            for (var i = 0; i < scene.Roots.Count; i++)
            {
                if (scene.Roots[i].GetInChildren<T>() is { } found)
                {
                    return found;
                }
            }
        }

        return null;
    }

    public List<SceneObject> FindAllByTag(string tag)
    {
        var found = new List<SceneObject>();
        foreach (var scene in scenes)
        {
            foreach (var root in scene.Roots)
            {
                CollectByTag(root, tag, found);
            }
        }

        return found;
    }

    /// <summary>Tells all behaviours that the window got or lost the player's attention.</summary>
    public void ChangeFocus(bool hasFocus) => Tell(behaviour => behaviour.TellFocus(hasFocus));

    /// <summary>Tells all behaviours that the system stopped the program, or lets it go on.</summary>
    public void ChangePause(bool isPaused) => Tell(behaviour => behaviour.TellPause(isPaused));

    internal int NextId() => ++lastId;

    internal void Join(Behaviour behaviour)
    {
        var hooks = behaviour.Hooks;
        if (!behaviour.HasStarted)
        {
            toStart.Add(behaviour);
        }

        if (hooks.FixedUpdate)
        {
            fixedUpdates.Join(behaviour);
        }

        if (hooks.Update)
        {
            updates.Join(behaviour);
        }

        if (hooks.LateUpdate)
        {
            lateUpdates.Join(behaviour);
        }
    }

    internal void TakeApartLater(SceneObject sceneObject) => endedObjects.Enqueue(sceneObject);

    internal void TakeApartLater(Behaviour behaviour) => endedBehaviours.Enqueue(behaviour);

    internal void TellEnd(SceneObject sceneObject) => TookApart?.Invoke(sceneObject);

    internal List<Behaviour> BorrowList() => spareLists.TryPop(out var list) ? list : [];

    internal void GiveBack(List<Behaviour> list)
    {
        list.Clear();
        spareLists.Push(list);
    }

    /// <summary>The program ends: everybody hears of it, then everything is destroyed, the youngest scene first.</summary>
    internal void Quit()
    {
        Tell(static behaviour => behaviour.Call(Behaviour.Quit, "OnQuit"));

        // Last hooks make things now and then, which end as well; who makes something at every end is left alone.
        for (var round = 0; round < LastRounds; round++)
        {
            DestroyAll();
        }
    }

    private void DestroyAll()
    {
        for (var i = scenes.Count - 1; i >= 0; i--)
        {
            for (var root = scenes[i].Roots.Count - 1; root >= 0; root--)
            {
                scenes[i].Roots[root].Destroy();
            }

            TakeApartWhatEnded();
        }
    }

    private void Update()
    {
        StartNewcomers();
        owedTime += time.DeltaTime;
        for (var step = 0; owedTime >= time.FixedDeltaTime; step++)
        {
            if (step == MaximumFixedSteps)
            {
                owedTime = 0;
                break;
            }

            owedTime -= time.FixedDeltaTime;
            FixedStepCount++;
            fixedUpdates.Run();
            StartNewcomers();
        }

        updates.Run();
    }

    private void LateUpdate()
    {
        StartNewcomers();
        lateUpdates.Run();
    }

    /// <summary>Calls the start hooks that are due; who is made by one starts as well.</summary>
    internal void StartNewcomers()
    {
        for (var i = 0; i < toStart.Count; i++)
        {
            if (toStart[i] is { IsRunning: true, IsAlive: true, HasStarted: false } behaviour)
            {
                behaviour.Start();
            }
        }

        toStart.Clear();
    }

    private void TakeApartWhatEnded()
    {
        // A last hook may destroy more, of either kind.
        while (endedObjects.Count + endedBehaviours.Count > 0)
        {
            if (endedObjects.TryDequeue(out var sceneObject))
            {
                sceneObject.TakeApart();
            }
            else
            {
                var behaviour = endedBehaviours.Dequeue();
                behaviour.TakeApart();
                behaviour.Owner.Remove(behaviour);
            }
        }

        while (endedScenes.TryDequeue(out var done))
        {
            done?.Invoke();
        }
    }

    private void Tell(Action<Behaviour> news)
    {
        var all = new List<Behaviour>();
        foreach (var scene in scenes)
        {
            foreach (var root in scene.Roots)
            {
                root.GetAllInChildren(all);
            }
        }

        foreach (var behaviour in all)
        {
            if (behaviour.IsRunning)
            {
                news(behaviour);
            }
        }
    }

    private static void CollectByTag(SceneObject at, string tag, List<SceneObject> found)
    {
        if (!at.IsAlive || !at.IsActive)
        {
            return;
        }

        if (at.Tag == tag)
        {
            found.Add(at);
        }

        for (var i = 0; i < at.Transform.ChildCount; i++)
        {
            CollectByTag(at.Transform.GetChild(i).Owner, tag, found);
        }
    }
}
