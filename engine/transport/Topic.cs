namespace Zell.Engine.Transport;

/// <summary>What a number in an adaptive message is about. What is usual in one topic is rare in another, so each learns by itself.</summary>
public enum Topic
{
    /// <summary>Answers to yes or no.</summary>
    Marks,

    /// <summary>Whose record follows, and what it is built on.</summary>
    Heads,

    /// <summary>What mostly stays as it was.</summary>
    States,

    /// <summary>Speeds and places of what moves.</summary>
    Motions,
}
