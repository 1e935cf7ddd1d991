using System.Collections.Concurrent;
using System.Reflection;

namespace Zell.Engine.Content;

/// <summary>A public field or property that anybody may set: what a content file can write, and what copies share.</summary>
internal sealed class AuthoredMember
{
    private static readonly ConcurrentDictionary<Type, AuthoredMember[]> Known = new();
    private static readonly ConcurrentDictionary<Type, bool> Parts = new();

    private readonly FieldInfo? fieldInfo;
    private readonly PropertyInfo? propertyInfo;

    private AuthoredMember(MemberInfo member)
    {
        fieldInfo = member as FieldInfo;
        propertyInfo = member as PropertyInfo;
        Name = member.Name;
        IsAboveZero = member.IsDefined(typeof(AboveZeroAttribute));
    }

    public string Name { get; }

    public bool IsAboveZero { get; }

    public Type Type => fieldInfo?.FieldType ?? propertyInfo!.PropertyType;

    /// <summary>Whether the class says that there may be nothing. It takes a while to find out.</summary>
    public bool MayBeNull
    {
        get
        {
            var context = new NullabilityInfoContext();
            var known = fieldInfo is null ? context.Create(propertyInfo!) : context.Create(fieldInfo);
            return known.WriteState != NullabilityState.NotNull;
        }
    }

    /// <summary>The members of a class in the order of their declaration, those of its bases first.</summary>
    public static AuthoredMember[] Of(Type type) => Known.GetOrAdd(type, Find);

    /// <summary>Whether objects of that class belong to the one that refers to them; see <see cref="AuthoredAttribute"/>.</summary>
    public static bool IsPart(Type type) => Parts.GetOrAdd(type, static type => type.IsDefined(typeof(AuthoredAttribute), inherit: true));

    public object? Get(object owner) => fieldInfo is null ? propertyInfo!.GetValue(owner) : fieldInfo.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (fieldInfo is null)
        {
            propertyInfo!.SetValue(owner, value);
        }
        else
        {
            fieldInfo.SetValue(owner, value);
        }
    }

    /// <summary>A way to set a number of that object again and again without making garbage.</summary>
    public Action<float> BindNumber(object owner) => propertyInfo is not null
        ? propertyInfo.SetMethod!.CreateDelegate<Action<float>>(owner)
        : value => fieldInfo!.SetValue(owner, value);

    private static AuthoredMember[] Find(Type type)
    {
        const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        var found = new List<AuthoredMember>();
        for (var at = type; at is not null && at != typeof(object) && at != typeof(ValueType); at = at.BaseType)
        {
            var own = at.GetMembers(Own).Where(IsSettable).Where(member => !found.Exists(known => known.Name == member.Name));
            found.InsertRange(0, own.OrderBy(member => member.MetadataToken).Select(member => new AuthoredMember(member)).ToList());
        }

        return [.. found];
    }

    private static bool IsSettable(MemberInfo member) => member switch
    {
        FieldInfo field => !field.IsInitOnly && !IsCallable(field.FieldType),
        PropertyInfo property => property.GetMethod is { IsPublic: true } && property.SetMethod is { IsPublic: true }
            && property.GetIndexParameters().Length == 0 && !IsCallable(property.PropertyType),
        _ => false,
    };

    private static bool IsCallable(Type type) => type.IsSubclassOf(typeof(Delegate));
}
