namespace Zell.Engine.Content;

/// <summary>Knows where content is. The content system asks its locators in order and takes the first answer.</summary>
public interface IContentLocator
{
    /// <summary>Everything of that type whose key, GUID or label is the given one; nothing if the locator doesn't know it.</summary>
    IReadOnlyList<ContentLocation> Locate(string key, Type type);
}
