using System.Collections.Immutable;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

public enum ShaderInputKind
{
    Whole,
    Float,
    Vector2,
    Vector3,
    Vector4,
    Matrix,
    Texture,
}

/// <summary>A value that a shader reads: its place, how many of them for a list, and for a texture the unit that it is bound to.</summary>
public readonly record struct ShaderInput(string Name, ShaderInputKind Kind, int Location, int Count, int TextureUnit);

/// <summary>A vertex and a fragment shader that work together.</summary>
public sealed unsafe class ShaderProgram : IDisposable
{
    private readonly GraphicsDevice device;

    internal ShaderProgram(GraphicsDevice device, ShaderText vertex, ShaderText fragment)
    {
        this.device = device;
        var gl = device.Gl;
        uint first = 0, second = 0;
        Id = gl.CreateProgram();
        try
        {
            gl.AttachShader(Id, first = Compile(ShaderType.VertexShader, vertex));
            gl.AttachShader(Id, second = Compile(ShaderType.FragmentShader, fragment));
            gl.LinkProgram(Id);
            if (gl.GetProgram(Id, ProgramPropertyARB.LinkStatus) == 0)
            {
                throw new ShaderException(fragment.Explain(gl.GetProgramInfoLog(Id)));
            }
        }
        catch
        {
            gl.DeleteProgram(Id);
            throw;
        }
        finally
        {
            gl.DeleteShader(first);   // the program keeps what it needs; deleting 0 does nothing
            gl.DeleteShader(second);
        }

        Inputs = ReadInputs();
    }

    /// <summary>What the shader really reads: what it declares without need is missing.</summary>
    public ImmutableArray<ShaderInput> Inputs { get; }

    internal uint Id { get; private set; }

    /// <summary>The location of an input, -1 if the shader doesn't read it. Setting that one does nothing.</summary>
    public int Find(string name)
    {
        foreach (var input in Inputs)
        {
            if (input.Name == name)
            {
                return input.Location;
            }
        }

        return -1;
    }

    // All setters work on the program in use.
    public void Set(int location, float value) => device.Gl.Uniform1(location, value);

    public void Set(int location, int value) => device.Gl.Uniform1(location, value);

    public void Set(int location, Vector2 value) => device.Gl.Uniform2(location, value.X, value.Y);

    public void Set(int location, Vector3 value) => device.Gl.Uniform3(location, value.X, value.Y, value.Z);

    public void Set(int location, Vector4 value) => device.Gl.Uniform4(location, value.X, value.Y, value.Z, value.W);

    public void Set(int location, in Matrix4x4 value)
    {
        fixed (Matrix4x4* data = &value)
        {
            device.Gl.UniformMatrix4(location, 1, false, (float*)data);
        }
    }

    public void Set(int location, ReadOnlySpan<Matrix4x4> values)
    {
        fixed (Matrix4x4* data = values)
        {
            device.Gl.UniformMatrix4(location, (uint)values.Length, false, (float*)data);
        }
    }

    public void Set(int location, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* data = values)
        {
            device.Gl.Uniform4(location, (uint)values.Length, (float*)data);
        }
    }

    public void Dispose()
    {
        if (Id != 0)
        {
            device.Use(null);
            device.Gl.DeleteProgram(Id);
            Id = 0;
        }
    }

    private uint Compile(ShaderType stage, ShaderText text)
    {
        var gl = device.Gl;
        var shader = gl.CreateShader(stage);
        gl.ShaderSource(shader, text.ToString());
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0)
        {
            return shader;
        }

        var complaint = gl.GetShaderInfoLog(shader);
        gl.DeleteShader(shader);
        throw new ShaderException(text.Explain(complaint));
    }

    private ImmutableArray<ShaderInput> ReadInputs()
    {
        var gl = device.Gl;
        var found = ImmutableArray.CreateBuilder<ShaderInput>();
        var unit = 0;
        device.Use(this);
        gl.GetProgram(Id, ProgramPropertyARB.ActiveUniforms, out var count);
        for (uint i = 0; i < count; i++)
        {
            var name = gl.GetActiveUniform(Id, i, out var size, out UniformType type);
            var location = gl.GetUniformLocation(Id, name);
            var kind = type switch
            {
                UniformType.Float => ShaderInputKind.Float,
                UniformType.FloatVec2 => ShaderInputKind.Vector2,
                UniformType.FloatVec3 => ShaderInputKind.Vector3,
                UniformType.FloatVec4 => ShaderInputKind.Vector4,
                UniformType.FloatMat4 => ShaderInputKind.Matrix,
                UniformType.Int or UniformType.Bool => ShaderInputKind.Whole,
                UniformType.Sampler2D or UniformType.Sampler2DShadow => ShaderInputKind.Texture,
                _ => throw new ShaderException($"The input {name} is a {type}, and nothing here sets such."),
            };
            if (kind == ShaderInputKind.Texture)
            {
                gl.Uniform1(location, unit);
            }

            found.Add(new ShaderInput(name.Replace("[0]", ""), kind, location, size, kind == ShaderInputKind.Texture ? unit++ : -1));
        }

        return found.ToImmutable();
    }
}
