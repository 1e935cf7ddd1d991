using System.Globalization;
using System.Text.Json;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;

namespace Zell.Engine.Storage;

/// <summary>The player's small choices, by name. Changes are on the disk within seconds, and when the program ends.</summary>
public sealed class Preferences
{
    private const string FileName = "preferences.json";
    private const double SecondsBetweenWrites = 2;

    private static readonly JsonSerializerOptions Layout = new() { WriteIndented = true };

    private readonly Func<DataFolder> folder;
    private readonly FrameTime time;
    private SortedDictionary<string, string>? values;
    private double nextWrite;
    private bool isChanged;
    private bool hasFailed;

    internal Preferences(Func<DataFolder> folder, FrameLoop loop, FrameTime time)
    {
        (this.folder, this.time) = (folder, time);
        loop.Append(FramePhase.Render, typeof(Preferences), SaveNowAndThen);
    }

    private SortedDictionary<string, string> Values => values ??= Read();

    public bool Has(string name) => Values.GetValueOrDefault(name) is not null;

    public string GetText(string name, string otherwise = "") => Values.GetValueOrDefault(name) ?? otherwise;

    public void SetText(string name, string value)
    {
        if (!Values.TryGetValue(name, out var old) || old != value)
        {
            Values[name] = value;
            isChanged = true;
        }
    }

    /// <summary>The number stored under the name; the other one if there is none, or a text that is no number.</summary>
    public float GetNumber(string name, float otherwise = 0) =>
        float.TryParse(GetText(name), CultureInfo.InvariantCulture, out var number) ? number : otherwise;

    public void SetNumber(string name, float value) => SetText(name, value.ToString(CultureInfo.InvariantCulture));

    public void Remove(string name) => isChanged |= Values.Remove(name);

    public void Save()
    {
        if (!isChanged)
        {
            return;
        }

        try
        {
            folder().Write(FileName, JsonSerializer.Serialize(values, Layout));
            isChanged = hasFailed = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // It is tried again and again, as a full disk may be emptied; the log needs to hear of it once.
            if (!hasFailed)
            {
                EngineLog.Error("The preferences can't be saved.", exception);
            }

            hasFailed = true;
        }
    }

    /// <summary>Forgets what was read, as the data folder is another one now.</summary>
    internal void ReadAgain()
    {
        Save();
        values = null;
    }

    private void SaveNowAndThen()
    {
        if (isChanged && time.RealTimeSinceStart >= nextWrite)
        {
            nextWrite = time.RealTimeSinceStart + SecondsBetweenWrites;
            Save();
        }
    }

    private SortedDictionary<string, string> Read()
    {
        try
        {
            return folder().ReadText(FileName) is { } text ? Parse(text) : [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"The preferences can't be read and start anew: {exception.Message}");
            return [];
        }
    }

    private SortedDictionary<string, string> Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<SortedDictionary<string, string>>(text) ?? [];
        }
        catch (JsonException exception)
        {
            // Somebody edited them; what is left may still be mended by hand.
            EngineLog.Warning($"The preferences are damaged and start anew; the old ones stand beside them: {exception.Message}");
            folder().SetAside(FileName);
            return [];
        }
    }
}
