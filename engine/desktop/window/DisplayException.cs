namespace Zell.Engine.Desktop;

/// <summary>There can be no window with graphics on this machine. The message is for whoever sits in front of it.</summary>
public sealed class DisplayException(string message) : Exception(message);
