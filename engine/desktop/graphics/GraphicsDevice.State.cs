using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

public sealed unsafe partial class GraphicsDevice
{
    private const int TextureUnits = 16;

    private readonly uint[] boundTextures = new uint[TextureUnits];
    private readonly uint emptyMesh;   // full-screen triangles have no vertices, yet the driver wants an array
    private RenderState state;
    private bool isStateKnown;
    private uint program;
    private uint mesh;
    private int activeUnit;

    /// <summary>
    /// Somebody else drew: the canvas leaves its own program, blending and samplers behind. Everything that this device
    /// relies on is set anew.
    /// </summary>
    public void ForgetState()
    {
        isStateKnown = false;
        program = uint.MaxValue;
        mesh = uint.MaxValue;
        activeUnit = -1;
        target = uint.MaxValue;
        Array.Fill(boundTextures, uint.MaxValue);
        for (uint unit = 0; unit < TextureUnits; unit++)
        {
            Gl.BindSampler(unit, 0);   // a sampler object overrides filter and comparison of a texture: all sun light would be gone
        }

        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.FramebufferSrgb);
        Gl.FrontFace(FrontFaceDirection.CW);   // forward is +z: the mirror image of what OpenGL expects
        Gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    public void Use(ShaderProgram? shader)
    {
        var id = shader?.Id ?? 0;
        if (program != id)
        {
            program = id;
            Gl.UseProgram(id);
        }
    }

    /// <summary>Makes a texture readable for the shader.</summary>
    public void Bind(int unit, Texture? texture)
    {
        if (texture is { NeedsResolve: true })
        {
            Resolve(texture);
        }

        BindTexture(unit, texture?.Id ?? 0);
    }

    public void Apply(in RenderState wanted)
    {
        if (isStateKnown && state == wanted)
        {
            return;
        }

        if (!isStateKnown || state.Blending != wanted.Blending)
        {
            ApplyBlending(wanted.Blending);
        }

        if (!isStateKnown || state.Depth != wanted.Depth || state.WritesDepth != wanted.WritesDepth)
        {
            // Depth is written only while the test is on, so the test stays on and lets everything through.
            Switch(EnableCap.DepthTest, wanted.Depth != Comparison.Always || wanted.WritesDepth);
            Gl.DepthFunc(DepthFunction.Never + (int)wanted.Depth);
            Gl.DepthMask(wanted.WritesDepth);
        }

        if (!isStateKnown || state.WritesColour != wanted.WritesColour)
        {
            Gl.ColorMask(wanted.WritesColour, wanted.WritesColour, wanted.WritesColour, wanted.WritesColour);
        }

        if (!isStateKnown || state.Culling != wanted.Culling)
        {
            Switch(EnableCap.CullFace, wanted.Culling != Culling.None);
            Gl.CullFace(wanted.Culling == Culling.Front ? TriangleFace.Front : TriangleFace.Back);
        }

        if (!isStateKnown || state.IsWire != wanted.IsWire)
        {
            Gl.PolygonMode(TriangleFace.FrontAndBack, wanted.IsWire ? PolygonMode.Line : PolygonMode.Fill);
        }

        if (!isStateKnown || state.SlopeBias != wanted.SlopeBias || state.DepthBias != wanted.DepthBias)
        {
            Switch(EnableCap.PolygonOffsetFill, wanted.SlopeBias != 0 || wanted.DepthBias != 0);
            Gl.PolygonOffset(wanted.SlopeBias, wanted.DepthBias);
        }

        if (!isStateKnown || state.Stencil != wanted.Stencil)
        {
            ApplyStencil(wanted.Stencil);
        }

        state = wanted;
        isStateKnown = true;
    }

    /// <summary>Draws a mesh, or a part of it, with the program and state in use.</summary>
    public void Draw(Mesh shape, int first = 0, int count = int.MaxValue)
    {
        count = Math.Min(count, shape.Count - first);
        if (count <= 0)
        {
            return;
        }

        BindMesh(shape.Array);
        if (shape.IsIndexed)
        {
            Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * sizeof(uint)));
        }
        else
        {
            Gl.DrawArrays(PrimitiveType.Triangles, first, (uint)count);
        }

        DrawCalls++;
    }

    /// <summary>Runs the fragment shader for every pixel. The vertex shader makes the triangle from gl_VertexID 0, 1 and 2.</summary>
    public void DrawFullScreen()
    {
        BindMesh(emptyMesh);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        DrawCalls++;
    }

    internal void BindTexture(int unit, uint texture)
    {
        if (boundTextures[unit] == texture)
        {
            return;
        }

        if (activeUnit != unit)
        {
            activeUnit = unit;
            Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        }

        boundTextures[unit] = texture;
        Gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    internal void BindMesh(uint array)
    {
        if (mesh != array)
        {
            mesh = array;
            Gl.BindVertexArray(array);
        }
    }

    private void Switch(EnableCap what, bool on)
    {
        if (on)
        {
            Gl.Enable(what);
        }
        else
        {
            Gl.Disable(what);
        }
    }

    private void ApplyBlending(Blending blending)
    {
        Switch(EnableCap.Blend, blending != Blending.Replace);
        if (blending == Blending.Cover)
        {
            Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
        else if (blending == Blending.Multiply)
        {
            Gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.Zero);
        }
    }

    private void ApplyStencil(in StencilState stencil)
    {
        Switch(EnableCap.StencilTest, stencil.IsOn);
        if (stencil.IsOn)
        {
            Gl.StencilFunc(StencilFunction.Never + (int)stencil.Compare, stencil.Reference, 0xFF);
            Gl.StencilOp(Action(stencil.Fail), Action(stencil.DepthFail), Action(stencil.Pass));
        }

        static StencilOp Action(StencilAction action) => action switch
        {
            StencilAction.Zero => StencilOp.Zero,
            StencilAction.Replace => StencilOp.Replace,
            StencilAction.Increase => StencilOp.Incr,
            StencilAction.Decrease => StencilOp.Decr,
            StencilAction.Invert => StencilOp.Invert,
            _ => StencilOp.Keep,
        };
    }
}
