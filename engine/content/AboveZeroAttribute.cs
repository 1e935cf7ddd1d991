namespace Zell.Engine.Content;

/// <summary>
/// Marks a number that must be above 0, such as a time by which something is divided. A content file that says otherwise is faulty.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AboveZeroAttribute : Attribute;
