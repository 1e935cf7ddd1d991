/*
 * Answers which speed tier this machine has, from the preferences if they hold an answer for it,
 * otherwise from a database that is loaded first. RequestTier makes that choice; after a load
 * Detect has TierDetection search, tells the caller and saves a name that was found. Name, way of
 * detection and machine are saved together, and the next request checks them.
 */
using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Performance.TierDetectionModule;

/// <summary>Finds out how fast the machine is, and remembers it.</summary>
public sealed class PerformanceTierDetector : DataAsset
{
    private const string TierName = "PerformanceTierSave";
    private const string DetectionTierType = "PerformanceDetectionTierTypeSave";

    /// <summary>What the answer is about: whoever gets another graphics card is looked up anew.</summary>
    private const string Machine = "PerformanceTierMachine";

    public ContentReference<Base> databaseRef { get; set; } = new("");

    private static string CurrentMachine => $"{Runtime.Current.Device.Model}, {Runtime.Current.Device.GraphicsName}";

    /// <summary>The hash that databases are made with.</summary>
    public static int GetDeterministicHashCode(string text)
    {
        // The products outgrow an int and have to wrap around; in a checked context they would
        // throw. The result is the same in each run, unlike that of string.GetHashCode, so it can
        // be compared with stored hashes.
        unchecked
        {
            // Characters at even positions go into one half and those at odd positions into the
            // other: of "abc", a and c go into even, b into odd.
            var (even, odd) = (352654597, 352654597);
            for (var i = 0; i < text.Length; i += 2)
            {
                even = (even * 33) ^ text[i];
                if (i + 1 < text.Length)
                {
                    odd = (odd * 33) ^ text[i + 1];
                }
            }

            return even + (odd * 1566083941);
        }
    }

    /// <summary>
    /// An index past the list gives null, which is how NoTier (255) turns into no name with a list
    /// of usual length.
    /// </summary>
    public static string? GetTierNameByIndex(Base database, byte index) => index < database.names.Length ? database.names[index] : null;

    /// <summary>The answer comes once, in a later frame.</summary>
    public void RequestTier(TierCallback callback)
    {
        var preferences = Runtime.Current.Preferences;
        var stored = preferences.GetText(TierName);
        var type = (DetectionType)preferences.GetNumber(DetectionTierType, (int)DetectionType.ProblemWithDatabase);
        // A saved answer doesn't count if the machine differs or the database has yet to be
        // downloaded.
        var isNew = preferences.GetText(Machine) != CurrentMachine || Runtime.Current.Content.NeedsDownload(databaseRef, typeof(Base));
        if (isNew || stored.Length == 0)
        {
            Runtime.Current.Content.Load<Base>(databaseRef).Completed += load => Detect(load, callback);
        }
        else
        {
            // Posted rather than called, so that the callback doesn't run before RequestTier
            // returns.
            Runtime.Current.Post(() => callback(stored, type));
        }
    }

    /// <summary>Forgets the answer.</summary>
    public void ResetTier()
    {
        // The saved machine may stay, since an empty tier name is enough to make RequestTier
        // detect again.
        var preferences = Runtime.Current.Preferences;
        preferences.Remove(TierName);
        preferences.Remove(DetectionTierType);
        preferences.Save();
    }

    public void SaveTierAsCurrent(string tier, DetectionType detectionType)
    {
        var preferences = Runtime.Current.Preferences;
        preferences.SetText(TierName, tier);
        preferences.SetNumber(DetectionTierType, (int)detectionType);
        preferences.SetText(Machine, CurrentMachine);
        preferences.Save();
    }

    private void Detect(LoadOperation<Base> load, TierCallback callback)
    {
        if (load.Result is not { } database)
        {
            callback(null, DetectionType.ProblemWithDatabase);
            return;
        }

        var device = Runtime.Current.Device;
        var (tier, type) = TierDetection.Detect(database, device.Model, device.GraphicsName);
        var name = GetTierNameByIndex(database, tier);
        callback(name, type);
        // An unknown machine isn't saved, so the next request looks it up again.
        if (!string.IsNullOrEmpty(name))
        {
            SaveTierAsCurrent(name, type);
        }

        load.Release();
    }
}
