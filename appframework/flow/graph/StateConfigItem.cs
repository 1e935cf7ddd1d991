using Orvane.Core;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>A configuration value under a key, stored as text and read when it is first needed.</summary>
[Authored]
public sealed class StateConfigItem
{
    private object? value;
    private Type? type;
    private bool isRead;

    public string SerializedKey { get; set; } = "";

    /// <summary>A simple value: a text, a number with a point, true or false, the name of a member.</summary>
    public string SerializedValue { get; set; } = "";

    /// <summary>The type of the value; without one it is a text.</summary>
    public string SerializedType { get; set; } = "";

    /// <summary>An asset that is the value; then the texts don't count.</summary>
    public DataAsset? SerializedEngineObject { get; set; }

    /// <summary>The value as JSON; it counts before <see cref="SerializedValue"/>.</summary>
    public string SerializedObjString { get; set; } = "";

    public string Key => SerializedKey;

    public Type? Type
    {
        get
        {
            Read();
            return type;
        }
    }

    public object? Value
    {
        get
        {
            Read();
            return value;
        }
    }

    private void Read()
    {
        if (isRead)
        {
            return;
        }

        isRead = true;
        if (SerializedEngineObject is { } asset)
        {
            (value, type) = (asset, asset.GetType());
            return;
        }

        try
        {
            type = SerializedType.Length == 0 ? typeof(string) : SimpleTypes.Find(SerializedType);
            value = ReadTexts();
            type ??= value?.GetType();
        }
        catch (Exception exception)
        {
            EngineLog.Error($"The configuration value '{Key}' can't be read as a {SerializedType}.", exception);
        }
    }

    private object? ReadTexts()
    {
        if (SerializedObjString.Length > 0 && SerializationProvider.DeserializeObject(SerializedType, SerializedObjString) is { } built)
        {
            return built;
        }

        if (type is null)
        {
            throw new NotSupportedException("A graph can hold simple types, enumerations and types with a registered builder.");
        }

        return SerializedObjString.Length > 0 ? JsonSerializer.Deserialize(SerializedObjString, type)
            : SerializedValue.Length > 0 ? SimpleStringTypeConverter.Convert(type, SerializedValue) : null;
    }
}
