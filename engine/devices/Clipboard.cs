namespace Zell.Engine.Devices;

/// <summary>The text that was copied last. The desktop layer puts the system's own clipboard in its place.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
