using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>Builds what the game draws of a model.</summary>
internal sealed class ModelBuilder(Palette palette)
{
    private const float Cell = 0.8f;
    private const float RoughCell = 1.1f;

    private static readonly Shade Shade = new(Reach: 1.1f, Strength: 0.9f);

    public ModelData Build(ModelSource source)
    {
        var meshes = new Dictionary<string, MeshData>();
        MeshDraft[] shading = [];
        if (source.Wheels is { } wheels)
        {
            meshes[ModelData.Wheel] = BuildMesh(wheels.Parts, Shade);
            shading = [.. wheels.At.Select(at => Draft(wheels.Parts[..1], isRough: true, Matrix4x4.CreateTranslation(at)))];
        }

        var markings = new MeshDraft();
        Add(markings, source.Markings, new PartShaper(Cell, IsRough: false), Matrix4x4.Identity, new PaintLayers());
        Part[] parts = [.. source.Parts, .. source.Moving.Values.SelectMany(moving => moving.Parts)];
        meshes[ModelData.Body] = BuildMesh(parts, Shade with { Ground = source.Ground }, markings, shading);
        AddMoving(meshes, source, parts, shading);
        if (source.Markings.Length > 0)
        {
            PaintLines.LookAround(markings, new MeshDraft());
            meshes[ModelData.Markings] = MeshJoiner.Join(markings);
        }

        return new ModelData
        {
            Meshes = meshes,
            Points = source.Points,
            Pivots = source.Moving.ToDictionary(moving => moving.Key, moving => moving.Value.Pivot),
            BodyColour = LinearColour(source, "body"),
            AccentColour = LinearColour(source, "accent"),
            Ground = source.Ground,
            Wheels = source.Wheels?.At ?? [],
            WheelRadius = source.Wheels?.Radius ?? 0,
        };
    }

    /// <summary>Adds parts to a mesh, also those that mirrors make.</summary>
    /// <param name="paint">Given for markings: thin parts are paint on it, and show their upper face only, as sides would draw dark rims.</param>
    public void Add(MeshDraft draft, IEnumerable<Part> parts, PartShaper shaper, Matrix4x4 place, PaintLayers? paint = null)
    {
        foreach (var part in parts)
        {
            if (part.Paint == Part.Unseen)
            {
                continue;
            }

            var surface = shaper.Build(part);
            var colour = palette.Find(part.Paint) ?? throw new ArgumentException($"There is no paint '{part.Paint}'.");
            foreach (var own in PartPlaces.Of(part))
            {
                if (paint is not null && PartShaper.HeightOf(part) <= PartShaper.PaintHeight)
                {
                    var lift = Matrix4x4.CreateTranslation(0, paint.Lift(surface, own * place), 0);
                    draft.Add(surface, colour, own * place * lift, onlyTop: true);
                }
                else
                {
                    draft.Add(surface, colour, own * place);
                }
            }
        }
    }

    /// <summary>Each moving part has a mesh of its own, shaded as it is at rest, and so has what doesn't move.</summary>
    private void AddMoving(Dictionary<string, MeshData> meshes, ModelSource source, Part[] all, MeshDraft[] casters)
    {
        if (source.Moving.Count == 0)
        {
            return;
        }

        var shade = Shade with { Ground = source.Ground };
        var whole = Draft(all, isRough: false, Matrix4x4.Identity);
        Add(ModelData.Fixed, source.Parts, Vector3.Zero);
        foreach (var (name, moving) in source.Moving)
        {
            Add(name, moving.Parts, moving.Pivot);
        }

        void Add(string name, Part[] parts, Vector3 pivot)
        {
            var (fine, rough) = (Draft(parts, isRough: false, Matrix4x4.Identity), Draft(parts, isRough: true, Matrix4x4.Identity));
            shade.Bake([whole, fine, rough], casters);
            fine.Move(-pivot);
            rough.Move(-pivot);
            meshes[name] = MeshJoiner.Join(fine, rough);
        }
    }

    private static Vector3 LinearColour(ModelSource source, string name) =>
        source.Colours.TryGetValue(name, out var text) && Paint.ParseColour(text) is { } colour ? Paint.ToLinear(colour) : Vector3.One;

    /// <param name="parts">What the mesh is made of.</param>
    /// <param name="shade">How it darkens.</param>
    /// <param name="around">What lies around it and gets its shade too.</param>
    /// <param name="casters">What else takes light from both.</param>
    private MeshData BuildMesh(Part[] parts, Shade shade, MeshDraft? around = null, params MeshDraft[] casters)
    {
        var (fine, rough) = (Draft(parts, isRough: false, Matrix4x4.Identity), Draft(parts, isRough: true, Matrix4x4.Identity));
        shade.Bake(around is null ? [fine, rough] : [fine, rough, around], casters);
        return MeshJoiner.Join(fine, rough);
    }

    private MeshDraft Draft(Part[] parts, bool isRough, Matrix4x4 place)
    {
        var draft = new MeshDraft();
        Add(draft, parts, new PartShaper(isRough ? RoughCell : Cell, isRough), place);
        return draft;
    }
}
