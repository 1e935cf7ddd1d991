namespace Zell.Vantor;

/// <summary>Brings what the SDK did beside the frame back into it.</summary>
public interface ITaskQueue : IVantorModule
{
    /// <summary>Calls the callbacks of everything that has come to its end. Once a frame.</summary>
    void ProcessTasks();
}
