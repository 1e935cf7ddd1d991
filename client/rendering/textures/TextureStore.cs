using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>Brings textures of the content to the graphics card when they are first needed.</summary>
internal sealed class TextureStore(GraphicsDevice device) : IDisposable
{
    private readonly Dictionary<string, Texture?> textures = [];

    /// <summary>The texture of that key; nothing if the content lacks it, which the log says once.</summary>
    public Texture? Get(string key)
    {
        if (!textures.TryGetValue(key, out var texture))
        {
            textures[key] = texture = Load(key) is { } data ? Create(data) : null;
        }

        return texture;
    }

    public static TextureData? Load(string key)
    {
        try
        {
            return Runtime.Current.Content.Load<TextureData>(key).Now();
        }
        catch (ContentException mistake)
        {
            EngineLog.Error($"A texture is missing: {mistake.Message}");
            return null;
        }
    }

    public Texture Create(TextureData data) => device.CreateTexture(
        new TextureDescription(data.Width, data.Height, data.Format) { IsSmooth = data.IsSmooth, Repeats = data.Repeats }, data.Pixels);

    public void Dispose()
    {
        foreach (var texture in textures.Values)
        {
            texture?.Dispose();
        }

        textures.Clear();
    }
}
