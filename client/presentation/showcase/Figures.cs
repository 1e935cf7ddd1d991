using System.Numerics;
using Zell.Engine.Scenes;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>What a vehicle wears in a showcase.</summary>
/// <param name="Side">TeamA or TeamB; without one it wears its own colours.</param>
/// <param name="Gadget">The model on top.</param>
/// <param name="Steer">Degrees that the front wheels are turned to the right.</param>
/// <param name="Flash">1 is white: a hit.</param>
/// <param name="Height">How far it is above the ground.</param>
public readonly record struct Outfit(string? Side = null, string? Gadget = null, float Steer = 0, float Flash = 0, float Height = 0);

/// <summary>Puts models together into things that stand in a scene.</summary>
public static class Figures
{
    private static readonly Vector3 TeamA = new(1, 0.203f, 0.022f);
    private static readonly Vector3 TeamB = new(0.011f, 0.399f, 0.743f);

    public static Vector3 ColourOf(string side) => side == "TeamB" ? TeamB : TeamA;

    public static SceneObject Thing(
        string model, Vector3 at, float turn = 0, float scale = 1, string? side = null, SceneObject? parent = null)
    {
        var thing = new SceneObject(model, parent);
        thing.Transform.LocalPosition = at;
        thing.Transform.LocalRotation = Turn(turn);
        thing.Transform.LocalScale = new Vector3(scale);
        Show(thing, "models/" + model, ModelData.Body, side is null ? null : ColourOf(side));
        if (Models.Load("models/" + model).Meshes.ContainsKey(ModelData.Markings))
        {
            Show(thing, "models/" + model, ModelData.Markings);
        }

        return thing;
    }

    /// <summary>A vehicle on the ground at a place, with wheels, pilot and what else it carries.</summary>
    public static SceneObject Vehicle(string name, Vector3 at, float turn, Outfit outfit = default)
    {
        var model = Models.Load("models/vehicles/" + name);
        var vehicle = new SceneObject(name);
        vehicle.Transform.Position = at - new Vector3(0, model.Ground, 0);
        vehicle.Transform.Rotation = Turn(turn);
        var team = outfit.Side is null ? (Vector3?)null : ColourOf(outfit.Side);
        var colours = new PaintColours(team ?? model.BodyColour, model.AccentColour, team ?? model.BodyColour);
        Show(vehicle, "models/vehicles/" + name, ModelData.Body, colours);
        foreach (var place in model.Wheels)
        {
            var wheel = new SceneObject("Wheel", vehicle);
            wheel.Transform.LocalPosition = place - new Vector3(0, outfit.Height > 0.3f ? 0.12f : 0, 0);
            wheel.Transform.LocalRotation = Turn((place.X < 0 ? 180 : 0) + (place.Z > 0 ? outfit.Steer : 0));
            Show(wheel, "models/vehicles/" + name, ModelData.Wheel, colours);
        }

        Carry(vehicle, model, "pilot", "props/pilot", colours);
        if (outfit.Gadget is not null)
        {
            Carry(vehicle, model, "gadget", "gadgets/" + outfit.Gadget, colours);
        }

        if (outfit.Side is not null)
        {
            Carry(vehicle, model, "mark", "props/mark-" + outfit.Side, colours);
        }

        foreach (var part in vehicle.GetAllInChildren<MeshRenderer>())
        {
            part.Flash = outfit.Flash;
        }

        var shade = vehicle.Add<GroundShade>();
        (shade.Ground, shade.Height) = (model.Ground, outfit.Height);
        shade.Reach = new Vector2(MathF.Abs(model.Wheels[0].X) + 0.75f, MathF.Abs(model.Wheels[0].Z) + 1.15f);

        return vehicle;
    }

    /// <summary>A coin in the air above a place on the ground, with its shade and sparkle.</summary>
    public static SceneObject Coin(Vector3 at, int number)
    {
        var coin = Thing("props/coin", at + new Vector3(0, 0.95f + (0.12f * MathF.Sin(number)), 0), number * 37, 1.25f);
        coin.Get<MeshRenderer>()!.CastsShadows = false;
        var shade = coin.Add<GroundShade>();
        (shade.Ground, shade.Strength) = (at.Y - coin.Transform.Position.Y, 0.4f);
        coin.Add<EffectPlayer>().Effect = new CoinEffect();
        return coin;
    }

    /// <summary>Above the target on the ground: light that stands on it, and the side's mark above, seen over every wall.</summary>
    public static void DropZone(Vector3 at, float turn, string side)
    {
        var zone = new SceneObject("Drop zone") { Transform = { Position = at, Rotation = Turn(turn) } };
        Thing("roof/zone-" + side, Vector3.Zero, parent: zone).Get<MeshRenderer>()!.CastsShadows = false;
        var light = Thing("effects/light-column", Vector3.Zero, parent: zone);
        light.Transform.LocalScale = new Vector3(3.72f, 7, 3.72f);
        var renderer = light.Get<MeshRenderer>()!;
        (renderer.Material, renderer.CastsShadows) = (Materials.LightColumn, false);
        renderer.Colours = new PaintColours(Vector3.One, Vector3.One, ColourOf(side) * 2.2f);
        Thing("roof/sign-" + side, new Vector3(0, 6.2f, 0), 90, side: side, parent: zone).Get<MeshRenderer>()!.CastsShadows = false;
    }

    /// <summary>The soap bubble around a stunned vehicle.</summary>
    public static SceneObject Bubble(Vector3 at, float radius)
    {
        var bubble = Thing("effects/bubble", at, scale: radius);
        var renderer = bubble.Get<MeshRenderer>()!;
        (renderer.Material, renderer.CastsShadows) = (Materials.Bubble, false);
        renderer.Colours = new PaintColours(Vector3.One, Vector3.One, new Vector3(0.55f, 0.95f, 1.25f));
        return bubble;
    }

    public static MeshRenderer Show(SceneObject on, string model, string part, PaintColours colours)
    {
        var renderer = on.Add<MeshRenderer>();
        (renderer.Colours, renderer.Part) = (colours, part);
        renderer.Mesh = Models.Load(model).Meshes.GetValueOrDefault(part);
        return renderer;
    }

    public static MeshRenderer Show(SceneObject on, string model, string part, Vector3? team = null)
    {
        var data = Models.Load(model);
        return Show(on, model, part, new PaintColours(data.BodyColour, data.AccentColour, team ?? data.BodyColour));
    }

    /// <summary>Degrees to the right.</summary>
    public static Quaternion Turn(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * (MathF.PI / 180));

    private static void Carry(SceneObject vehicle, ModelData model, string point, string what, PaintColours colours)
    {
        var carried = new SceneObject(what, vehicle);
        carried.Transform.LocalPosition = model.Points.GetValueOrDefault(point);
        Show(carried, "models/" + what, ModelData.Body, colours);
    }
}
