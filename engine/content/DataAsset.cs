using Zell.Engine.Scenes;

namespace Zell.Engine.Content;

/// <summary>
/// A typed record that an author writes: public fields and properties, set from a content file. Whoever loads an asset gets the
/// same object as everybody else and does not change it; who needs his own takes a <see cref="Copy{T}"/>.
/// </summary>
public abstract class DataAsset
{
    /// <summary>The asset's lasting identity, as its file has it.</summary>
    public string Guid { get; private set; } = "";

    /// <summary>What messages call the asset: the last part of its key.</summary>
    public string Name { get; set; } = "";

    /// <summary>A copy with its own parts; other assets that it refers to stay shared.</summary>
    public T Copy<T>()
        where T : DataAsset
    {
        var copy = (DataAsset)MemberwiseClone();
        new ObjectCopier().CopyMembers(this, copy);
        return (T)copy;
    }

    internal void FinishLoading(string guid, string name)
    {
        (Guid, Name) = (guid, name);
        OnLoaded();
    }

    /// <summary>Called once when everything that the file says is set.</summary>
    protected virtual void OnLoaded()
    {
    }
}
