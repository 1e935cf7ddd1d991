namespace Orvane.Flow;

/// <summary>Objects under names, which may also be collected in lists and maps.</summary>
internal sealed class NamedData : Dictionary<string, object?>
{
    /// <summary>Appends to the list of that name. What stood there alone becomes its first item.</summary>
    public void AddToList(string name, object? value)
    {
        if (!TryGetValue(name, out var present))
        {
            this[name] = new List<object?> { value };
        }
        else if (present is List<object?> list)
        {
            list.Add(value);
        }
        else
        {
            this[name] = new List<object?> { present, value };
        }
    }

    /// <summary>Puts a value into the map of that name, which takes the place of anything else.</summary>
    public void AddKeyed(string name, string key, object? value)
    {
        if (GetValueOrNone(name) is not Dictionary<string, object?> map)
        {
            this[name] = map = [];
        }

        map[key] = value;
    }

    public object? GetValueOrNone(string name) => TryGetValue(name, out var value) ? value : null;
}
