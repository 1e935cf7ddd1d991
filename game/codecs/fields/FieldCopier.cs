using System.Runtime.CompilerServices;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>
/// Copies fields of components into a record, or the record's values back into the components. So a kind lists only once what
/// travels.
/// </summary>
public readonly struct FieldCopier(bool isSaving, HcNetReferenceResolver references)
{
    public void Copy<TField, TRecorded>(ref TField field, ref TRecorded recorded) where TRecorded : IRecorded<TRecorded, TField>
    {
        if (isSaving)
        {
            recorded = TRecorded.Of(field);
        }
        else
        {
            field = recorded.Value;
        }
    }

    /// <summary>
    /// Copies a timer. It runs on from what was recorded: rules act when a timer reaches a limit, and must do so in the same tick on a
    /// server and on its clients.
    /// </summary>
    public void Copy(ref float field, ref FixedTime recorded)
    {
        if (isSaving)
        {
            recorded = FixedTime.Of(field);
        }

        field = recorded.Value;
    }

    public void Copy(ref int field, ref int recorded)
    {
        if (isSaving)
        {
            recorded = field;
        }
        else
        {
            field = recorded;
        }
    }

    public void Copy(ref uint field, ref int recorded) => Copy(ref Unsafe.As<uint, int>(ref field), ref recorded);

    public void CopyEnum<TEnum>(ref TEnum field, ref int recorded) where TEnum : unmanaged, Enum =>
        Copy(ref Unsafe.As<TEnum, int>(ref field), ref recorded);

    public void Copy(ref byte field, ref int recorded)
    {
        if (isSaving)
        {
            recorded = field;
        }
        else
        {
            field = unchecked((byte)recorded);
        }
    }

    public void Copy(ref bool field, ref int recorded)
    {
        if (isSaving)
        {
            recorded = field ? 1 : 0;
        }
        else
        {
            field = recorded > 0;
        }
    }

    public void Copy(ref HcNetEntityReference field, ref HcNetEntityReference recorded)
    {
        if (isSaving)
        {
            recorded = references.Resolve(field);
        }
        else
        {
            field = references.Resolve(recorded);
        }
    }
}
