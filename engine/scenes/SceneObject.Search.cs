namespace Zell.Engine.Scenes;

/// <summary>How to find behaviours: by class, by base class or by interface, in the order in which they are called.</summary>
public sealed partial class SceneObject
{
    /// <summary>The first behaviour of that kind on this object, or its transform; null if it has none.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var behaviour in behaviours)
        {
            if (behaviour is T { } found && behaviour.IsAlive)
            {
                return found;
            }
        }

        return Transform as T;
    }

    /// <summary>The behaviour of that kind that the object can't do without.</summary>
    public T GetRequired<T>()
        where T : class => Get<T>() ?? throw new InvalidOperationException($"'{Path}' has no {typeof(T).Name}.");

    public List<T> GetAll<T>()
        where T : class
    {
        var found = new List<T>();
        Collect(found);
        return found;
    }

    /// <summary>The first on this object or below it, branch by branch. What is switched off is passed over unless asked for.</summary>
    public T? GetInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (!IsAlive || !(includeInactive || isActive))
        {
            return null;
        }

        var found = Get<T>();
        for (var i = 0; found is null && i < Transform.ChildCount; i++)
        {
            found = Transform.GetChild(i).Owner.GetInChildren<T>(includeInactive);
        }

        return found;
    }

    public List<T> GetAllInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>The same into a list of the caller, which keeps what it holds.</summary>
    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        if (!IsAlive || !(includeInactive || isActive))
        {
            return;
        }

        Collect(found);
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            Transform.GetChild(i).Owner.GetAllInChildren(found, includeInactive);
        }
    }

    /// <summary>The nearest on this object or above it.</summary>
    public T? GetInParents<T>()
        where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
        {
            if (at.Get<T>() is { } found)
            {
                return found;
            }
        }

        return null;
    }

    private void Collect<T>(List<T> found)
        where T : class
    {
        foreach (var behaviour in behaviours)
        {
            if (behaviour is T wanted && behaviour.IsAlive)
            {
                found.Add(wanted);
            }
        }

        if (Transform is T transform)
        {
            found.Add(transform);
        }
    }
}
