/*
 * Turns the registered widgets and commands into the groups that the menu draws. Build picks a
 * view for each mark through Make and files it under its path, creating groups at first mention.
 * Clicks on widget buttons come back through Click and Answer, while command buttons run by name
 * through DebugMembers.
 */
using Zell.Engine;

namespace Zell.Debugging;

/// <summary>Makes the menu of what is marked now: a group for each path, and one for the commands.</summary>
internal static class MenuBuilder
{
    private const string General = "General";
    private const float FastestTime = 2;

    /// <param name="members">What is marked.</param>
    /// <param name="isExpanded">Whether a group was open.</param>
    /// <param name="close">Closes the menu.</param>
    internal static Dictionary<string, CommandGroupUI> Build(DebugMembers members, Func<string, bool> isExpanded, Action close)
    {
        var groups = new Dictionary<string, CommandGroupUI>();
        Group(General).children.Add(MakeTimeScale());
        foreach (var widget in members.Widgets)
        {
            if (Make(widget, close) is { } view)
            {
                // Kept as a question rather than an answer, so visibility can change without a
                // rebuild.
                view.IsVisible = () => widget.IsShown;
                Group(widget.AbsolutePath).children.Add(view);
            }
        }

        foreach (var command in members.Commands.Where(command => !command.Mark.IsHiddenInList))
        {
            // Only commands without parameters can run from a click; the others appear as text
            // with their usage.
            Group("Commands").children.Add(command.ParameterCount == 0
                ? new CommandButtonUI(command.Help, () => members.ExecuteAndTell(command.Name))
                : new CommandTextUI(command.Help));
        }

        return groups;

        CommandGroupUI Group(string path)
        {
            // "/Quality/Shadows" becomes "Quality/Shadows"; an empty path or a lone "/" goes to
            // General.
            var name = path.Trim('/') is { Length: > 0 } own ? own : General;
            if (!groups.TryGetValue(name, out var group))
            {
                groups.Add(name, group = new CommandGroupUI(name, isExpanded(name)));
            }

            return group;
        }
    }

    /// <summary>Step routines go on to the menu; the rest is for the log.</summary>
    private static object? Answer(object? answer)
    {
        // Follow would start a step routine itself, so one is only returned here, for the button
        // to pass on.
        if (answer is not System.Collections.IEnumerator)
        {
            DebugMembers.Follow(answer);
        }

        return answer;
    }

    private static CommandWidgetUI? Make(CMDWidget widget, Action close)
    {
        switch (widget)
        {
            case CMDButton button:
                var view = new CommandButtonUI(button.text ?? button.Method!.Name, () => Click(button, close));
                if (button.buttonTint is { } tint)
                {
                    view.SetTint(tint);
                }

                return view;
            case CMDToggle toggle:
                return new CommandToggleUI(NameOf(toggle), toggle, value => toggle.Write(value));
            // A dropdown on a plain number fails this pattern and falls to the label below.
            // CMDValue has to stay after the kinds derived from it, or it would catch them all.
            case CMDDropdown { ValueType: { IsEnum: true } type } dropdown:
                var choice = new CommandDropdownUI(NameOf(dropdown), dropdown, value => dropdown.Write(Enum.ToObject(type, value)));
                // Both calls sort by the unsigned size of the values, so numbers and names pair up
                // by index. A value that doesn't fit an int throws.
                choice.SetOptions([.. Enum.GetValuesAsUnderlyingType(type).Cast<object>().Select(Convert.ToInt32)], Enum.GetNames(type));
                return choice;
            case CMDValue value:
                return new CommandLabelUI(NameOf(value), value);
            default:
                return null;
        }

        static string NameOf(CMDValue value) => value.label ?? value.Member!.Name;
    }

    private static object? Click(CMDButton button, Action close)
    {
        // Closed before the method runs, so whatever it shows isn't covered by the menu.
        if (button.closeConsoleAfterClick)
        {
            close();
        }

        return Answer(button.Click());
    }

    private static CommandSliderUI MakeTimeScale()
    {
        // The slider writes through the command, so its changes are range-checked and logged too.
        var slider = new CommandSliderUI("Time scale", () => Runtime.Current.Time.TimeScale, CMDDefaultCommands.AppSpeedSet);
        slider.SetSliderParams(0, FastestTime, wholeNumbers: false);
        return slider;
    }
}
