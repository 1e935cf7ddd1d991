using System.Numerics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>Models by key. A missing or broken one is a magenta block, so that the game goes on and everybody sees where.</summary>
public static class Models
{
    private const uint Magenta = 0xFFFF00FF;
    private const uint Glowing = 0x00200000;

    private static readonly MeshData Block = MakeBlock(Magenta, Glowing);

    private static readonly ModelData StandIn = new()
    {
        Meshes = new Dictionary<string, MeshData>
        {
            [ModelData.Body] = Block, [ModelData.Wheel] = Block, [ModelData.Markings] = Block, [ModelData.Skyline] = Block,
        },
    };

    /// <summary>Loads a model now, or takes the one that is there already.</summary>
    public static ModelData Load(string key)
    {
        var operation = Runtime.Current.Content.Load<ModelData>(key);
        try
        {
            return operation.Now();
        }
        catch (Exception exception) when (exception is ContentException or InvalidDataException)
        {
            operation.Release();
            EngineLog.Error($"The model '{key}' is shown as a magenta block: {exception.Message}");
            return StandIn;
        }
    }

    internal static MeshData Missing(string model, string part)
    {
        EngineLog.Error($"The model '{model}' has no part '{part}'; a magenta block is shown instead.");
        return Block;
    }

    /// <summary>A cube of 1 m in one paint.</summary>
    internal static MeshData MakeBlock(uint colour, uint surface)
    {
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        for (var face = 0; face < 6; face++)
        {
            var axis = face / 2;
            var side = face % 2 == 0 ? 1f : -1f;
            Vector3 normal = default, along = default, across = default;
            (normal[axis], along[(axis + 1) % 3], across[(axis + 2) % 3]) = (side, side, 1);
            var packed = PackNormal(normal);
            var first = vertices.Count;
            foreach (var (a, b) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) })
            {
                vertices.Add(new MeshVertex((normal + (along * a) + (across * b)) * 0.5f, packed, colour, surface));
            }

            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }

        var all = new IndexRange(0, indices.Count);
        return new MeshData([.. vertices], [.. indices], [new MeshChunk(Vector3.Zero, 0.87f, all, all)]);
    }

    private static uint PackNormal(Vector3 normal) =>
        (byte)(sbyte)(normal.X * 127) | ((uint)(byte)(sbyte)(normal.Y * 127) << 8) | ((uint)(byte)(sbyte)(normal.Z * 127) << 16);
}
