using System.Text.Json;
using System.Text.Json.Serialization;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>The colours of the interface. A deep one is the lip of a key, and text on paper where the face is too light.</summary>
public static class Palette
{
    /// <summary>The main key and the player's own side.</summary>
    public static readonly Color Tangerine = Color.Hex(0xFF7A2F);
    public static readonly Color TangerineDeep = Color.Hex(0xB5460A);

    /// <summary>The other side, and deep the text field that is written in.</summary>
    public static readonly Color Azure = Color.Hex(0x1FA8E0);
    public static readonly Color AzureDeep = Color.Hex(0x0B6A96);

    /// <summary>Coins and what costs them. Never as text on paper.</summary>
    public static readonly Color Gold = Color.Hex(0xFFC933);
    public static readonly Color GoldDeep = Color.Hex(0xB97F00);

    public static readonly Color Good = Color.Hex(0x57C26B);
    public static readonly Color GoodDeep = Color.Hex(0x1F7A35);
    public static readonly Color Danger = Color.Hex(0xE8413C);
    public static readonly Color DangerDeep = Color.Hex(0xA3211D);
    public static readonly Color Rare = Color.Hex(0x8E5BE8);
    public static readonly Color RareDeep = Color.Hex(0x5B31AE);

    /// <summary>Cards and plain keys.</summary>
    public static readonly Color Paper = Color.Hex(0xFFF8EC);
    public static readonly Color PaperShade = Color.Hex(0xEADDC6);
    public static readonly Color PaperDeep = Color.Hex(0xCDBB98);

    /// <summary>Text and dark surfaces.</summary>
    public static readonly Color Ink = Color.Hex(0x1F2440);
    public static readonly Color InkRaised = Color.Hex(0x343B66);
    public static readonly Color InkDeep = Color.Hex(0x12162B);

    /// <summary>Quiet text, on paper and on ink.</summary>
    public static readonly Color QuietOnPaper = Color.Hex(0x565C7C);
    public static readonly Color QuietOnInk = Color.Hex(0xC3C8E2);

    public static readonly Color Disabled = Color.Hex(0xA9ADC2);
    public static readonly Color DisabledDeep = Color.Hex(0x868BA6);

    /// <summary>What lies between text and a 3D picture.</summary>
    public static readonly Color Glass = Ink.WithAlpha(0.88f);

    /// <summary>What lies behind a popup.</summary>
    public static readonly Color Scrim = Ink.WithAlpha(0.7f);

    public static readonly Color Shadow = Ink.WithAlpha(0.27f);

    private static readonly Dictionary<string, Color> Names = typeof(Palette).GetFields()
        .ToDictionary(field => field.Name, field => (Color)field.GetValue(null)!);

    /// <summary>How colours stand in content: by their names here, or else as "#FF7A2F".</summary>
    internal static JsonConverter<Color> Converter { get; } = new PaletteConverter();

    private sealed class PaletteConverter : JsonConverter<Color>
    {
        public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String && reader.GetString() is not ['#', ..] and { } name
                ? Names.TryGetValue(name, out var color) ? color : throw new JsonException($"There is no colour '{name}'. There are {string.Join(", ", Names.Keys)}.")
                : JsonSerializer.Deserialize<Color>(ref reader);

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value);
    }
}
