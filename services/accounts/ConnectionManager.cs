using Zell.Engine.Scenes;

namespace Zell.Clankers.Accounts;

/// <summary>What keeps the player from going on; of several the first is shown.</summary>
public enum MetaErrorType
{
    MARKETING_TEST_KILL_SWITCH = 0,
    MAINTENANCE = 1,
    GENERIC_CONNECTION_ERROR = 2,
    NONE = 3,
}

/// <summary>Tells the player that nothing goes on for now.</summary>
public interface IMetaErrorPopupView
{
    void ShowMessage(MetaErrorType errorType);

    void Hide();

    bool IsVisible();

    MetaErrorType GetCurrentErrorType();
}

/// <summary>Holds the game back while the backend can't be reached.</summary>
public sealed class ConnectionManager : Behaviour
{
    /// <summary>None on a server.</summary>
    public IMetaErrorPopupView? view;

    public bool IsErrorWindowVisible() => view?.IsVisible() ?? false;
}
