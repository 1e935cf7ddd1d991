using System.Collections;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The pictures of the game modes.</summary>
public sealed class GameModesUIAssetsConfiguration : DataAsset
{
    public List<GameModeUIAsset> gameModesUiAssetsList = [];

    public CanvasImage? GetGameModeSprite(GamemodeIdentifier gameMode)
    {
        if (gameModesUiAssetsList.Find(asset => asset.gameMode == gameMode) is { } found)
        {
            return found.image;
        }

        EngineLog.Error($"Game mode configuration not found. GameMode: {gameMode}");
        return null;
    }
}

public sealed class GameModeUIAsset
{
    public GamemodeIdentifier gameMode;
    public CanvasImage? image;
}

/// <summary>The pictures of the vehicles. They are taken of the vehicles themselves, so nobody has to draw them.</summary>
[Authored]
public sealed class VehicleUIAssetsConfiguration : DataAsset
{
    private const float SecondsBetweenPictures = 0.2f;

    public List<VehicleUIAsset> vehicleUiAssetsList = [];

    /// <summary>Sits in all of them.</summary>
    public SceneObject? pilot;

    /// <summary>Steps that take all pictures, one after the other, so that they are there when a screen shows them.</summary>
    public IEnumerator TakePictures()
    {
        foreach (var vehicle in vehicleUiAssetsList)
        {
            yield return new WaitSeconds(SecondsBetweenPictures);
            GetVehicleSprite(vehicle.vehicleId);
        }
    }

    public CanvasImage? GetVehicleSprite(VehicleId vehicleId)
    {
        if (vehicleUiAssetsList.Find(asset => asset.vehicleId == vehicleId) is { image: { } image })
        {
            return ModelPictures.Of(image, pilot);
        }

        EngineLog.Error($"vehicle configuration not found. VehicleId: {vehicleId}");
        return null;
    }
}

[Authored]
public sealed class VehicleUIAsset
{
    public VehicleId vehicleId;

    /// <summary>What the picture is taken of.</summary>
    public SceneObject? image;
}
