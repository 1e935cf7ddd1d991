using System.Numerics;
using System.Text;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>Builds what is seen of a level, cut into squares so that only those in view are drawn.</summary>
internal sealed class Scenery(
    LevelSource level,
    ModelBuilder builder,
    ModelShelf models,
    IReadOnlyDictionary<string, EntityTemplate> templates)
{
    private const float Cell = 2.4f;
    private const float Square = 16;
    private const float SkylineSquare = 150;

    private static readonly Shade Shade = new(Reach: 3.6f, Strength: 0.85f);

    /// <summary>What decides about the look besides the level's own file.</summary>
    public IEnumerable<byte[]> Sources
    {
        get
        {
            var shown = Twins.Of(level.Entities, level.Twins, placed => placed.Single).Select(SceneryOf).OfType<string>().ToList();
            var used = level.Models.Select(placed => placed.Model).Concat(shown).Distinct();
            return [Encoding.UTF8.GetBytes(string.Join(' ', shown)), .. used.Select(key => models[key].File!.Bytes)];
        }
    }

    public ModelData Build()
    {
        var (fine, rough) = (Solids(isRough: false), Solids(isRough: true));
        var (details, roughDetails) = (Things(isRough: false, areDetails: true), Things(isRough: true, areDetails: true));
        var markings = Markings();
        Shade.Bake([fine, rough, markings], details);
        Shade.Bake([details, roughDetails], fine);
        PaintLines.LookAround(markings, fine);
        var meshes = new Dictionary<string, MeshData>
        {
            [ModelData.Body] = MeshJoiner.Join(fine, rough, Square),
            [ModelData.Details] = MeshJoiner.Join(details, roughDetails, Square),
            [ModelData.Markings] = MeshJoiner.Join(markings, square: Square),
        };
        if (level.Skyline is { } skyline)
        {
            var roof = level.Pieces.Length == 0 ? Vector3.Zero : level.Pieces[0].Size;
            var city = new Skyline(skyline, builder).Build(new Vector2(roof.X, roof.Z));
            meshes[ModelData.Skyline] = MeshJoiner.Join(city, square: SkylineSquare);
        }

        return new ModelData { Meshes = meshes };
    }

    private MeshDraft Solids(bool isRough)
    {
        // The large flat pieces look the same in both versions, so that no seam shows where they meet.
        var draft = new MeshDraft();
        foreach (var (piece, turn) in Twins.Of(level.Pieces, level.Twins, piece => piece.Single))
        {
            builder.Add(draft, [piece], new PartShaper(Cell, IsRough: false), turn);
        }

        draft.DropUndersides();
        return Things(isRough, areDetails: false, draft);
    }

    private MeshDraft Things(bool isRough, bool areDetails, MeshDraft? on = null)
    {
        var draft = on ?? new MeshDraft();
        foreach (var (model, place, isDetail) in PlacedModels())
        {
            if (isDetail == areDetails)
            {
                draft.Home = place.Translation;
                builder.Add(draft, model.Parts, new PartShaper(Cell, isRough), place);
            }
        }

        return draft;
    }

    private MeshDraft Markings()
    {
        var (draft, paint) = (new MeshDraft(), new PaintLayers());
        foreach (var (piece, turn) in Twins.Of(level.Pieces, level.Twins, piece => piece.Single))
        {
            foreach (var own in PartPlaces.Of(piece))
            {
                paint.AddGround(piece, own * turn);
            }
        }

        foreach (var (marking, turn) in Twins.Of(level.Markings, level.Twins, marking => marking.Single))
        {
            builder.Add(draft, [marking], new PartShaper(Cell, IsRough: false), turn, paint);
        }

        foreach (var (model, place, _) in PlacedModels())
        {
            builder.Add(draft, model.Markings, new PartShaper(Cell, IsRough: false), place, paint);
        }

        draft.DropUndersides();
        return draft;
    }

    /// <summary>Those that the level places itself, and those that its entities show.</summary>
    private IEnumerable<(ModelSource Model, Matrix4x4 Place, bool IsDetail)> PlacedModels()
    {
        foreach (var (placed, turn) in Twins.Of(level.Models, level.Twins, placed => placed.Single))
        {
            yield return (models[placed.Model], PartPlaces.Upright(placed.At, placed.Turn) * turn, placed.Detail);
        }

        foreach (var twin in Twins.Of(level.Entities, level.Twins, placed => placed.Single))
        {
            if (SceneryOf(twin) is { } key)
            {
                yield return (models[key], PartPlaces.Upright(twin.Thing.At, twin.Thing.Turn) * twin.Turn, false);
            }
        }
    }

    private string? SceneryOf(Twin<PlacedTemplate> placed) => templates[placed.Thing.Template].SceneryOf(placed);
}
