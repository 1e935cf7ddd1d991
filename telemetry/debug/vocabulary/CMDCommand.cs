using System.Reflection;
using Zell.Engine.Devices;

namespace Zell.Debugging;

/// <summary>Marks a method that developers and scripts call by its name while its object is registered with <see cref="DebugMembers"/>.</summary>
/// <param name="description">What it does.</param>
/// <param name="hiddenInList">Whether it is left out where all commands are shown.</param>
/// <param name="shortcut">A key that runs it.</param>
[AttributeUsage(AttributeTargets.Method)]
public class CMDCommand(string description = "", bool hiddenInList = false, Key shortcut = Key.None) : Attribute
{
    public string Description { get; } = description;

    public bool IsHiddenInList { get; } = hiddenInList;

    public Key Shortcut { get; } = shortcut;

    public virtual MethodInfo? MethodInfo { get; set; }

    public virtual bool IsAlias => false;
}

/// <summary>A command under another name.</summary>
public class CMDCommandAlias : CMDCommand
{
    public string AliasName { get; set; } = "";

    public override bool IsAlias => true;
}
