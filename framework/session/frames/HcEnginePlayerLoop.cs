using System.Text;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Loop;

namespace Zell.Halcyon.Session;

/// <summary>Hooks sessions into the frame loop, which is all that drives them.</summary>
public static class HcEnginePlayerLoop
{
    /// <summary>
    /// A session updates and simulates before everything that is in the frame already, and presents after it. Of two sessions
    /// the later one therefore simulates first and presents last.
    /// </summary>
    internal static HcEnginePlayerLoopEntry RegisterHalcyonSession(IHcSession session, Action updateFunction, Action disposeFunction)
    {
        var world = session.SimulationWorld;
        var entry = new HcEnginePlayerLoopEntry(
            world.GetOrCreate<InitialisationGroup>().Update,
            world.GetOrCreate<SimulationGroup>().Update,
            world.GetOrCreate<PresentationGroup>().Update,
            updateFunction,
            disposeFunction);

        var loop = Runtime.Current.Loop;
        loop.Append(FramePhase.Initialisation, typeof(InitialisationGroup), entry.InitializeFunction);
        loop.InsertFirst(FramePhase.Update, typeof(SimulationGroup), entry.SimulationFunction);
        loop.InsertFirst(FramePhase.Update, typeof(IHcSession), entry.UpdateFunction);
        loop.Append(FramePhase.PreLateUpdate, typeof(PresentationGroup), entry.PresentationFunction);
        loop.Append(FramePhase.PreLateUpdate, typeof(IHcSession), entry.DisposeFunction);
        return entry;
    }

    internal static void UnregisterHalcyonSession(HcEnginePlayerLoopEntry entry)
    {
        var loop = Runtime.Current.Loop;
        loop.Remove(FramePhase.Initialisation, entry.InitializeFunction);
        loop.Remove(FramePhase.Update, entry.UpdateFunction);
        loop.Remove(FramePhase.Update, entry.SimulationFunction);
        loop.Remove(FramePhase.PreLateUpdate, entry.PresentationFunction);
        loop.Remove(FramePhase.PreLateUpdate, entry.DisposeFunction);
    }

    /// <summary>Writes what runs in a frame to the log.</summary>
    public static void DebugPrintPlayerLoop()
    {
        var text = new StringBuilder();
        DebugPrintPlayerLoop(text);
        EngineLog.Info(text.ToString());
    }

    /// <summary>Writes what runs in a frame, a line for each phase and each entry.</summary>
    public static void DebugPrintPlayerLoop(StringBuilder text)
    {
        text.AppendLine("ROOT NODE");
        foreach (var phase in Enum.GetValues<FramePhase>())
        {
            text.Append('\t').Append(phase).AppendLine();
            foreach (var entry in Runtime.Current.Loop[phase])
            {
                if (entry.Tag is { } tag)
                {
                    text.Append("\t\t").AppendLine(tag.Name);
                }
            }
        }
    }
}
