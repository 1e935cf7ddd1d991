using System.Globalization;
using System.Numerics;
using System.Runtime.Serialization;

namespace Orvane.Flow;

public enum LogEventFormat
{
    /// <summary>For the program's log: begins with the framework's name.</summary>
    Console,

    /// <summary>For a viewer of recordings.</summary>
    Debugger,
}

/// <summary>Something that happened to a state. Recordings are made of these, so the names in them last.</summary>
public abstract class LogEvent
{
    [DataMember(Name = "m_stateId")]
    public string StateId = "";

    [DataMember(Name = "m_stateName")]
    public string StateName = "";

    /// <summary>Real seconds since the program's start.</summary>
    [DataMember(Name = "m_timeStamp")]
    public float TimeStamp;

    [DataMember(Name = "m_frameStamp")]
    public int FrameStamp;

    protected LogEvent()
    {
    }

    protected LogEvent(string stateName, string stateId, float timestamp, int frameStamp)
    {
        StateName = stateName;
        StateId = stateId;
        TimeStamp = timestamp;
        FrameStamp = frameStamp;
    }

    /// <summary>The event as a line whose changing parts stand out in a colour.</summary>
    public string ToString(Vector4 highlightColor, LogEventFormat format)
    {
        var prefix = format == LogEventFormat.Console ? $"{Utils.Colorize("Orvane:", highlightColor)} " : "";
        var frame = Utils.Colorize(FrameStamp.ToString(CultureInfo.InvariantCulture), highlightColor);
        var time = Utils.Colorize(TimeStamp.ToString(CultureInfo.InvariantCulture), highlightColor);
        return $"{prefix}State {Utils.Colorize(StateName, highlightColor)} {Describe(highlightColor)} [frame: {frame}, time: {time}]";
    }

    private protected abstract string Describe(Vector4 highlightColor);
}

/// <summary>A state was told to do something.</summary>
public sealed class LogEventDirective : LogEvent
{
    [DataMember(Name = "m_directive")]
    public State.Directive Directive;

    [DataMember(Name = "m_pointName")]
    public string PointName = "";

    [DataMember(Name = "m_point")]
    public int Point;

    public LogEventDirective(
        string stateName, string stateId, float timestamp, int frameStamp, State.Directive directive, int portIndex, string pointName)
        : base(stateName, stateId, timestamp, frameStamp)
    {
        Directive = directive;
        Point = portIndex;
        PointName = pointName;
    }

    internal LogEventDirective()
    {
    }

    private protected override string Describe(Vector4 highlightColor)
    {
        var directive = Utils.Colorize(Directive.ToString(), highlightColor);
        var point = Utils.Colorize(Point.ToString(CultureInfo.InvariantCulture), highlightColor);
        return $"received directive {directive} on Point {point}:'{Utils.Colorize(PointName, highlightColor)}'";
    }
}

/// <summary>A state went from one status to another.</summary>
public sealed class LogEventTransition : LogEvent
{
    [DataMember(Name = "m_oldState")]
    public string OldState = "";

    [DataMember(Name = "m_newState")]
    public string NewState = "";

    public LogEventTransition(string stateName, string stateId, float timestamp, int frameStamp, string oldState, string newState)
        : base(stateName, stateId, timestamp, frameStamp)
    {
        OldState = oldState;
        NewState = newState;
    }

    internal LogEventTransition()
    {
    }

    private protected override string Describe(Vector4 highlightColor) =>
        $"transitioned from {Utils.Colorize(OldState, highlightColor)} to {Utils.Colorize(NewState, highlightColor)}";
}
