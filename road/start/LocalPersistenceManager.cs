using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Clankers.Road;

/// <summary>Keeps the player's choices in a file for each user.</summary>
public sealed class LocalPersistenceManager : ILocalPersistenceManager, IDisposable
{
    private const int FileVersion = 0;

    private readonly IdentityManager identityManager;
    private LocalPersistedData localPersistedData = new();
    private string fileName = "";
    private bool isUnsaved;
    private bool hasWarned;

    public LocalPersistenceManager(IdentityManager identityManager)
    {
        this.identityManager = identityManager;
        identityManager.OnLoginCompleted += Init;
        if (identityManager.IsPlayerLoggedIn())
        {
            Init();
        }
    }

    public bool IsReady() => fileName.Length > 0;

    /// <summary>Coins and toy boxes go to the same disk, and may have been lost since the last choice.</summary>
    public bool TakeWarning(bool mayTry)
    {
        if (mayTry)
        {
            Save(hasNews: isUnsaved);
        }

        var isNew = isUnsaved && !hasWarned;
        hasWarned |= isNew;
        return isNew;
    }

    public string GetPlayerName() => localPersistedData.playerName;

    public void SetPlayerName(string name)
    {
        localPersistedData.playerName = name;
        Save();
    }

    public GamemodeIdentifier GetGameModeSelected() => localPersistedData.gameModeSelected;

    public void SetGameMode(GamemodeIdentifier mode)
    {
        localPersistedData.gameModeSelected = mode;
        Save();
    }

    public List<VehicleId> GetVehiclesSelected() => [.. localPersistedData.vehiclesSelected.Select(id => (VehicleId)id)];

    public void SetVehicleSelected(VehicleId vehicleId, int position)
    {
        var places = localPersistedData.vehiclesSelected;
        ArgumentOutOfRangeException.ThrowIfNegative(position);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(position, places.Count);
        for (var place = 0; place < places.Count; place++)
        {
            places[place] = place == position ? (int)vehicleId : places[place] == (int)vehicleId ? 0 : places[place];
        }

        Save();
    }

    public void RemoveVehicleSelected(VehicleId vehicleId) => Replace(vehicleId, VehicleId.None);

    public void AddVehicleSelected(VehicleId vehicleId) => Replace(VehicleId.None, vehicleId);

    public bool IsVehicleSelected(VehicleId vehicleId) => localPersistedData.vehiclesSelected.Contains((int)vehicleId);

    public void ResetLocalData() => Runtime.Current.DataFolder.Delete(fileName);

    /// <summary>The last try for what could not be saved when it was chosen.</summary>
    public void Dispose()
    {
        identityManager.OnLoginCompleted -= Init;
        if (isUnsaved)
        {
            Save();
        }
    }

    private void Init()
    {
        if (identityManager.IsPlayerLoggedIn())
        {
            fileName = $"LocalPersistedData_{identityManager.GetCoreUserId()}_{FileVersion}.json";
            Load();
        }
    }

    /// <summary>Puts something into the first place that holds something else.</summary>
    private void Replace(VehicleId old, VehicleId vehicleId)
    {
        var place = localPersistedData.vehiclesSelected.IndexOf((int)old);
        if (place >= 0)
        {
            localPersistedData.vehiclesSelected[place] = (int)vehicleId;
        }

        Save();
    }

    private void Load()
    {
        var folder = Runtime.Current.DataFolder;
        if (folder.Has(fileName))
        {
            if (Read(folder) is { playerName: not null, vehiclesSelected: not null } stored)
            {
                localPersistedData = stored;
                return;
            }

            EngineLog.Warning("The choices of the player can't be read and start anew; the old file is kept.");
            folder.SetAside(fileName);
        }

        localPersistedData = new LocalPersistedData();
        Save();
    }

    /// <summary>Nothing if the file is broken, however it came to that.</summary>
    private LocalPersistedData? Read(DataFolder folder)
    {
        try
        {
            return JsonSerializer.Deserialize<LocalPersistedData>(folder.ReadText(fileName)!);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return null;
        }
    }

    /// <summary>What can't be saved, because the disk is full, is tried again with the next choice. The game goes on with it.</summary>
    /// <param name="hasNews">Else the file is written as it stands: another window may have chosen something meanwhile.</param>
    private void Save(bool hasNews = true)
    {
        if (!IsReady())
        {
            return;
        }

        try
        {
            var folder = Runtime.Current.DataFolder;
            var stored = hasNews ? null : folder.ReadText(fileName);
            folder.Write(fileName, stored ?? JsonSerializer.Serialize(localPersistedData));
            isUnsaved = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"The choices of the player can't be saved: {exception.Message}");
            isUnsaved = true;
        }
    }
}
