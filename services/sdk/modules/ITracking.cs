namespace Zell.Vantor;

/// <summary>Tells the backend what happens in the game.</summary>
public interface ITracking : IVantorModule
{
    /// <param name="data">One event, as a line of JSON.</param>
    void TrackEvent(string data);
}
