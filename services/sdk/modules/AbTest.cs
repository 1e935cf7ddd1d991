/*
 * Makes the SDK's AbTest module and passes its news of changed experiment data to the program. The
 * constructor puts the program's callback into a handler and gives the SDK that handler's address;
 * the SDK returns the address with each change, and NativeCallbacks finds the callback by it.
 * Without a callback, the SDK gets zeros for both function and address.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Modules;

/// <summary>Tells which variants of the game the player gets.</summary>
public sealed class AbTest : VantorModule, IAbTest
{
    private const int VantorAbTestApiSubscribeDataChangesCallbackId = 1;

    private readonly NativeAllocationsHandler? nativeAllocationsHandler;

    public unsafe AbTest(
        Logger logger,
        Assert assert,
        CuidProvider cuidProvider,
        Time time,
        Timer timer,
        Path path,
        FileIo fileIo,
        FileSystem fileSystem,
        Tracking tracking,
        JsonRpc jsonRpc,
        string serverUrl,
        AbTestDataChangedCallback? onDataChanged)
        : base("AbTest")
    {
        Require(logger, assert, cuidProvider, time, timer, path, fileIo, fileSystem, tracking, jsonRpc);
        delegate* unmanaged[Cdecl]<nint, AbTestExperimentData*, AbTestExperimentData*, nint, void> callback = null;
        if (onDataChanged is not null)
        {
            callback = &SubscribeDataChangesCallback;
            nativeAllocationsHandler = NativeAllocationsManager.CreateHandler();
            nativeAllocationsHandler.RegisterCallback(VantorAbTestApiSubscribeDataChangesCallbackId, values =>
                onDataChanged((string)values[0]!, (AbTestExperimentData)values[1]!, (AbTestExperimentData)values[2]!));
        }

        using var url = new NativeText(serverUrl);
        // Matched by position; Create fills the slots left after these 13 with zeros.
        Create(
            logger, assert, cuidProvider, time, timer, path, fileIo, fileSystem, tracking, jsonRpc, url, (nint)callback,
            nativeAllocationsHandler is null ? 0 : NativeAllocationsManager.GetAddress(nativeAllocationsHandler));
    }

    protected override void ReleaseUnmanagedResources()
    {
        // The module goes first, so that a change reported while it is being freed still finds its
        // handler.
        base.ReleaseUnmanagedResources();
        nativeAllocationsHandler?.Dispose();
    }

    /// <summary>
    /// The records are dereferenced here, so the program gets copies and no pointers; a name at
    /// zero becomes an empty text.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void SubscribeDataChangesCallback(
        nint experimentName, AbTestExperimentData* oldData, AbTestExperimentData* newData, nint userData) =>
        NativeCallbacks.Call(userData, VantorAbTestApiSubscribeDataChangesCallbackId, NativeText.Read(experimentName) ?? "", *oldData, *newData);
}
