namespace Zell.Engine.Content;

/// <summary>
/// Marks a plain class or struct that a content file writes inside an asset or a behaviour, as an object of its own. A copy of
/// the owner gets a copy of it.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;
