namespace Zell.Engine.Content;

/// <summary>Points to content by its GUID, so that it may get another key without breaking what refers to it.</summary>
/// <param name="assetGuid">The GUID text of the asset; empty points nowhere.</param>
/// <param name="subObject">The part of the asset that is meant, if it is only a part.</param>
public class ContentReference(string assetGuid, string subObject = "")
{
    public string AssetGuid => assetGuid;

    /// <summary>What the content system looks the reference up by.</summary>
    public string RuntimeKey => subObject.Length == 0 ? assetGuid : $"{assetGuid}[{subObject}]";

    public bool IsValid => assetGuid.Length > 0;

    public override string ToString() => RuntimeKey;

    /// <summary>Makes a reference of a class that takes the same arguments, or only the first of them.</summary>
    internal static object Create(Type type, string key)
    {
        object[] arguments = [key, ""];
        return Activator.CreateInstance(type, arguments[..type.GetConstructors()[0].GetParameters().Length])!;
    }
}

/// <summary>Points to content of one type.</summary>
/// <inheritdoc/>
public class ContentReference<T>(string assetGuid, string subObject = "") : ContentReference(assetGuid, subObject)
    where T : class;
