using System.Collections;

namespace Zell.Engine.Scenes;

/// <summary>
/// A named thing with a place, made of behaviours. It lives in a scene, or outside all scenes as a template: then no hook of
/// its behaviours runs, and copies of it can be made.
/// </summary>
/// <remarks>
/// A destroyed object counts as absent at once: <see cref="IsAlive"/> is false, searches pass over it and it gets no further
/// frame. What it holds is taken apart at the end of the frame.
/// </remarks>
public sealed partial class SceneObject
{
    private readonly List<Behaviour> behaviours = [];
    private bool isActive = true;
    private bool isEnded;

    /// <summary>Makes an object below another, or a root of the active scene.</summary>
    public SceneObject(string name, SceneObject? parent = null)
        : this(name, new Transform(), parent, parent is null ? Runtime.Current.Scenes.ActiveScene : parent.Scene)
    {
    }

    internal SceneObject(string name, Transform transform, SceneObject? parent, Scene? scene)
    {
        Name = name;
        Transform = transform;
        transform.Owner = this;
        Id = Runtime.Current.Scenes.NextId();
        TemplateId = Id;
        Scene = scene;
        if (parent is null)
        {
            scene?.AddRoot(this);
        }
        else
        {
            transform.Attach(parent.Transform);
        }

        IsActiveInScene = scene is { IsLoaded: true } && (parent is null || parent.IsActiveInScene);
    }

    public string Name { get; set; }

    /// <summary>Says what the object is for, so that others find it: <see cref="SceneManager.FindAllByTag"/>.</summary>
    public string Tag { get; set; } = "";

    /// <summary>The number of the layer that cameras and lights choose by.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    public SceneObject? Parent => Transform.Parent?.Owner;

    /// <summary>None for templates, and for what was destroyed.</summary>
    public Scene? Scene { get; private set; }

    /// <summary>Differs from that of every other object of this engine.</summary>
    public int Id { get; }

    /// <summary>The <see cref="Id"/> of the template that this is a copy of; its own for an original.</summary>
    public int TemplateId { get; internal set; }

    public bool IsAlive { get; private set; } = true;

    /// <summary>Whether the object itself is switched on. It takes part in frames only if everything above it is as well.</summary>
    public bool IsActive
    {
        get => isActive;
        set => SetActive(value);
    }

    /// <summary>Whether the object and everything above it is switched on, in a loaded scene.</summary>
    public bool IsActiveInScene { get; private set; }

    /// <summary>The behaviours in the order in which they were added.</summary>
    public IReadOnlyList<Behaviour> Behaviours => behaviours;

    /// <summary>Makes an object outside all scenes, to be copied by <see cref="Instantiate(SceneObject, SceneObject?, bool)"/>.</summary>
    public static SceneObject CreateTemplate(string name) => new(name, new Transform(), null, null);

    public T Add<T>()
        where T : Behaviour, new() => (T)Add(new T());

    public Behaviour Add(Type type) => Add((Behaviour)Activator.CreateInstance(type)!);

    public void SetActive(bool active)
    {
        if (isActive == active)
        {
            return;
        }

        isActive = active;
        UpdateActivity();
    }

    /// <summary>Ends the object and everything below it. What is hung elsewhere before the frame ends lives on.</summary>
    public void Destroy()
    {
        if (isEnded)
        {
            return;
        }

        isEnded = true;
        UpdateLife();
        if (Scene is null)
        {
            Transform.Attach(null);
        }
        else
        {
            Runtime.Current.Scenes.TakeApartLater(this);
        }
    }

    /// <summary>Moves a root object into another scene.</summary>
    public void MoveTo(Scene scene)
    {
        if (Parent is not null)
        {
            throw new InvalidOperationException($"'{Name}' hangs below '{Parent.Name}'; only the roots of a scene can move to another.");
        }

        ChangeScene(scene);
    }

    /// <summary>The names from the root down to this object, for messages.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    public override string ToString() => Path;

    internal Routine StartRoutine(IEnumerator steps, Behaviour owner)
    {
        if (!IsActiveInScene || !IsAlive)
        {
            throw new InvalidOperationException($"'{Path}' is not active, so {owner.GetType().Name} can start no routine on it.");
        }

        return Runtime.Current.Routines.Start(steps, this);
    }

    internal Behaviour Add(Behaviour behaviour)
    {
        Attach(behaviour);
        if (IsActiveInScene)
        {
            behaviour.WakeUp();
            behaviour.FollowActivity();
        }

        return behaviour;
    }

    /// <summary>Adds without calling any hook: the whole object is built first.</summary>
    internal void Attach(Behaviour behaviour)
    {
        behaviour.Attach(this);
        behaviours.Add(behaviour);
    }

    internal void Remove(Behaviour behaviour) => behaviours.Remove(behaviour);

    internal void ChangeParent(Transform? parent)
    {
        var scene = parent is null ? Scene : parent.Owner.Scene;
        if (Parent is null)
        {
            Scene?.RemoveRoot(this);
        }

        Transform.Attach(parent);
        if (parent is null)
        {
            scene?.AddRoot(this);
        }

        UpdateLife();
        SetScene(scene);
        UpdateActivity();
    }

    internal void ChangeScene(Scene? scene)
    {
        Scene?.RemoveRoot(this);
        scene?.AddRoot(this);
        SetScene(scene);
        UpdateActivity();
    }

    /// <summary>Brings everything from here down in line with what is switched on, and calls the hooks that follow from it.</summary>
    internal void UpdateActivity()
    {
        var active = isActive && IsAlive && Scene is { IsLoaded: true } && (Parent is null || Parent.IsActiveInScene);
        if (active == IsActiveInScene)
        {
            return;
        }

        // Hooks may change what is being walked, so the behaviours concerned are listed first.
        var scenes = Runtime.Current.Scenes;
        var changed = scenes.BorrowList();
        SetActiveInScene(active, changed);
        if (active)
        {
            foreach (var behaviour in changed)
            {
                behaviour.WakeUp();
            }
        }

        foreach (var behaviour in changed)
        {
            behaviour.FollowActivity();
        }

        scenes.GiveBack(changed);
    }

    internal void TakeApart()
    {
        // Each leaves the list, and its last hook may take others with it.
        while (Transform.ChildCount > 0)
        {
            Transform.GetChild(Transform.ChildCount - 1).Owner.TakeApart();
        }

        for (var i = behaviours.Count - 1; i >= 0; i--)
        {
            behaviours[i].TakeApart();
        }

        if (Parent is null)
        {
            Scene?.RemoveRoot(this);
        }

        (isEnded, IsAlive) = (true, false);
        Transform.Attach(null);
        Scene = null;
        Runtime.Current.Scenes.TellEnd(this);
    }

    private void SetScene(Scene? scene)
    {
        Scene = scene;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            Transform.GetChild(i).Owner.SetScene(scene);
        }
    }

    private void SetActiveInScene(bool active, List<Behaviour> changed)
    {
        IsActiveInScene = active;
        changed.AddRange(behaviours);
        if (!active)
        {
            Runtime.Current.Routines.StopAllOf(this);
        }

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).Owner;
            if (child.IsActiveInScene != active && (child.isActive || !active))
            {
                child.SetActiveInScene(active, changed);
            }
        }
    }

    private void UpdateLife()
    {
        var isAlive = !isEnded && (Parent is null || Parent.IsAlive);
        if (isAlive == IsAlive)
        {
            return;
        }

        IsAlive = isAlive;
        if (!isAlive)
        {
            Runtime.Current.Routines.StopAllOf(this);
        }

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            Transform.GetChild(i).Owner.UpdateLife();
        }
    }
}
