using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Native;

/// <summary>Where finished work waits for the frame in which the program hears of it.</summary>
internal sealed unsafe class NativeTaskQueue
{
    private readonly ConcurrentQueue<Action> finished = new();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate(nint logger, nint assert, nint configuration) => NativeInstance.Create(
        new NativeTaskQueue(), 0, 0, (nint)(delegate* unmanaged[Cdecl]<nint, void>)&ProcessTasks);

    public void Add(Action task) => finished.Enqueue(task);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void ProcessTasks(nint state)
    {
        var tasks = NativeInstance.From<NativeTaskQueue>(state).finished;

        // What the program asks for meanwhile is told in the next frame.
        for (var left = tasks.IsEmpty ? 0 : tasks.Count; left > 0 && tasks.TryDequeue(out var task); left--)
        {
            NativeInstance.Guard(task);
        }
    }
}
