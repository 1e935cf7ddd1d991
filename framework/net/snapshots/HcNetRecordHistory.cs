using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>The numbers of the two newest records that both ends have of an entity.</summary>
/// <param name="newest">Those of the newest.</param>
/// <param name="older">Those of the one before; nothing without it.</param>
internal readonly ref struct HcNetRecordHistory(ReadOnlySpan<int> newest, ReadOnlySpan<int> older)
{
    private readonly ReadOnlySpan<int> older = older;

    internal ReadOnlySpan<int> Newest { get; } = newest;

    /// <summary>The topic of a number, or the one behind it if the number was changing.</summary>
    internal Topic TopicOf(Topic topic, int place) => older.IsEmpty || older[place] != Newest[place] ? topic + 1 : topic;
}
