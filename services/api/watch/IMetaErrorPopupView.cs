namespace Zell.Clankers.Services;

/// <summary>Why nobody can play just now. Of two reasons the player is told the lower one.</summary>
public enum MetaErrorType
{
    MARKETING_TEST_KILL_SWITCH = 0,
    MAINTENANCE = 1,
    GENERIC_CONNECTION_ERROR = 2,
    NONE = 3,
}

/// <summary>Covers the screen and says why.</summary>
public interface IMetaErrorPopupView
{
    void ShowMessage(MetaErrorType errorType);

    void Hide();

    bool IsVisible();

    MetaErrorType GetCurrentErrorType();
}
