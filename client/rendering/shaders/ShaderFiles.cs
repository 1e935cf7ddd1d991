using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>The texts of shaders, as the content has them.</summary>
public static class ShaderFiles
{
    /// <summary>The text of a file such as "toy.glsl"; nothing if the content lacks it, which the log says.</summary>
    public static string? Open(string name)
    {
        try
        {
            return Runtime.Current.Content.Load<string>("shaders/" + Path.GetFileNameWithoutExtension(name)).Now();
        }
        catch (ContentException exception)
        {
            EngineLog.Error(exception.Message);
            return null;
        }
    }
}
