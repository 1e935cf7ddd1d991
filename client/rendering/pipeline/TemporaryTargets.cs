using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Lends textures by name. One that is given back serves the next who wants one just like it.</summary>
internal sealed class TemporaryTargets(GraphicsDevice device) : IDisposable
{
    private const int KeepFrames = 60;

    private readonly Dictionary<int, Texture> lent = [];
    private readonly List<(Texture Texture, int Frame)> free = [];
    private int frame;

    public Texture? Find(int name) => lent.GetValueOrDefault(name);

    public Texture Lend(int name, in TextureDescription description)
    {
        GiveBack(name);
        var texture = Take(description) ?? device.CreateTexture(description);
        lent.Add(name, texture);
        return texture;
    }

    public void GiveBack(int name)
    {
        if (lent.Remove(name, out var texture))
        {
            free.Add((texture, frame));
        }
    }

    public void EndFrame()
    {
        frame++;
        for (var i = free.Count - 1; i >= 0; i--)
        {
            if (frame - free[i].Frame > KeepFrames)
            {
                free[i].Texture.Dispose();
                free.RemoveAt(i);
            }
        }
    }

    public void Dispose()
    {
        foreach (var texture in lent.Values)
        {
            texture.Dispose();
        }

        foreach (var (texture, _) in free)
        {
            texture.Dispose();
        }

        lent.Clear();
        free.Clear();
    }

    private Texture? Take(in TextureDescription description)
    {
        // A request for nothing gets one pixel, so it must find one too.
        var wanted = description with { Width = Math.Max(1, description.Width), Height = Math.Max(1, description.Height) };
        for (var i = free.Count - 1; i >= 0; i--)
        {
            if (free[i].Texture.Description == wanted)
            {
                var texture = free[i].Texture;
                free.RemoveAt(i);
                return texture;
            }
        }

        return null;
    }
}
