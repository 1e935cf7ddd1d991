using System.Runtime.Serialization;

namespace Orvane.Flow;

/// <summary>Events in the order in which they came.</summary>
public sealed class LogRecord
{
    [DataMember(Name = "m_directives")]
    public List<LogEventDirective> Directives = [];

    [DataMember(Name = "m_transitions")]
    public List<LogEventTransition> Transitions = [];

    public void Add(LogRecord other)
    {
        Directives.AddRange(other.Directives);
        Transitions.AddRange(other.Transitions);
    }

    public void Clear()
    {
        Directives.Clear();
        Transitions.Clear();
    }

    /// <summary>The last transition up to a time.</summary>
    public LogEventTransition? FindTransition(float time) => Transitions.FindLast(transition => transition.TimeStamp <= time);

    /// <summary>The last directive of a kind up to a time.</summary>
    public LogEventDirective? FindDirective(float time, State.Directive directive) =>
        Directives.FindLast(known => known.Directive == directive && known.TimeStamp <= time);
}
