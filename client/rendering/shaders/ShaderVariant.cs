using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>A shader compiled for one set of keywords, with the place of every value that it reads.</summary>
internal sealed class ShaderVariant : IDisposable
{
    private readonly ShaderProgram program;
    private readonly Input[] inputs;

    public ShaderVariant(ShaderProgram program)
    {
        this.program = program;
        inputs = [.. program.Inputs.Select(input => new Input { Property = ShaderProperty.Of(input.Name), Place = input })];
    }

    private struct Input
    {
        public int Property;
        public ShaderInput Place;

        /// <summary>The version of the global value that the program holds; -1 if a material has set it.</summary>
        public int Version;
    }

    /// <summary>Makes it the shader of the next draws, with the global values as they are now.</summary>
    public void Use(GraphicsDevice device, ShaderValues globals)
    {
        device.Use(program);
        foreach (ref var input in inputs.AsSpan())
        {
            if (globals[input.Property] is not { } value)
            {
                if (input.Place.Kind == ShaderInputKind.Texture)
                {
                    device.Bind(input.Place.TextureUnit, null);
                }
                else if (input is { Version: -1, Place.Kind: not ShaderInputKind.Matrix })
                {
                    input.Version = 0;   // the last material had a value of its own
                    Write(input.Place, default(Vector4));
                }

                continue;
            }

            if (input.Place.Kind == ShaderInputKind.Texture)
            {
                device.Bind(input.Place.TextureUnit, value.Texture);
            }
            else if (input.Version != value.Version && value.Version > 0)
            {
                input.Version = value.Version;
                Write(input.Place, value);
            }
        }
    }

    /// <summary>Sets a value for the draws until the next <see cref="Use"/>.</summary>
    public void Set(int property, Vector4 value)
    {
        foreach (ref var input in inputs.AsSpan())
        {
            if (input.Property == property)
            {
                input.Version = -1;
                Write(input.Place, value);
                return;
            }
        }
    }

    public void Set(int property, in Matrix4x4 value)
    {
        foreach (ref var input in inputs.AsSpan())
        {
            if (input.Property == property)
            {
                input.Version = -1;
                program.Set(input.Place.Location, value);
                return;
            }
        }
    }

    public void Set(GraphicsDevice device, int property, Texture? value)
    {
        foreach (ref var input in inputs.AsSpan())
        {
            if (input.Property == property && input.Place.Kind == ShaderInputKind.Texture)
            {
                device.Bind(input.Place.TextureUnit, value);
                return;
            }
        }
    }

    public void Dispose() => program.Dispose();

    private void Write(in ShaderInput place, ShaderValue value)
    {
        if (place.Kind == ShaderInputKind.Matrix)
        {
            program.Set(place.Location, value.Matrices.AsSpan(0, Math.Min(place.Count, value.Matrices.Length)));
        }
        else if (place.Count > 1)
        {
            program.Set(place.Location, value.Vectors.AsSpan(0, Math.Min(place.Count, value.Vectors.Length)));
        }
        else
        {
            Write(place, value.Vector);
        }
    }

    private void Write(in ShaderInput place, Vector4 value)
    {
        switch (place.Kind)
        {
            case ShaderInputKind.Whole:
                program.Set(place.Location, (int)value.X);
                break;
            case ShaderInputKind.Float:
                program.Set(place.Location, value.X);
                break;
            case ShaderInputKind.Vector2:
                program.Set(place.Location, new Vector2(value.X, value.Y));
                break;
            case ShaderInputKind.Vector3:
                program.Set(place.Location, new Vector3(value.X, value.Y, value.Z));
                break;
            case ShaderInputKind.Vector4:
                program.Set(place.Location, value);
                break;
        }
    }
}
