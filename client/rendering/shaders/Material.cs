using System.Numerics;
using System.Text.Json.Serialization;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>When a surface is drawn: what is clear comes after what is not, from far to near.</summary>
public enum RenderQueue
{
    Opaque,
    Transparent,
}

/// <summary>How a surface looks: a shader with values of its own. Objects share it; who changes it for one of them takes a copy.</summary>
[JsonConverter(typeof(MaterialNameConverter))]
public sealed class Material(string shader)
{
    private readonly List<(int Property, Vector4 Value)> values = [];
    private readonly List<(int Property, Texture? Value)> textures = [];

    public string Shader { get; } = shader;

    public RenderQueue Queue { get; init; }

    public RenderState State { get; init; } = RenderState.Solid;

    /// <summary>Switches that are on for this surface whatever holds elsewhere.</summary>
    public ShaderKeyword Keywords { get; init; }

    /// <summary>Grows with every change.</summary>
    internal int Version { get; private set; }

    public Material Copy()
    {
        var copy = new Material(Shader) { Queue = Queue, State = State, Keywords = Keywords };
        copy.values.AddRange(values);
        copy.textures.AddRange(textures);
        return copy;
    }

    public void Set(string name, float value) => Set(ShaderProperty.Of(name), new Vector4(value, 0, 0, 0));

    public void Set(string name, Vector4 value) => Set(ShaderProperty.Of(name), value);

    public void Set(string name, Texture? value) => Set(ShaderProperty.Of(name), value);

    public void Set(int property, Vector4 value)
    {
        Version++;
        for (var i = 0; i < values.Count; i++)
        {
            if (values[i].Property == property)
            {
                values[i] = (property, value);
                return;
            }
        }

        values.Add((property, value));
    }

    public void Set(int property, Texture? value)
    {
        Version++;
        for (var i = 0; i < textures.Count; i++)
        {
            if (textures[i].Property == property)
            {
                textures[i] = (property, value);
                return;
            }
        }

        textures.Add((property, value));
    }

    /// <summary>The material's own value; zero if it has none of that name.</summary>
    public Vector4 Get(string name)
    {
        var property = ShaderProperty.Of(name);
        foreach (var (own, value) in values)
        {
            if (own == property)
            {
                return value;
            }
        }

        return default;
    }

    internal void Apply(GraphicsDevice device, ShaderVariant variant)
    {
        foreach (var (property, value) in values)
        {
            variant.Set(property, value);
        }

        foreach (var (property, value) in textures)
        {
            variant.Set(device, property, value);
        }
    }
}
