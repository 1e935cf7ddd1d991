namespace Zell.Clankers.Rendering;

/// <summary>What shaders must know about shadows.</summary>
internal static class ShadowKeywords
{
    public static readonly ShaderKeyword MainLight = ShaderKeyword.Of("MAIN_LIGHT_SHADOWS");
    public static readonly ShaderKeyword Cascades = ShaderKeyword.Of("SHADOW_CASCADES");
    public static readonly ShaderKeyword FourCascades = ShaderKeyword.Of("FOUR_CASCADES");
    public static readonly ShaderKeyword Soft = ShaderKeyword.Of("SOFT_SHADOWS");
    public static readonly ShaderKeyword HighQuality = ShaderKeyword.Of("_HQ_SHADOWS");

    /// <summary>What only smooths the edges of shadows.</summary>
    public static readonly ulong Softness = Soft.Bit | HighQuality.Bit;

    /// <summary>All off: a camera without shadows would read a map that is gone.</summary>
    public static void Clear(RenderCommands commands)
    {
        commands.SetKeyword(MainLight, false);
        commands.SetKeyword(Cascades, false);
        commands.SetKeyword(FourCascades, false);
        commands.SetKeyword(Soft, false);
        commands.SetKeyword(HighQuality, false);
    }
}
