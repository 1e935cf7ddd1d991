namespace Zell.Clankers.Collections;

/// <summary>Something whose names can be listed for a choice.</summary>
public interface IContentListProvider
{
    IReadOnlyList<string> GetContentNamesList();
}
