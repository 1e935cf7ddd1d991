/*
 * Draws a debug window over the running game, from which engineers switch profiles, edit their
 * values and fake load. The constructor hooks Draw into the debug canvas and registers the buttons
 * that open and close the window; Dispose undoes both. The gui is immediate: each pass draws
 * everything anew, and a button reports its press from the very call that draws it, so input is
 * handled in the middle of drawing. Edits go straight into the live profile and group objects,
 * followed by ApplyProfileInUse to make them count.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Quality;

/// <summary>
/// For engineers: which profile is in use and why, and every value of it, to be changed while the game runs. Changes last until the
/// program ends.
/// </summary>
public sealed class QualityPanel : IDisposable
{
    private static readonly Vector2 Corner = new(460, 8);

    private readonly Runtime runtime;
    private readonly ProfileManager manager;
    /// <summary>
    /// Which kind of group has its values listed. It is kept as a type, not as a group, so the
    /// choice survives a change of profile.
    /// </summary>
    private Type shown = typeof(GeneralScalingGroup);
    private bool isOpen;
    private bool isSmall;

    public QualityPanel(Runtime runtime)
    {
        (this.runtime, manager) = (runtime, ProfileManager.instance);
        runtime.Canvases.Debug.Drawing += Draw;
        DebugMembers.Current.Add(this);
    }

    /// <summary>
    /// This and the next property are opposites, so just one of the two buttons is visible at a
    /// time.
    /// </summary>
    public bool IsShowIngameUIButtonVisible => !isOpen;

    public bool IsHideIngameUIButtonVisible => isOpen;

    [CMDButton(
        "Show Ingame UI", 279, ProfileManagerCommands.GroupPath, closeConsoleAfterClick: true, isVisibleFunc: nameof(IsShowIngameUIButtonVisible))]
    public void ShowIngameUI() => isOpen = true;

    [CMDButton("Hide Ingame UI", 286, ProfileManagerCommands.GroupPath, isVisibleFunc: nameof(IsHideIngameUIButtonVisible))]
    public void HideIngameUI() => isOpen = false;

    public void Dispose()
    {
        runtime.Canvases.Debug.Drawing -= Draw;
        DebugMembers.Current.Remove(this);
    }

    /// <summary>
    /// Invariant culture, so that a fraction has a point on each machine.
    /// </summary>
    private static string TextOf(object value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    private void Draw(ImmediateGui gui)
    {
        // Without a configuration or a profile in use nothing is drawn, yet isOpen stays set, so
        // the window appears as soon as both exist.
        if (!isOpen || manager is not { config: { } config, profileInUse: { } profile })
        {
            return;
        }

        gui.MoveTo(Corner);
        gui.BeginBox();
        gui.BeginRow();
        // A press flips the flag, no press leaves it. The button's text was chosen before the
        // press, so it changes with the next pass.
        isSmall ^= gui.Button(isSmall ? "+" : "_", 22);
        // Closing counts from the next pass; this one is drawn to its end, so that each begun box
        // and row gets its End.
        isOpen = !gui.Button("x", 22);
        gui.Label($"Condition Met: {manager.GetConditionMetForDevice()?.Name}");
        gui.End();
        gui.Label(string.Create(CultureInfo.InvariantCulture, $"Frame Budget: {manager.frameBudget:0.0} ms"));
        DrawLoad(gui);
        if (!isSmall)
        {
            DrawProfile(gui, config, profile);
        }

        gui.End();
    }

    private void DrawProfile(ImmediateGui gui, ProfileManagerConfiguration config, Profile profile)
    {
        gui.BeginRow();
        gui.Label("Profile");
        foreach (var other in config.profiles)
        {
            if (gui.Button(other == profile ? $"[{other.Name}]" : other.Name))
            {
                // The rest of this pass still works with the old profile, since the parameter does
                // not change; the next pass shows the new one.
                manager.profileInUse = other;
            }
        }

        gui.End();
        DrawParent(gui, config, profile);
        var groups = profile.GetScalingGroupsRecursively();
        gui.BeginRow();
        foreach (var group in groups)
        {
            var name = group.GetType().Name.Replace("ScalingGroup", "", StringComparison.Ordinal);
            // The class name without "ScalingGroup" serves as the tab's text, with brackets around
            // the shown one: GeneralScalingGroup becomes [General].
            shown = gui.Button(group.GetType() == shown ? $"[{name}]" : name) ? group.GetType() : shown;
        }

        gui.End();
        DrawAlternatives(gui, config, profile);
        // The profile and those it builds on may have no group of the shown kind; then no values
        // are listed.
        if (groups.Find(group => group.GetType() == shown) is { } chosen)
        {
            foreach (var field in ScalingGroup.GetScalingGroupParametersForType(shown))
            {
                DrawValue(gui, profile, chosen, field);
            }
        }
    }

    /// <summary>Other groups of the shown kind, to take the place of the profile's own.</summary>
    private void DrawAlternatives(ImmediateGui gui, ProfileManagerConfiguration config, Profile profile)
    {
        gui.BeginRow();
        foreach (var other in config.scalingGroups)
        {
            // The type is tested first, so groups of other kinds get no button.
            if (other.GetType() == shown && gui.Button(profile.Find(shown) == other ? $"[{other.Name}]" : other.Name))
            {
                profile.SetScalingGroup(other);
                manager.ApplyProfileInUse();
            }
        }

        gui.End();
    }

    /// <summary>The load can be changed by hand, to see what the adjustment does.</summary>
    private void DrawLoad(ImmediateGui gui)
    {
        gui.BeginRow();
        foreach (var processor in (ReadOnlySpan<ProcessorType>)[ProcessorType.CPU, ProcessorType.GPU])
        {
            gui.Label($"{processor} Status: {manager.GetMobileStatus(processor)}");
            if (gui.Button("-"))
            {
                manager.ChangeMobileStatus(processor, -1);
            }

            if (gui.Button("+"))
            {
                manager.ChangeMobileStatus(processor, 1);
            }
        }

        gui.End();
    }

    /// <summary>A parent whose own chain leads back here would never end.</summary>
    private void DrawParent(ImmediateGui gui, ProfileManagerConfiguration config, Profile profile)
    {
        gui.BeginRow();
        gui.Label("Builds on");
        foreach (var other in config.profiles)
        {
            if (!other.BuildsOn(profile) && gui.Button(other == profile.baseProfile ? $"[{other.Name}]" : other.Name))
            {
                profile.baseProfile = other;
                manager.ApplyProfileInUse();
            }
        }

        gui.End();
    }

    private void DrawValue(ImmediateGui gui, Profile profile, ScalingGroup group, FieldInfo field)
    {
        // The cast holds because GetScalingGroupParametersForType returns only fields of this
        // type.
        var value = (ScalingGroupValue)field.GetValue(group)!;
        gui.BeginRow();
        if (gui.Button(value.overrideState ? "x" : "  ", 22))
        {
            value.overrideState ^= true;
            manager.ApplyProfileInUse();
        }

        // If the profile itself finds another group or none for this type, the listed one came
        // from a profile it builds on. Values are edited in place, so a change here reaches each
        // profile that uses that same group.
        var isInherited = profile.Find(group.GetType()) != group;
        gui.Label(isInherited ? $"{field.Name} (of {profile.baseProfile?.Name})" : field.Name);
        // An unset value has no effect, so it offers no buttons until the box before it is ticked.
        if (!value.overrideState)
        {
            gui.Label("not set here");
        }
        else if (Change(gui, value.GetObjectValue()) is { } changed)
        {
            value.SetObjectValue(changed);
            manager.ApplyProfileInUse();
        }

        if (manager.actionGroup.Find(group.GetType()) is { } lower && field.GetValue(lower) is ScalingGroupValue { overrideState: true } over)
        {
            // Mirrors ValueSource.Get, where a float of the adjustment is a factor and another
            // kind a limit: 0.7 reads "x 0.7", while an enum or whole number reads "at most".
            gui.Label(over.GetObjectValue() is float factor ? $"x {TextOf(factor)}" : $"at most {TextOf(over.GetObjectValue())}");
        }

        gui.End();
    }

    /// <summary>The new value, if somebody has just changed it.</summary>
    private static object? Change(ImmediateGui gui, object value)
    {
        if (value is bool or Enum)
        {
            var all = value is bool ? [false, true] : Enum.GetValues(value.GetType()).Cast<object>().ToArray();
            // Each press moves on by one and wraps at the end: true sits at index 1, and (1 + 1) %
            // 2 leads back to false. IndexOf compares boxed values by content, so it finds them.
            return gui.Button(TextOf(value)) ? all[(Array.IndexOf(all, value) + 1) % all.Length] : null;
        }

        // Used for fractions, whose step depends on their size: up to 4 it is 0.05, above that 5.
        // So 0.3 goes to 0.35 and 10 to 15; rounding to two places keeps float errors from piling
        // up.
        var number = Convert.ToSingle(value, CultureInfo.InvariantCulture);
        // Both buttons are drawn before either is tested, so a press on the first does not make
        // the second vanish for a pass.
        var (less, more) = (gui.Button("-"), gui.Button("+"));
        gui.Label(TextOf(value));
        if (!less && !more)
        {
            return null;
        }

        return value is int whole
            ? whole + (more ? 1 : -1)
            : MathF.Round(number + ((more ? 1 : -1) * (MathF.Abs(number) > 4 ? 5 : 0.05f)), 2);
    }
}
