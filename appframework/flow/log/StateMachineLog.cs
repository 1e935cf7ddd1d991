using System.Numerics;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>Takes the events of a machine: all go to the recorder, some as lines to the program's log.</summary>
/// <param name="highlightColor">The colour of what changes from line to line.</param>
/// <param name="outputLog">Whether lines are written.</param>
/// <param name="simplifyLog">Whether only states that begin or end to be active get a line.</param>
public sealed class StateMachineLog(Vector4 highlightColor, bool outputLog, bool simplifyLog)
{
    public void AddLogEventTransition(LogEventTransition newEvent)
    {
        DebuggerController.Instance.UpdateLogTransition(newEvent);
        if (outputLog && (!simplifyLog || newEvent.NewState == "Active" || newEvent.OldState == "Active"))
        {
            EngineLog.Info(newEvent.ToString(highlightColor, LogEventFormat.Console));
        }
    }

    public void AddLogEventDirective(LogEventDirective newEvent)
    {
        DebuggerController.Instance.UpdateLogDirective(newEvent);
        if (outputLog && !simplifyLog)
        {
            EngineLog.Info(newEvent.ToString(highlightColor, LogEventFormat.Console));
        }
    }
}
