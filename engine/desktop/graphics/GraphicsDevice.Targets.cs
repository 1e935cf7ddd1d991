using System.Numerics;
using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

public sealed unsafe partial class GraphicsDevice
{
    private readonly Dictionary<RenderTarget, uint> framebuffers = [];
    private uint target;
    private int screenWidth;
    private int screenHeight;

    /// <summary>From now on draws go there, and to the whole of it.</summary>
    public void SetTarget(in RenderTarget wanted)
    {
        BindFramebuffer(FramebufferTarget.Framebuffer, FramebufferOf(wanted));
        var (width, height) = SizeOf(wanted);
        SetViewport(0, 0, width, height);
        Touch(wanted.Colour);
        Touch(wanted.SecondColour);
        Touch(wanted.Depth);
    }

    /// <summary>Limits drawing to a part of the target, in pixels from its lower left corner.</summary>
    public void SetViewport(int x, int y, int width, int height) => Gl.Viewport(x, y, (uint)width, (uint)height);

    /// <summary>Pixels outside are left as they are, also by clearing, until <see cref="EndScissor"/>.</summary>
    public void SetScissor(int x, int y, int width, int height)
    {
        Gl.Enable(EnableCap.ScissorTest);
        Gl.Scissor(x, y, (uint)width, (uint)height);
    }

    public void EndScissor() => Gl.Disable(EnableCap.ScissorTest);

    /// <summary>Empties the target: its colours, and its depth with the stencil.</summary>
    public void Clear(Vector4? colour, bool depth)
    {
        var what = (ClearBufferMask)0;
        if (colour is { } c)
        {
            Gl.ClearColor(c.X, c.Y, c.Z, c.W);
            what |= ClearBufferMask.ColorBufferBit;
        }

        if (depth)
        {
            Gl.ClearDepth(1.0);
            what |= ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
        }

        Apply((isStateKnown ? state : RenderState.Solid) with { WritesDepth = true, WritesColour = true });   // masks hold for clearing too
        Gl.Clear(what);
    }

    /// <summary>Fills the second colour texture of the target alone.</summary>
    public void ClearSecondColour(Vector4 colour)
    {
        Apply((isStateKnown ? state : RenderState.Solid) with { WritesColour = true });
        Gl.ClearBuffer(BufferKind.Color, 1, (float*)&colour);
    }

    /// <summary>Copies the depth of one target to another of the same size and format.</summary>
    public void CopyDepth(Texture from, Texture to)
    {
        var source = new RenderTarget(null, from);
        Copy(FramebufferOf(source), FramebufferOf(new RenderTarget(null, to)), from.Width, from.Height, ClearBufferMask.DepthBufferBit);
    }

    /// <summary>Reads a drawn picture back. This waits for the graphics card.</summary>
    public Picture ReadPixels(Texture? from = null)
    {
        if (from is { NeedsResolve: true })
        {
            Resolve(from);
        }

        var (width, height) = from is null ? (screenWidth, screenHeight) : (from.Width, from.Height);
        var pixels = new byte[width * height * 4];
        var before = target;
        BindFramebuffer(FramebufferTarget.ReadFramebuffer, from is null ? 0 : ResolvedFramebuffer(from));
        fixed (byte* data = pixels)
        {
            Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        }

        Return(before);
        return Picture.FromBottomUp(width, height, pixels);
    }

    internal void SetScreenSize(int width, int height) => (screenWidth, screenHeight) = (width, height);

    /// <summary>The texture goes away, and with it every framebuffer that holds it.</summary>
    internal void Forget(Texture texture)
    {
        for (var unit = 0; unit < TextureUnits; unit++)
        {
            if (boundTextures[unit] == texture.Id)
            {
                boundTextures[unit] = uint.MaxValue;
            }
        }

        foreach (var (key, framebuffer) in framebuffers)
        {
            if (key.Colour == texture || key.Depth == texture || key.SecondColour == texture)
            {
                framebuffers.Remove(key);
                Gl.DeleteFramebuffer(framebuffer);
                target = target == framebuffer ? uint.MaxValue : target;
            }
        }
    }

    private static void Touch(Texture? texture)
    {
        if (texture is { Multisampled: not 0 })
        {
            texture.NeedsResolve = true;
        }
    }

    private (int Width, int Height) SizeOf(in RenderTarget wanted) =>
        (wanted.Colour ?? wanted.Depth) is { } texture ? (texture.Width, texture.Height) : (screenWidth, screenHeight);

    private void BindFramebuffer(FramebufferTarget where, uint framebuffer)
    {
        if (where != FramebufferTarget.Framebuffer)
        {
            target = uint.MaxValue;
        }
        else if (target == framebuffer)
        {
            return;
        }
        else
        {
            target = framebuffer;
        }

        Gl.BindFramebuffer(where, framebuffer);
    }

    private uint FramebufferOf(in RenderTarget wanted)
    {
        if (wanted.IsScreen)
        {
            return 0;
        }

        if (framebuffers.TryGetValue(wanted, out var known))
        {
            return known;
        }

        var before = target;
        var framebuffer = Gl.GenFramebuffer();
        BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        Attach(FramebufferAttachment.ColorAttachment0, wanted.Colour);
        Attach(FramebufferAttachment.ColorAttachment1, wanted.SecondColour);
        Attach(wanted.Depth?.Description.Format == TextureFormat.DepthStencil
            ? FramebufferAttachment.DepthStencilAttachment
            : FramebufferAttachment.DepthAttachment, wanted.Depth);
        var buffers = stackalloc GLEnum[2]
        {
            wanted.Colour is null ? GLEnum.None : GLEnum.ColorAttachment0,
            wanted.SecondColour is null ? GLEnum.None : GLEnum.ColorAttachment1,
        };
        Gl.DrawBuffers(2, buffers);
        Gl.ReadBuffer(wanted.Colour is null ? ReadBufferMode.None : ReadBufferMode.ColorAttachment0);
        var status = Gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete)
        {
            throw new InvalidOperationException($"These textures can't be drawn into together: {wanted} ({status}).");
        }

        framebuffers.Add(wanted, framebuffer);
        Return(before);
        return framebuffer;
    }

    private void Attach(FramebufferAttachment place, Texture? texture)
    {
        if (texture is null)
        {
            return;
        }

        if (texture.Multisampled != 0)
        {
            Gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, texture.Multisampled);
        }
        else
        {
            Gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, place, TextureTarget.Texture2D, texture.Id, 0);
        }
    }

    /// <summary>Averages the samples of each pixel into the texture that shaders read.</summary>
    private void Resolve(Texture texture)
    {
        texture.NeedsResolve = false;
        var isDepth = texture.Description.Format.IsDepth();
        var source = FramebufferOf(isDepth ? new RenderTarget(null, texture) : new RenderTarget(texture));
        Copy(source, ResolvedFramebuffer(texture), texture.Width, texture.Height,
            isDepth ? ClearBufferMask.DepthBufferBit : ClearBufferMask.ColorBufferBit);
    }

    /// <summary>The framebuffer around the one sample a pixel that shaders read.</summary>
    private uint ResolvedFramebuffer(Texture texture)
    {
        if (texture.Multisampled == 0)
        {
            return FramebufferOf(texture.Description.Format.IsDepth() ? new RenderTarget(null, texture) : new RenderTarget(texture));
        }

        if (texture.ResolveFramebuffer == 0)
        {
            var before = target;
            texture.ResolveFramebuffer = Gl.GenFramebuffer();
            BindFramebuffer(FramebufferTarget.Framebuffer, texture.ResolveFramebuffer);
            var place = texture.Description.Format switch
            {
                TextureFormat.DepthStencil => FramebufferAttachment.DepthStencilAttachment,
                TextureFormat.Depth16 or TextureFormat.Depth24 => FramebufferAttachment.DepthAttachment,
                _ => FramebufferAttachment.ColorAttachment0,
            };
            Gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, place, TextureTarget.Texture2D, texture.Id, 0);
            Return(before);
        }

        return texture.ResolveFramebuffer;
    }

    private void Copy(uint from, uint to, int width, int height, ClearBufferMask what)
    {
        var before = target;
        BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        Gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, what, BlitFramebufferFilter.Nearest);
        Return(before);
    }

    /// <summary>Reading, copying and making framebuffers happens in the middle of drawing, which then goes on where it was.</summary>
    private void Return(uint before)
    {
        if (before != uint.MaxValue)
        {
            BindFramebuffer(FramebufferTarget.Framebuffer, before);
        }
    }
}
