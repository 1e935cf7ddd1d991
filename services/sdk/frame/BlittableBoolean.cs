namespace Zell.Vantor;

/// <summary>A boolean as it lies in the records of the SDK.</summary>
public readonly record struct BlittableBoolean(byte byteValue)
{
    public static explicit operator BlittableBoolean(bool value) => new(value ? (byte)1 : (byte)0);

    public static implicit operator bool(BlittableBoolean value) => value.byteValue != 0;
}
