using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Puts together a vehicle as its model says: the body, a wheel on each axle, and the places for pilot and gadget. It stands before
/// the behaviours that move these parts, so that they find them.
/// </summary>
public sealed class VehicleModel : Behaviour
{
    /// <summary>Vehicles up to this size are seen from the distance that the cameras say.</summary>
    private const float CommonRadius = 1.8f;

    /// <summary>The key of the model in the content.</summary>
    public string model = "";

    /// <summary>Shows the body.</summary>
    public MeshRenderer chassis = null!;

    /// <summary>What the wheels hang below.</summary>
    public SceneObject wheels = null!;

    /// <summary>Objects that stand where the model has a point of their name, such as "pilot".</summary>
    public SceneObject[] places = [];

    /// <summary>The template of what stands on the model's point "gadget"; may be none.</summary>
    public SceneObject? gadget;

    /// <summary>The marks of the player's own side and of the other one. Without sides neither is seen.</summary>
    public SceneObject[] marks = [];

    /// <summary>What surrounds the vehicle: its scale becomes the vehicle's radius.</summary>
    public Transform? surroundings;

    /// <summary>What watches the vehicle: a large one would hide the way ahead if it were not seen from farther away.</summary>
    public Transform? cameras;

    /// <summary>Stand on the ground below the rear wheels: the left one, then the right one.</summary>
    public SceneObject[] tyres = [];

    private ModelData data = null!;
    private PaintColours colours;
    private GroundShade? shade;

    /// <summary>From the middle of the vehicle to its front, or to its side if that is farther.</summary>
    public float Radius { get; private set; }

    /// <summary>The height of the ground at rest, seen from the vehicle.</summary>
    public float Ground => data.Ground;

    /// <summary>Dresses the vehicle in the colours of a side, or in its own.</summary>
    public void SetSide(Side side)
    {
        var body = Sides.ColourOf(side) ?? data.BodyColour;
        colours = new PaintColours(body, data.AccentColour, body);
        Dress(Owner);
        for (var i = 0; i < marks.Length; i++)
        {
            marks[i].SetActive((int)side == i + 1);
        }
    }

    /// <summary>Makes something that is on board a part of the vehicle: it has its colours, and fades with it.</summary>
    public void Dress(SceneObject part)
    {
        foreach (var renderer in part.GetAllInChildren<MeshRenderer>(includeInactive: true))
        {
            (renderer.Colours, renderer.FadesAlone) = (colours, false);
        }
    }

    /// <summary>Says how far the ground is below the vehicle's middle.</summary>
    public void SetGroundDistance(float distance)
    {
        if (shade is not null)
        {
            shade.Height = MathF.Max(0, distance + data.Ground);
        }
    }

    protected override void OnAwake()
    {
        data = Models.Load(model);
        JointedModel.Assemble(chassis.Owner, data, hasOneShadow: true);
        Radius = MathF.Max(chassis.Mesh!.Bounds.Size.X, chassis.Mesh.Bounds.Size.Z) / 2;
        foreach (var place in places)
        {
            place.Transform.LocalPosition = data.Points.GetValueOrDefault(place.Name);
        }

        for (var i = 0; i < tyres.Length && data.Wheels.Count > 3; i++)
        {
            tyres[i].Transform.LocalPosition = data.Wheels[3 - i] with { Y = data.Ground + 0.04f };
        }

        if (Get<VehicleSuspensionVisuals>() is { } suspension)
        {
            suspension.wheelsData = [.. data.Wheels.Select(AddWheel)];
        }

        shade = Owner.GetInChildren<GroundShade>();
        if (shade is not null && data.Wheels.Count > 0)
        {
            shade.Ground = data.Ground;
            shade.Reach = new Vector2(MathF.Abs(data.Wheels[0].X) + 0.75f, MathF.Abs(data.Wheels[0].Z) + 1.15f);
        }

        if (gadget is not null && Array.Find(places, place => place.Name == "gadget") is { } stand)
        {
            SceneObject.Instantiate(gadget, stand);
        }

        if (surroundings is not null)
        {
            surroundings.LocalScale = new Vector3(Radius);
            surroundings.LocalPosition = chassis.Mesh.Bounds.Centre;
        }

        if (cameras is not null)
        {
            cameras.LocalScale = new Vector3(MathF.Max(1, Radius / CommonRadius));
        }

        SetSide(Side.None);
    }

    private WheelData AddWheel(Vector3 axle)
    {
        var suspension = new SceneObject("Wheel", wheels);
        suspension.Transform.LocalPosition = axle;
        var spinning = new SceneObject("Axle", suspension);

        // The outer side of a wheel is +x.
        var shown = new SceneObject("Mesh", spinning);
        shown.Transform.LocalRotation = Quaternion.AboutAxis(Vector3.UnitY, axle.X < 0 ? 180 : 0);
        shown.Add<MeshRenderer>().Mesh = data.Meshes[ModelData.Wheel];
        return new WheelData
        {
            suspensionTransform = suspension.Transform,
            wheelTranform = spinning.Transform,
            radius = data.WheelRadius,
            steeringAngleFactor = axle.Z > 0 ? 1 : 0,
        };
    }
}
