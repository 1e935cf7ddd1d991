using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Shows a mesh where its object is.</summary>
public sealed class MeshRenderer : Behaviour
{
    private MeshData? mesh;
    private bool isStanding;
    private bool castsShadows = true;

    /// <summary>The key of a model in the content; it is loaded when the object wakes up.</summary>
    public string? Model { get; set; }

    /// <summary>Which mesh of the model.</summary>
    public string Part { get; set; } = ModelData.Body;

    /// <summary>What is shown. A model's mesh is set by itself.</summary>
    public MeshData? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            Changed();
        }
    }

    /// <summary>Throws the shadow in place of the mesh: one for a thing of many parts. None: the mesh itself.</summary>
    public MeshData? ShadowMesh { get; set; }

    /// <summary>None: what suits the part of the model.</summary>
    public Material? Material { get; set; }

    /// <summary>The object never moves. Its shadow is drawn once, over the whole level.</summary>
    public bool IsStanding
    {
        get => isStanding;
        set
        {
            Changed();
            isStanding = value;
            Changed();
        }
    }

    /// <summary>Paint on the ground and the city around never do.</summary>
    public bool CastsShadows
    {
        get => castsShadows && Part is not (ModelData.Markings or ModelData.Skyline);
        set
        {
            if (castsShadows != value)
            {
                castsShadows = value;
                Changed();
            }
        }
    }

    /// <summary>Not drawn, whatever else is switched on; it still counts as there.</summary>
    public bool IsForcedOff { get; set; }

    /// <summary>The colours of what is painted in the owner's colours.</summary>
    public PaintColours Colours { get; set; } = PaintColours.Plain;

    /// <summary>From 0, its own colours, to 1, white light: a hit.</summary>
    public float Flash { get; set; }

    /// <summary>From 0, solid, to 1, gone: one looks through painted things as through a fine net.</summary>
    public float Fade { get; set; }

    /// <summary>Gives way by itself to a camera that comes near. For parts of a whole somebody else sees to that, or they would float without it.</summary>
    public bool FadesAlone { get; set; } = true;

    /// <summary>Where the eye must be for it to be seen; nothing: anywhere.</summary>
    internal DetailRange? SeenAt { get; set; }

    /// <summary>The box around it in the world; nothing without a mesh.</summary>
    public Bounds Bounds => mesh is null ? Bounds.Nothing : mesh.Bounds.In(Transform.LocalToWorld);

    /// <summary>The box around what throws its shadow.</summary>
    internal Bounds ShadowBounds => ShadowMesh is null ? Bounds : ShadowMesh.Bounds.In(Transform.LocalToWorld);

    internal Material Surface => Material ?? Part switch
    {
        ModelData.Skyline => Materials.Skyline,
        ModelData.Markings => Materials.Markings,
        _ => Mesh is { Sways: true } ? Materials.SwayingToy : Materials.Toy,
    };

    /// <summary>Brings the model in. Done to a template, none of its copies needs to.</summary>
    public void Load()
    {
        if (mesh is null && Model is not null)
        {
            var model = Models.Load(Model);
            Mesh = model.Meshes.GetValueOrDefault(Part) ?? Models.Missing(Model, Part);
            Colours = Colours == PaintColours.Plain ? new PaintColours(model.BodyColour, model.AccentColour, model.BodyColour) : Colours;
        }
    }

    protected override void OnAwake() => Load();

    protected override void OnEnable() => RenderWorld.Current.Add(this);

    protected override void OnDisable() => RenderWorld.Current.Remove(this);

    private void Changed()
    {
        if (IsRunning)
        {
            RenderWorld.Current.OnChanged(this);
        }
    }
}

/// <summary>What takes the place of a model's own paint, in linear light.</summary>
public readonly record struct PaintColours(Vector3 Body, Vector3 Accent, Vector3 Team)
{
    public static readonly PaintColours Plain = new(Vector3.One, Vector3.One, Vector3.One);
}
