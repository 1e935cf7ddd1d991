using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Pictures of things of the game, for cards and keys. Each is taken once; until it is ready, it is clear.</summary>
public static class ModelPictures
{
    private const int Width = 320;
    private const int Height = 256;

    /// <summary>By the names of the things, as their templates come and go with the screens.</summary>
    private static readonly System.Runtime.CompilerServices.ConditionalWeakTable<Runtime, Dictionary<string, CanvasImage>> Taken = [];

    /// <param name="template">What to take the picture of.</param>
    /// <param name="pilot">Sits in it, if it is a vehicle.</param>
    public static CanvasImage Of(SceneObject template, SceneObject? pilot = null)
    {
        var runtime = Runtime.Current;
        var taken = Taken.GetOrCreateValue(runtime);
        if (taken.TryGetValue(template.Name, out var known))
        {
            return known;
        }

        var picture = new CanvasImage(Width, Height, new byte[Width * Height * 4]);
        taken.Add(template.Name, picture);
        var parts = FindParts(template, pilot);
        Task.Run(() =>
        {
            try
            {
                var pixels = new ModelPainter(Width, Height).Paint(parts);
                runtime.Post(() => pixels.CopyTo(picture.Change()));
            }
            catch (Exception exception)
            {
                EngineLog.Error($"No picture could be taken of '{template.Name}'.", exception);
            }
        });
        return picture;
    }

    /// <summary>Things put themselves together when they come into a scene, so one does for a moment.</summary>
    private static List<PicturePart> FindParts(SceneObject template, SceneObject? pilot)
    {
        var model = SceneObject.Instantiate(template);
        if (pilot is not null)
        {
            model.Get<VehicleMountBase>()?.OnNewPilotPrefabRequested(pilot);
        }

        var parts = model.GetAllInChildren<MeshRenderer>()
            .Where(part => part.Mesh is not null)
            .Select(part => new PicturePart(part.Mesh!, part.Transform.LocalToWorld, part.Colours))
            .ToList();

        // Nobody may see it: it stays until the frame ends.
        model.SetActive(false);
        model.Destroy();
        return parts;
    }
}
