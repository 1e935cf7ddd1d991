using System.Collections;
using System.Globalization;
using System.Reflection;
using Zell.Engine;

namespace Zell.Debugging;

/// <summary>A marked member of a living object.</summary>
public sealed class DebugMember(object owner, MemberInfo member, CMDWidget mark)
{
    public object Owner { get; } = owner;

    public CMDWidget Mark { get; } = mark;

    public string Label { get; } = mark.Label ?? member.Name;

    private Type ValueType => (member as FieldInfo)?.FieldType ?? ((PropertyInfo)member).PropertyType;

    private object? Value
    {
        get => member is FieldInfo variable ? variable.GetValue(Owner) : ((PropertyInfo)member).GetValue(Owner);
        set
        {
            if (member is FieldInfo variable)
            {
                variable.SetValue(Owner, value);
            }
            else
            {
                ((PropertyInfo)member).SetValue(Owner, value);
            }
        }
    }

    /// <summary>What the menu shows: the name, and the value if it has one.</summary>
    public string Describe() => Mark is CMDButton ? Label : string.Create(CultureInfo.InvariantCulture, $"{Label}: {Value}");

    /// <summary>What a click does: runs a method, switches a boolean, goes to the next value of an enumeration.</summary>
    public void Click()
    {
        switch (Mark)
        {
            case CMDButton:
                Run((MethodInfo)member);
                break;
            case CMDToggle:
                Value = !(bool)Value!;
                break;
            case CMDDropdown:
                var values = Enum.GetValues(ValueType);
                Value = values.GetValue((Array.IndexOf(values, Value) + 1) % values.Length);
                break;
        }
    }

    private void Run(MethodInfo method)
    {
        if (method.Invoke(Owner, BindingFlags.DoNotWrapExceptions, null, null, null) is IEnumerator steps)
        {
            Runtime.Current.Routines.Start(steps);
        }
    }
}
