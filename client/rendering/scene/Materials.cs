using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>The surfaces that the game's things are made of. Content calls them by the name of their shader, such as "bubble".</summary>
public static class Materials
{
    /// <summary>Painted plastic, rubber, metal: whatever the colours of the mesh say.</summary>
    public static readonly Material Toy = new("toy");

    /// <summary>The same where leaves or pennants are among the things.</summary>
    public static readonly Material SwayingToy = new("toy") { Keywords = ShaderKeyword.Of("HAS_SWAYING_PARTS") };

    /// <summary>The same where lines are painted on the ground.</summary>
    internal static readonly Material Markings = new("toy") { Keywords = ShaderKeyword.Of("HAS_LINES") };

    /// <summary>The same where one looks through it.</summary>
    internal static readonly Material FadingToy = new("toy") { Keywords = ShaderKeyword.Of("FADES") };

    internal static readonly Material FadingSwayingToy = new("toy") { Keywords = ShaderKeyword.Of("FADES") | ShaderKeyword.Of("HAS_SWAYING_PARTS") };

    /// <summary>The city around a level: windows, no shadows, veiled by the haze.</summary>
    public static readonly Material Skyline = new("skyline");

    /// <summary>A soap bubble.</summary>
    public static readonly Material Bubble = Clear("bubble");

    /// <summary>Light that stands on a place, strongest at its foot. One sees its far side only: the near one would veil who is in it.</summary>
    public static readonly Material LightColumn = Clear("light-column", Culling.Front);

    /// <summary>The glow around a lamp, for things of the layer "Bloom".</summary>
    public static readonly Material Halo = Clear("halo");

    /// <summary>What fills a tank up to some level.</summary>
    public static readonly Material Liquid = Soap();

    internal static readonly Material[] All = [Toy, SwayingToy, Markings, FadingToy, FadingSwayingToy, Skyline, Bubble, LightColumn, Halo, Liquid];

    /// <summary>The surface of that name; nothing if there is none.</summary>
    public static Material? Find(string name) => Array.Find(All, material => material.Shader == name);

    private static Material Soap()
    {
        var soap = Clear("liquid");
        soap.Set("_Tint", new Vector4(1.5f, 0.42f, 0.85f, 1));
        return soap;
    }

    private static Material Clear(string shader, Culling culling = Culling.None)
    {
        var material = new Material(shader)
        {
            Queue = RenderQueue.Transparent,
            State = new RenderState { Blending = Blending.Cover, WritesDepth = false, Culling = culling },
        };
        material.Set("_Strength", 1);
        return material;
    }
}
