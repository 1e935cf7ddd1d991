using System.Reflection;
using Zell.Engine.Maths;

namespace Zell.Debugging;

/// <summary>A method without parameters, as a button.</summary>
/// <param name="displayText">What stands there; else the method's name.</param>
/// <param name="order">Its place in the group; equal ones stand as declared.</param>
/// <param name="groupPath">The group, with those around it: "/Quality/Shadows".</param>
/// <param name="closeConsoleAfterClick">Whether the menu makes room for what happens then.</param>
/// <param name="isVisibleFunc">The name of a boolean member that decides whether it is shown.</param>
/// <param name="context">What it belongs to.</param>
public class CMDButton(
    string? displayText = null, int order = 0, string? groupPath = null, bool closeConsoleAfterClick = false,
    string? isVisibleFunc = null, string? context = null) : CMDWidget(order, groupPath, isVisibleFunc, context)
{
    public string? text { get; private set; } = displayText;

    public Color? buttonTint { get; private set; }

    public bool closeConsoleAfterClick { get; } = closeConsoleAfterClick;

    internal MethodInfo? Method { get; set; }

    public void Init(string? displayText, Color? buttonTint) => (text, this.buttonTint) = (displayText, buttonTint);

    /// <summary>Does what the button is for.</summary>
    internal virtual object? Click() => Method!.Invoke(ObjectInstance, BindingFlags.DoNotWrapExceptions, null, null, null);
}

/// <summary>A button that runs a command line.</summary>
/// <param name="commandToRun">The name of a command, and its arguments.</param>
/// <param name="displayText">What stands there.</param>
/// <param name="groupPath">The group, with those around it.</param>
public sealed class CMDButtonAlias(string commandToRun, string displayText, string? groupPath = null)
    : CMDButton(displayText, order: 143, groupPath)
{
    public string CommandToRun { get; } = commandToRun;

    internal override object? Click() => DebugMembers.Current.Execute(CommandToRun);
}
