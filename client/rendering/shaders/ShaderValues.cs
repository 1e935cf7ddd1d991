/*
 * Keeps values in slots whose index is the property's number, each made at its first write.
 * Writing a vector or an array raises the slot's version, by which a reader can tell that what it
 * took earlier is old; a texture is stored without that.
 */
using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Values by name that every shader may read. Each has a version, so that a program takes only what changed.</summary>
internal sealed class ShaderValues
{
    private readonly List<ShaderValue?> values = [];

    public ShaderValue? this[int property] => property < values.Count ? values[property] : null;

    public void Set(int property, Vector4 value)
    {
        var at = Slot(property);
        // Version 0 means never written: without that test, a first value of zero would equal the
        // new slot's own and go unnoticed.
        if (at.Version == 0 || at.Vector != value)
        {
            at.Vector = value;
            at.Version++;
        }
    }

    public void Set(int property, ReadOnlySpan<Vector4> value)
    {
        var at = Slot(property);
        if (at.Vectors.Length != value.Length)
        {
            at.Vectors = new Vector4[value.Length];
        }

        value.CopyTo(at.Vectors);
        // Arrays are not compared, so each call counts as a change, even with equal contents.
        at.Version++;
    }

    public void Set(int property, ReadOnlySpan<Matrix4x4> value)
    {
        var at = Slot(property);
        if (at.Matrices.Length != value.Length)
        {
            at.Matrices = new Matrix4x4[value.Length];
        }

        value.CopyTo(at.Matrices);
        at.Version++;
    }

    public void Set(int property, Texture? value) => Slot(property).Texture = value;

    private ShaderValue Slot(int property)
    {
        // Property 5 in an empty list adds six nulls, at 0 to 5.
        while (values.Count <= property)
        {
            values.Add(null);
        }

        return values[property] ??= new ShaderValue();
    }
}

internal sealed class ShaderValue
{
    public Vector4 Vector;
    public Vector4[] Vectors = [];
    public Matrix4x4[] Matrices = [];
    public Texture? Texture;
    public int Version;
}
