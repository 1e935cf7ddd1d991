using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>Builds what is seen of a level, cut into squares so that only those in view are drawn.</summary>
internal sealed class Scenery(LevelSource level, ModelBuilder builder, ModelShelf models)
{
    private const float Cell = 2.4f;
    private const float Square = 16;
    private const float SkylineSquare = 150;

    private static readonly Shade Shade = new(Reach: 3.6f, Strength: 0.85f);

    public ModelData Build()
    {
        var (fine, rough) = (Solids(isRough: false), Solids(isRough: true));
        var markings = Markings();
        Shade.Bake([fine, rough, markings]);
        var meshes = new Dictionary<string, MeshData>
        {
            [ModelData.Body] = MeshJoiner.Join(fine, rough, Square),
            [ModelData.Markings] = MeshJoiner.Join(markings, square: Square),
        };
        if (level.Skyline is { } skyline)
        {
            var roof = level.Pieces.Length == 0 ? Vector3.Zero : level.Pieces[0].Size;
            meshes[ModelData.Skyline] = MeshJoiner.Join(new Skyline(skyline, builder).Build(new Vector2(roof.X, roof.Z)), square: SkylineSquare);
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
        foreach (var (model, turn) in Twins.Of(level.Models, level.Twins, model => model.Single))
        {
            var place = PlaceOf(model.At, model.Turn) * turn;
            draft.Home = place.Translation;
            builder.Add(draft, models[model.Model].Model.Parts, new PartShaper(Cell, isRough), place);
        }

        return draft;
    }

    private MeshDraft Markings()
    {
        var draft = new MeshDraft();
        foreach (var (marking, turn) in Twins.Of(level.Markings, level.Twins, marking => marking.Single))
        {
            builder.Add(draft, [marking], new PartShaper(Cell, IsRough: false), turn, onlyTop: true);
        }

        draft.DropUndersides();
        return draft;
    }

    private static Matrix4x4 PlaceOf(Vector3 at, float turn) => PartPlaces.Turn(new Vector3(0, turn, 0)) * Matrix4x4.CreateTranslation(at);
}
