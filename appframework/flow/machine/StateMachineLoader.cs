using System.Globalization;
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Runs a flow machine: builds its states from their graphs, enters the first one, and updates them once a frame.</summary>
public sealed class StateMachineLoader : Behaviour
{
    private StateMachineContext? stateMachineContext;
    private DebuggerController? debugger;
    private bool isApplicationQuitting;

    /// <summary>How the machine logs and records; without them it does neither.</summary>
    public OrvaneSettings? Settings { get; set; }

    /// <summary>Leads to the top graph.</summary>
    public StateDescriptionReference? RootStateReference { get; set; }

    /// <summary>Logic of the scene that hears what the root of the machine hears.</summary>
    public Behaviour? StateLogicForRoot { get; set; }

    /// <summary>Something that is there already, for the top state to use instead of loading its content.</summary>
    public SceneObject? ExistingContextToUseForLoad { get; set; }

    public NamedDynamicData[] NamedDynamicData { get; set; } = [];

    /// <summary>The running states; none until all graphs are loaded.</summary>
    public StateRoot? RootState { get; private set; }

    /// <summary>The top graph once it is loaded. One that is set before serves if the reference can't be loaded.</summary>
    public StateDescription? RootStateAsset { get; set; }

    public bool HasFinished => RootState?.HasFinished() ?? true;

    /// <summary>There is no graph to run; the log says why.</summary>
    public bool HasFailed { get; private set; }

    protected override void OnStart()
    {
        var loaded = new SceneObject("Loaded", Owner);
        loaded.Transform.SetPose(Vector3.Zero, Quaternion.Identity);
        StateMachineLog? log = null;
        if (Settings is { EnableLogging: true })
        {
            debugger = DebuggerController.Instance;
            log = new StateMachineLog(Settings.LogHighlightColor, Settings.OutputLogs, Settings.SimplifyLog);
        }

        stateMachineContext = new StateMachineContext(log, loaded.Transform);
        if (RootStateReference is not { } reference || !reference.IsValid())
        {
            EngineLog.Error("No root state defined! State machine cannot start!");
            HasFailed = true;
            return;
        }

        reference.Load().Completed += Build;
    }

    protected override void OnUpdate()
    {
        RootState?.UpdateTransitions();
        RootState?.Update();
    }

    protected override void OnQuit()
    {
        RootState?.End();
        isApplicationQuitting = true;
    }

    protected override void OnDestroy()
    {
        if (!isApplicationQuitting && RootState is not null)
        {
            RootState.End();
            RootState.UpdateTransitions();
            RootState.Update();
        }

        if (debugger is not null)
        {
            SaveRecording(debugger, Settings!);
        }

        RootStateReference?.Release();
    }

    private static void SaveRecording(DebuggerController debugger, OrvaneSettings settings)
    {
        try
        {
            var ending = settings.SaveLogDataAsText ? "orvane" : "orvanebin";
            var name = DateTime.Now.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture);
            debugger.SaveLog($"{settings.LogsPath}/{name}.{ending}");
            DebuggerController.DeleteOldLogs(Runtime.Current.DataFolder.PathOf(settings.LogsPath), settings.MaxNumDebugLogs);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            EngineLog.Error("The recording of the flow can't be saved.", exception);
        }
    }

    private void Build(LoadOperation<StateDescription> load)
    {
        if (load.Status == LoadStatus.Failed)
        {
            EngineLog.Error("Error loading the root state reference!");
        }

        RootStateAsset = load.Result ?? RootStateAsset;
        HasFailed = RootStateAsset is null;
        if (RootStateAsset is null || !IsAlive)
        {
            return;
        }

        var root = new StateRoot(stateMachineContext!, StateLogicForRoot as IStateLogic);
        foreach (var data in NamedDynamicData)
        {
            if (data.StateObject is not null)
            {
                root.SetNamedDynamicData(data.Name, data.StateObject);
            }
        }

        var builder = new StateTreeBuilder(stateMachineContext!, ExistingContextToUseForLoad);
        StartRoutine(builder.LoadAndBuildStates(RootStateAsset, root, top => Enter(root, top)));
    }

    private void Enter(StateRoot root, State top)
    {
        RootState = root;
        root.InputPorts = [new PortDescription { Id = 0, Name = "Input 0" }];
        root.OutputPorts = [new PortDescription { Id = 1, Name = "Output 0" }];
        root.AddChild(top);
        if (top.InputPorts is [var input, ..])
        {
            root.LinkChildToInPoint(top, root.InputPorts[0].Id, input.Id, LinkType.Transition);
        }

        if (top.OutputPorts is [var output, ..])
        {
            root.LinkChildToOutPoint(top, root.OutputPorts[0].Id, output.Id, LinkType.Transition);
        }

        root.Begin();
        debugger?.BuildTree(root);
    }
}
