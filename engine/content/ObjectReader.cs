using System.Collections;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Content;

/// <summary>
/// Sets the public fields and properties of objects from JSON. Names may begin in lower case. Where the class of a value is
/// open, the member "type" names it. Texts that stand for something else, such as an asset, are given to the reader's owner.
/// </summary>
/// <param name="findReference">
/// Gives the object that a text stands for, or throws. Asked for assets, scene objects, their parts, and interfaces.
/// </param>
public sealed class ObjectReader(Func<Type, JsonValue, object>? findReference = null)
{
    private const string TypeMember = "type";

    private static readonly JsonSerializerOptions Plain = CreatePlainOptions();

    public T Read<T>(JsonValue json) => (T)(Read(typeof(T), json) ?? throw json.Error($"A {typeof(T).Name} is expected."));

    public object? Read(Type type, JsonValue json)
    {
        if (json.IsNull)
        {
            return type.IsValueType && Nullable.GetUnderlyingType(type) is null ? throw json.Error($"A {type.Name} is expected.") : null;
        }

        type = Nullable.GetUnderlyingType(type) ?? type;
        if (json.IsText && IsReference(type))
        {
            return findReference is null ? throw json.Error($"A {type.Name} can't be named here.") : findReference(type, json);
        }

        if (json.IsText && type.IsAssignableTo(typeof(ContentReference)))
        {
            return ContentReference.Create(type, json.AsText());
        }

        if (ItemType(type) is { } itemType)
        {
            return ReadItems(type, itemType, json.AsList());
        }

        if (json.IsObject && type.IsAssignableTo(typeof(IDictionary)) && type.GenericTypeArguments is [var key, var item] && key == typeof(string))
        {
            return ReadEntries(type, item, json);
        }

        return json.IsObject && HasMembers(type) ? ReadObject(type, json) : ReadPlain(type, json);
    }

    /// <summary>Sets what the members of the JSON object name; those in <paramref name="except"/> are the caller's own.</summary>
    public void Fill(object target, JsonValue json, params ReadOnlySpan<string> except)
    {
        var mistakes = new Mistakes();
        foreach (var (name, value) in json.Members)
        {
            if (!except.Contains(name))
            {
                mistakes.Try(() => Set(target, name, value));
            }
        }

        mistakes.Throw();
    }

    /// <summary>Makes the object that the JSON describes, of the class that its "type" names or else of the expected one.</summary>
    public object ReadObject(Type expected, JsonValue json)
    {
        var type = expected;
        var namesClass = FindMember(expected, TypeMember) is null;
        if (namesClass && json.Find(TypeMember) is { } name)
        {
            type = ContentTypes.Find(expected, name.AsText()) ?? throw name.Error($"There is no {expected.Name} '{name.AsText()}'.");
        }
        else if (expected.IsAbstract)
        {
            throw json.Error($"The '{TypeMember}' is missing: it says which {expected.Name} this is.");
        }

        if (type.GetConstructor([]) is null && !type.IsValueType)
        {
            return ReadPlain(type, json)!;
        }

        var target = Activator.CreateInstance(type)!;
        Fill(target, json, namesClass ? TypeMember : "");
        return target;
    }

    private static JsonSerializerOptions CreatePlainOptions()
    {
        var options = new JsonSerializerOptions
        {
            IncludeFields = true,
            PropertyNameCaseInsensitive = true,
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            ReadCommentHandling = JsonCommentHandling.Skip,
            AllowTrailingCommas = true,
            Converters = { new JsonStringEnumConverter(namingPolicy: null, allowIntegerValues: false), Palette.Converter },
        };
        foreach (var converter in MathsJson.Converters)
        {
            options.Converters.Add(converter);
        }

        return options;
    }

    /// <summary>What content names instead of writing it down.</summary>
    private static bool IsReference(Type type) =>
        type.IsAssignableTo(typeof(DataAsset)) || IsOfScene(type) || (type.IsInterface && ItemType(type) is null);

    private static bool IsOfScene(Type type) =>
        type == typeof(SceneObject) || type.IsAssignableTo(typeof(Transform)) || type.IsAssignableTo(typeof(Behaviour));

    private static bool HasMembers(Type type) =>
        !type.IsPrimitive && type != typeof(string) && !type.IsAssignableTo(typeof(IDictionary))
        && !MathsJson.Converters.Any(known => known.CanConvert(type));

    /// <summary>What an array, a list, or an interface that a list has, holds.</summary>
    private static Type? ItemType(Type type)
    {
        if (type.IsArray)
        {
            return type.GetElementType();
        }

        var item = type.IsGenericType ? type.GetGenericArguments()[0] : null;
        return item is not null && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
    }

    private static AuthoredMember? FindMember(Type owner, string name) =>
        Array.Find(AuthoredMember.Of(owner), member => member.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    private static string Names(AuthoredMember[] members) =>
        members.Length == 0 ? "no members" : string.Join(", ", members.Select(member => $"'{member.Name}'"));

    /// <summary>A shared part would go on pointing into the template after a copy.</summary>
    private static void RefuseLostReference(Type owner, AuthoredMember member, JsonValue json)
    {
        if (IsOfScene(member.Type) && !owner.IsAssignableTo(typeof(Behaviour)) && !AuthoredMember.IsPart(owner))
        {
            throw json.Error($"{owner.Name} refers to scene objects, so it must be marked [Authored].");
        }
    }

    private void Set(object target, string name, JsonValue value)
    {
        var member = FindMember(target.GetType(), name)
            ?? throw value.Error($"{target.GetType().Name} has no '{name}'. It has {Names(AuthoredMember.Of(target.GetType()))}.");
        RefuseLostReference(target.GetType(), member, value);
        if (value.IsNull && !member.MayBeNull)
        {
            throw value.Error($"'{name}' can't be null. Leave it out for the usual value.");
        }

        if (member.IsAboveZero && value.IsNumber && value.AsFloat() <= 0)
        {
            throw value.Error($"'{name}' must be above 0.");
        }

        try
        {
            member.Set(target, Read(member.Type, value));
        }
        catch (TargetInvocationException exception)
        {
            throw value.Error($"'{name}' is refused: {exception.InnerException!.Message}", exception.InnerException);
        }
    }

    private IList ReadItems(Type type, Type itemType, IReadOnlyList<JsonValue> list)
    {
        var (items, mistakes) = (Array.CreateInstance(itemType, list.Count), new Mistakes());
        foreach (var (place, item) in list.Index())
        {
            mistakes.Try(() => items.SetValue(Read(itemType, item) ?? throw item.Error("A list can't hold null."), place));
        }

        mistakes.Throw();
        return type.IsArray ? items : (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType), items)!;
    }

    private IDictionary ReadEntries(Type type, Type itemType, JsonValue json)
    {
        var (entries, mistakes) = ((IDictionary)Activator.CreateInstance(type)!, new Mistakes());
        foreach (var (name, value) in json.Members)
        {
            mistakes.Try(() => entries.Add(name, Read(itemType, value)));
        }

        mistakes.Throw();
        return entries;
    }

    /// <summary>Numbers, texts, enumerations, vectors, curves, records: what the system's own reader can read.</summary>
    private static object? ReadPlain(Type type, JsonValue json)
    {
        try
        {
            return JsonSerializer.Deserialize(json.Raw, type, Plain);
        }
        catch (Exception exception) when (exception is JsonException or NotSupportedException or ArgumentException or InvalidOperationException)
        {
            var line = json.Line + (int)((exception as JsonException)?.LineNumber ?? 0);
            var reason = exception is InvalidOperationException ? "it has members." : exception.Message.Split(" Path: ")[0];
            throw new ContentException(json.File, line, json.Column, Explain(type, reason), exception);
        }
    }

    private static string Explain(Type type, string reason) => type switch
    {
        { IsEnum: true } => $"This is no {type.Name}. There are {string.Join(", ", Enum.GetNames(type))}.",
        _ when type == typeof(string) => "A text is expected.",
        _ when type == typeof(bool) => "True or false is expected.",
        _ when type == typeof(float) || type == typeof(double) => "A number is expected.",
        _ when type.IsPrimitive => $"A whole number is expected ({type.Name}).",
        _ => $"This is no {type.Name}: {reason}",
    };
}
