/*
 * Offers ready-made metrics by PredefinedMetricType. The table is built once with its recorders,
 * of which those made by Stat, Time and Calls read from two shared collectors. Its entries are
 * templates: a caller clones one, which gives it empty statistics and, where the recorder
 * remembers something, a recorder of its own. CreateSamplerMetric works without the table and
 * makes a new metric at each call. Nothing here refreshes the collectors, the recorders only read
 * them.
 */
namespace Zell.Performance.PerformanceModule;

/// <summary>The metrics that a configuration can choose by name.</summary>
public static class PerformanceMetricsUtils
{
    /// <summary>
    /// 16,600,000 ns become 16.6 ms. MetricStats keeps samples as measured and applies the factor
    /// when a figure is read, squared for the variance.
    /// </summary>
    public const float NANO_TO_MS = 0.000001f;
    /// <summary>
    /// 268,435,456 bytes show as 256. The 1f matters, since a division of whole numbers would give
    /// 0.
    /// </summary>
    public const float B_IN_MB = 1f / (1 << 20);

    /// <summary>
    /// Static fields are set in the order of the text, so both collectors must stay above Metrics,
    /// whose recorders take them at construction and would otherwise hold null.
    /// </summary>
    public static readonly EngineAppControllerInterceptor CONTROLLER_INTERCEPTOR = new();
    public static readonly SRPBatcherDataCollector SRP_BATCHER_DATA_COLLECTOR = new();

    /// <summary>
    /// No entry asks for a graph or buckets; whether there is a graph is decided when the metric is
    /// cloned. If a key is written twice, the later entry silently replaces the earlier one.
    /// </summary>
    private static readonly Dictionary<PredefinedMetricType, PerformanceMetric> Metrics = new()
    {
        [PredefinedMetricType.REAL_FPS] = new("Real FPS", new RealFpsRecorder()),
        [PredefinedMetricType.DELTA_TIME_BASED_FPS] = new("DeltaTime based FPS", new DeltaTimeBasedFpsRecorder()),
        [PredefinedMetricType.REAL_FRAME_TIME] = new("Real frameTime (ms)", new RealFrameTimeRecorder()),
        [PredefinedMetricType.DELTA_TIME] = new("DeltaTime (ms)", new DeltaTimeRecorder()),
        [PredefinedMetricType.TOTAL_MEMORY] = new("Total memory (MB)", new TotalMemoryRecorder(), B_IN_MB),
        [PredefinedMetricType.RESERVED_MEMORY] = new("Reserved mem (MB)", new ReservedMemoryRecorder(), B_IN_MB),
        [PredefinedMetricType.UNUSED_MEMORY] = new("Unused mem (MB)", new UnusedMemoryRecorder(), B_IN_MB),
        [PredefinedMetricType.FRAME_TIMING_CPU_TIME] = new("CPU time", new FrameTimingManagerCpuFrameTimeRecorder()),
        [PredefinedMetricType.FRAME_TIMING_GPU_TIME] = new("GPU time", new GpuTimingRecorder()),
        [PredefinedMetricType.SCENE_OBJECT_COUNT] = new("Game obj count", new SceneObjectCounterRecorder()),
        [PredefinedMetricType.IOS_PlayerCpuTime] = new("PlayerCPUTime", new PlayerCpuTimeRecorder(CONTROLLER_INTERCEPTOR)),
        [PredefinedMetricType.IOS_FixedBehaviourManagerDt] = Stat("Fixed behaviour manager delta", StatId.FixedBehaviourManagerDt, NANO_TO_MS),
        [PredefinedMetricType.IOS_FixedPhysicsManagerDt] = Stat("Fixed physics manager delta", StatId.FixedPhysicsManagerDt, NANO_TO_MS),
        [PredefinedMetricType.IOS_DynamicBehaviourManagerDt] =
            Stat("Dynamic behaviour manager delta", StatId.DynamicBehaviourManagerDt, NANO_TO_MS),
        [PredefinedMetricType.IOS_SkinMeshUpdateDt] = Stat("Skin mesh update delta", StatId.SkinMeshUpdateDt, NANO_TO_MS),
        [PredefinedMetricType.IOS_AnimationUpdateDt] = Stat("Animation delta time", StatId.AnimationUpdateDt, NANO_TO_MS),
        [PredefinedMetricType.IOS_RenderDt] = Stat("Render delta time", StatId.RenderDt, NANO_TO_MS),
        [PredefinedMetricType.IOS_FixedUpdateCount] = Stat("Fixed update count", StatId.FixedUpdateCount),
        [PredefinedMetricType.IOS_BatchCount] = Stat("Batches", StatId.BatchCount),
        [PredefinedMetricType.IOS_SavedByBatching] = new("Saved by batching", new SavedByBatching(CONTROLLER_INTERCEPTOR)),
        [PredefinedMetricType.IOS_TriCount] = Stat("Triangles number", StatId.TriCount),
        [PredefinedMetricType.IOS_VertCount] = Stat("Vertices number", StatId.VertCount),
        [PredefinedMetricType.Batcher_CPURenderingTime] = Time(BatcherMetricId.CPURenderingTime),
        [PredefinedMetricType.Batcher_RenderThreadIdleTime] = Time(BatcherMetricId.RenderThreadIdleTime),
        [PredefinedMetricType.Batcher_SRPBatcherCodePathTime] = Time(BatcherMetricId.SRPBatcherCodePathTime),
        [PredefinedMetricType.Batcher_SRPBatcherCodePathAllObjectsTime] = Time(BatcherMetricId.SRPBatcherCodePathAllObjectsTime),
        [PredefinedMetricType.Batcher_SRPBatcherCodePathShadowsTime] = Time(BatcherMetricId.SRPBatcherCodePathShadowsTime),
        [PredefinedMetricType.Batcher_SRPBatcherCodePathAllObjectsApplyShader] =
            Calls(BatcherMetricId.SRPBatcherCodePathAllObjectsApplyShader),
        [PredefinedMetricType.Batcher_SRPBatcherCodePathShadowsApplyShader] = Calls(BatcherMetricId.SRPBatcherCodePathShadowsApplyShader),
        [PredefinedMetricType.Batcher_StdCodePathTime] = Time(BatcherMetricId.StdCodePathTime),
        [PredefinedMetricType.Batcher_StdCodePathAllObjectsTime] = Time(BatcherMetricId.StdCodePathAllObjectsTime),
        [PredefinedMetricType.Batcher_StdCodePathShadowsTime] = Time(BatcherMetricId.StdCodePathShadowsTime),
        [PredefinedMetricType.Batcher_StdCodePathAllObjectsApplyShader] = Calls(BatcherMetricId.StdCodePathAllObjectsApplyShader),
        [PredefinedMetricType.Batcher_StdCodePathShadowsApplyShader] = Calls(BatcherMetricId.StdCodePathShadowsApplyShader),
        [PredefinedMetricType.Batcher_TotalApplyShader] = Calls(BatcherMetricId.TotalApplyShader),
        [PredefinedMetricType.Batcher_PrepareBatchRendererGroupNodesTime] = Time(BatcherMetricId.PrepareBatchRendererGroupNodesTime),
    };

    /// <summary>
    /// Each value needs an entry in Metrics, or the lookup throws an ArgumentException. The numbers
    /// are written out, so a value put in between moves none of the others.
    /// </summary>
    public enum PredefinedMetricType
    {
        /// <summary>
        /// Taken from the time between two calls, so a clone must be updated once a frame: 20 ms
        /// between calls give 50. The time counts as at least 0.001 ms, which avoids a division by
        /// 0.
        /// </summary>
        REAL_FPS = 0,
        DELTA_TIME_BASED_FPS = 1,
        REAL_FRAME_TIME = 2,
        DELTA_TIME = 3,
        TOTAL_MEMORY = 4,
        RESERVED_MEMORY = 5,
        /// <summary>
        /// What is committed less what objects take, and never below 0: 300 MB committed with 120
        /// MB of objects give 180.
        /// </summary>
        UNUSED_MEMORY = 6,
        FRAME_TIMING_CPU_TIME = 7,
        FRAME_TIMING_GPU_TIME = 8,
        SCENE_OBJECT_COUNT = 9,
        /// <summary>
        /// From here to IOS_VertCount the figures come from CONTROLLER_INTERCEPTOR, which holds 0
        /// where the system tells nothing, so a 0 needn't mean that no time was spent.
        /// </summary>
        IOS_PlayerCpuTime = 10,
        IOS_FixedBehaviourManagerDt = 11,
        IOS_FixedPhysicsManagerDt = 12,
        IOS_DynamicBehaviourManagerDt = 13,
        IOS_SkinMeshUpdateDt = 14,
        IOS_AnimationUpdateDt = 15,
        IOS_RenderDt = 16,
        IOS_FixedUpdateCount = 17,
        IOS_BatchCount = 18,
        /// <summary>
        /// Draw calls that went into batches less the batches themselves: 40 dynamic and 60 static
        /// calls in 5 and 10 batches spare 85.
        /// </summary>
        IOS_SavedByBatching = 19,
        IOS_TriCount = 20,
        IOS_VertCount = 21,
        /// <summary>
        /// From here on the figures come from SRP_BATCHER_DATA_COLLECTOR. Those that end in
        /// ApplyShader are shown as plain counts, the others are scaled to milliseconds.
        /// </summary>
        Batcher_CPURenderingTime = 22,
        Batcher_RenderThreadIdleTime = 23,
        Batcher_SRPBatcherCodePathTime = 24,
        Batcher_SRPBatcherCodePathAllObjectsTime = 25,
        Batcher_SRPBatcherCodePathShadowsTime = 26,
        Batcher_SRPBatcherCodePathAllObjectsApplyShader = 27,
        Batcher_SRPBatcherCodePathShadowsApplyShader = 28,
        Batcher_StdCodePathTime = 29,
        Batcher_StdCodePathAllObjectsTime = 30,
        Batcher_StdCodePathShadowsTime = 31,
        Batcher_StdCodePathAllObjectsApplyShader = 32,
        Batcher_StdCodePathShadowsApplyShader = 33,
        Batcher_TotalApplyShader = 34,
        Batcher_PrepareBatchRendererGroupNodesTime = 35,
    }

    /// <summary>The shared metric; who measures takes a clone.</summary>
    public static PerformanceMetric GetPerformanceMetricByPredefinedMetricType(PredefinedMetricType type) =>
        Metrics.GetValueOrDefault(type) ?? throw new ArgumentException("Error getting metric");

    /// <summary>A metric of a part of the frame, in milliseconds.</summary>
    public static PerformanceMetric CreateSamplerMetric(string samplerName, bool hasGraph) =>
        new(samplerName, new EngineSamplerRecorder(samplerName), NANO_TO_MS, hasGraph);

    /// <summary>
    /// The factor of 1 suits counts. A duration must be given NANO_TO_MS, or 4,000,000 ns would
    /// show as that number instead of 4.
    /// </summary>
    private static PerformanceMetric Stat(string name, StatId statId, float factor = 1) =>
        new(name, new FrameStatsRecorder(statId, CONTROLLER_INTERCEPTOR), factor);

    /// <summary>
    /// The name is that of the id, so renaming a BatcherMetricId value renames the metric too.
    /// </summary>
    private static PerformanceMetric Time(BatcherMetricId id) => new(id.ToString(), new SRPBatcherRecorder(id, SRP_BATCHER_DATA_COLLECTOR), NANO_TO_MS);

    /// <summary>
    /// Like Time but without a factor, as a number of calls has no unit to convert.
    /// </summary>
    private static PerformanceMetric Calls(BatcherMetricId id) => new(id.ToString(), new SRPBatcherRecorder(id, SRP_BATCHER_DATA_COLLECTOR));
}
