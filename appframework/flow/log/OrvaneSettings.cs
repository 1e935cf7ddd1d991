using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>How flow machines log and record. What is under "For tools" only travels with the file.</summary>
public sealed class OrvaneSettings : DataAsset
{
    public const string SettingsAssetName = "OrvaneSettings.asset";
    public const string DefaultSettingsFolderPath = "Assets/Orvane/";
    public const string DefaultSettingsFullPath = DefaultSettingsFolderPath + SettingsAssetName;
    public const string DefaultLogsPath = DefaultSettingsFolderPath + "Logs";

    public enum LinesStyle
    {
        Curved,
        Square,
        Angled,
        Max,
    }

    /// <summary>Whether machines note what they do and save it when they end.</summary>
    public bool EnableLogging { get; set; }

    /// <summary>Whether the program's log gets a line for each event.</summary>
    public bool OutputLogs { get; set; }

    /// <summary>Whether only states that begin or end to be active get a line.</summary>
    public bool SimplifyLog { get; set; }

    public Vector4 LogHighlightColor { get; set; } = Vector4.One;

    /// <summary>The folder of the recordings within the program's data folder.</summary>
    public string LogsPath
    {
        get;
        set => field = string.IsNullOrEmpty(value) ? DefaultLogsPath : value;
    } = DefaultLogsPath;

    /// <summary>Whether recordings are text, for people, instead of packed.</summary>
    public bool SaveLogDataAsText { get; set; }

    /// <summary>How many recordings are kept.</summary>
    public int MaxNumDebugLogs { get; set; } = 20;

    // For tools.
    public string SettingsFolderPath { get; set; } = "";

    public string StatesPath { get; set; } = "";

    public string GeneratedCodePath { get; set; } = "";

    public bool UseAddessableStates { get; set; }

    public bool CreateAddresses { get; set; } = true;

    public bool LoadLatestDebugLog { get; set; } = true;

    public bool ShowTreeHeader { get; set; }

    public bool ShowTips { get; set; } = true;

    public string VersionId { get; set; } = "";

    public bool AlignByFrame { get; set; }

    public bool ColorizeLines { get; set; } = true;

    public bool SimplifyGraph { get; set; }

    public bool ShowBlackboard { get; set; } = true;

    public LinesStyle SquareLines { get; set; }

    /// <summary>The names of types that graphs may use, as the file has them.</summary>
    public List<string> RegisteredTypeNames { get; set; } = [];

    /// <summary>The types of those names. A name that nobody knows is logged and left out.</summary>
    public IReadOnlyList<Type> GetRegisteredTypes()
    {
        var types = new List<Type>();
        foreach (var name in RegisteredTypeNames)
        {
            if ((typeof(OrvaneSettings).Assembly.GetType(name) ?? Type.GetType(name)) is { } type)
            {
                types.Add(type);
            }
            else
            {
                EngineLog.Error($"Orvane: Registered type not found: '{name}'.\nAre you missing an assembly?");
            }
        }

        return types;
    }

    public void SetRegisteredTypes(IEnumerable<Type> types) => RegisteredTypeNames = [.. types.Select(type => type.AssemblyQualifiedName!)];
}
