using System.Reflection;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Settings that belong together and may differ from place to place, such as those of the fog. Its parameters are its public
/// fields of type <see cref="VolumeParameter"/>.
/// </summary>
public abstract class VolumeComponent
{
    private VolumeParameter[] parameters = [];
    private VolumeComponent? owner;

    /// <summary>Off, it is as if the volume did not have the component.</summary>
    public bool Active { get; set; } = true;

    /// <summary>Always in the same order for the same class.</summary>
    internal VolumeParameter[] Parameters
    {
        get
        {
            if (owner != this)   // a copy starts with the list of its original
            {
                owner = this;
                parameters =
                [
                    .. GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
                        .Where(member => member.FieldType.IsAssignableTo(typeof(VolumeParameter)))
                        .OrderBy(member => member.Name, StringComparer.Ordinal)
                        .Select(member => (VolumeParameter)member.GetValue(this)!),
                ];
            }

            return parameters;
        }
    }

    /// <summary>Whether these values have any effect. What is always felt where a volume has it need not say so.</summary>
    public virtual bool IsActive() => true;
}
