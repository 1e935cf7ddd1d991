namespace Zell.Engine.Diagnostics;

/// <summary>Takes short notes of what the program does. They stand in its crash reports, so they name no player and no secret.</summary>
public interface IBreadcrumbs
{
    void Log(string message);
}
