/*
 * Turns time spans and call counts that the engine measures per frame into figures on batched
 * drawing. The collector keeps ten slots, each for one measured section; SetUp fills them by name,
 * and GetMetricTime adds up the slots that belong to an id. A recorder ties one id to a collector,
 * has it search on the first Update and then returns its figure each time. Until SetUp has run the
 * slots are empty and known ids give 0.
 */
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Performance.PerformanceModule;

/// <summary>
/// The four ids that end in ApplyShader, and TotalApplyShader, give counts; the others give
/// nanoseconds. A new id needs its own arm in GetMetricTime, which throws for an id it doesn't
/// list.
/// </summary>
public enum BatcherMetricId
{
    CPURenderingTime = 0,
    RenderThreadIdleTime = 1,
    SRPBatcherCodePathTime = 2,
    SRPBatcherCodePathAllObjectsTime = 3,
    SRPBatcherCodePathShadowsTime = 4,
    SRPBatcherCodePathAllObjectsApplyShader = 5,
    SRPBatcherCodePathShadowsApplyShader = 6,
    StdCodePathTime = 7,
    StdCodePathAllObjectsTime = 8,
    StdCodePathShadowsTime = 9,
    StdCodePathAllObjectsApplyShader = 10,
    StdCodePathShadowsApplyShader = 11,
    TotalApplyShader = 12,
    PrepareBatchRendererGroupNodesTime = 13,
}

/// <summary>Puts together what parts of the drawing took. Those that this engine doesn't have count as nothing.</summary>
public sealed class SRPBatcherDataCollector
{
    /// <summary>
    /// The position in this table is the slot number that GetMetricTime uses, so a new row belongs
    /// at the end: one put in between would shift the later figures without an error. Names in one
    /// row are alternatives, not parts of a sum.
    /// </summary>
    private static readonly string[][] SRPBMarkers =
    [
        ["RenderLoop.Draw"], ["Shadows.Draw"], ["SRPBatcher.Draw", "RenderLoopNewBatcher.Draw"],
        ["SRPBatcherShadow.Draw", "ShadowLoopNewBatcher.Draw"], ["RenderLoopDevice.Idle"], ["StdRender.ApplyShader"],
        ["StdShadow.ApplyShader"], ["SRPBRender.ApplyShader"], ["SRPBShadow.ApplyShader"], ["PrepareBatchRendererGroupNodes"],
    ];

    private readonly FrameSection?[] sections = new FrameSection?[SRPBMarkers.Length];

    /// <summary>Finds the parts that somebody measures by now.</summary>
    public void SetUp()
    {
        for (var marker = 0; marker < sections.Length; marker++)
        {
            foreach (var name in SRPBMarkers[marker])
            {
                // The first name that is found wins, and a filled slot stays as it is. SetUp can
                // therefore run again, as it does when several recorders share a collector, and
                // only fills gaps.
                sections[marker] ??= Runtime.Current.Sections.Find(name);
            }
        }
    }

    /// <summary>Nanoseconds of the last frame, or how often something was done in it.</summary>
    /// <exception cref="ArgumentOutOfRangeException">There is no such figure.</exception>
    public long GetMetricTime(BatcherMetricId metricId) => metricId switch
    {
        BatcherMetricId.CPURenderingTime => Time(0) + Time(1) + Time(2) + Time(3) + Time(9),
        BatcherMetricId.RenderThreadIdleTime => Time(4),
        BatcherMetricId.SRPBatcherCodePathTime => Time(2) + Time(3),
        BatcherMetricId.SRPBatcherCodePathAllObjectsTime => Time(2),
        BatcherMetricId.SRPBatcherCodePathShadowsTime => Time(3),
        BatcherMetricId.SRPBatcherCodePathAllObjectsApplyShader => Count(7),
        BatcherMetricId.SRPBatcherCodePathShadowsApplyShader => Count(8),
        BatcherMetricId.StdCodePathTime => Time(0) + Time(1),
        BatcherMetricId.StdCodePathAllObjectsTime => Time(0),
        BatcherMetricId.StdCodePathShadowsTime => Time(1),
        BatcherMetricId.StdCodePathAllObjectsApplyShader => Count(5),
        BatcherMetricId.StdCodePathShadowsApplyShader => Count(6),
        BatcherMetricId.TotalApplyShader => Count(7) + Count(8) + Count(5) + Count(6),
        BatcherMetricId.PrepareBatchRendererGroupNodesTime => Time(9),
        _ => throw new ArgumentOutOfRangeException(nameof(metricId)),
    };

    private long Time(int marker) => sections[marker]?.ElapsedNanoseconds ?? 0;

    private int Count(int marker) => sections[marker]?.Count ?? 0;
}

public sealed class SRPBatcherRecorder(BatcherMetricId batcherMetricId, SRPBatcherDataCollector collector) : IMetricRecorder
{
    private bool isSetUp;

    public float Update()
    {
        if (!isSetUp)
        {
            isSetUp = true;
            collector.SetUp();
        }

        // The figure becomes a float here, which is exact for whole numbers only up to 16,777,216:
        // 20,000,001 nanoseconds come out as 20,000,000.
        return collector.GetMetricTime(batcherMetricId);
    }

    // Each engine has parts of its own.
    public IMetricRecorder Clone() => new SRPBatcherRecorder(batcherMetricId, new SRPBatcherDataCollector());
}
