namespace Zell.Clankers.Simulation;

/// <summary>A session state that knows who has which vehicles.</summary>
public interface IVehicleOwnership
{
    /// <summary>The type that a player gets who wishes for one.</summary>
    int GetVehicle(long uniquePlayerId, int desired);
}
