/*
 * Creates the native service module, which needs nearly the whole set of other modules and a small
 * configuration. Service checks its modules, builds a ServiceConfig in native memory, passes its
 * address to Create and disposes of it at the end of the constructor. ServiceConfig owns two
 * pieces of memory: the block with the record, and the version text to which the record points.
 */
namespace Zell.Vantor.Modules;

/// <summary>
/// On a 64-bit machine the address starts at byte 8 and the variation at byte 16, which makes 24
/// bytes with padding; the order must match the native structure.
/// </summary>
internal readonly record struct ServiceConfigRecord(int zell_app_id, nint zell_app_version, int build_variation);

/// <summary>What the service module wants to know of the program, in one piece of memory.</summary>
internal sealed class ServiceConfig : NativeStructWrapper
{
    /// <summary>
    /// Kept as a field because the record holds only the text's address; the text must live as long
    /// as the block.
    /// </summary>
    private readonly NativeText version;

    public ServiceConfig(int zellAppId, string zellAppVersion, VantorServiceBuildVariation buildVariation)
    {
        // The text comes first, since the record needs its address.
        version = new NativeText(zellAppVersion);
        var record = new ServiceConfigRecord(zellAppId, version.Address, (int)buildVariation);
        // The size must be known before Alloc reserves the block, and the block must exist before
        // Copy fills it.
        CalculateBufferSizeForBaseClass(record);
        Alloc();
        Copy(record);
    }

    /// <summary>
    /// Releases the text as well as the block, so the address must not be used afterwards.
    /// </summary>
    public override void Dispose()
    {
        version.Dispose();
        base.Dispose();
    }
}

/// <summary>Messages of the maker to the player.</summary>
public sealed class Service : VantorModule, IService
{
    public Service(
        Logger logger,
        Assert assert,
        FileSystem fileSystem,
        Path path,
        FileIo fileIo,
        Timer timer,
        CuidProvider cuidProvider,
        Tracking tracking,
        TrackingIdProvider trackingIdProvider,
        DeviceInfo deviceInfo,
        SignInSourceProvider signInSourceProvider,
        SessionKeyProvider sessionKeyProvider,
        AndroidActivityProvider activityProvider,
        Libzip libzip,
        Download download,
        HttpService httpService,
        JsonRpc jsonRpc,
        UrlLauncher urlLauncher,
        PopupWebview popupWebview,
        Monitor monitor,
        TaskQueue taskQueue,
        NamedEvents namedEvents,
        AbTest abTest,
        int applicationId,
        string version,
        VantorServiceBuildVariation buildVariation)
        : base("Service")
    {
        Require(
            logger, assert, fileSystem, path, fileIo, timer, cuidProvider, tracking, trackingIdProvider, deviceInfo, signInSourceProvider,
            sessionKeyProvider, activityProvider, libzip, download, httpService, jsonRpc, urlLauncher, popupWebview, monitor, taskQueue,
            namedEvents, abTest);
        using var configuration = new ServiceConfig(applicationId, version, buildVariation);
        // The configuration goes last, as a bare address rather than as an object.
        Create(
            logger, assert, fileSystem, path, fileIo, timer, cuidProvider, tracking, trackingIdProvider, deviceInfo, signInSourceProvider,
            sessionKeyProvider, activityProvider, libzip, download, httpService, jsonRpc, urlLauncher, popupWebview, monitor, taskQueue,
            namedEvents, abTest, configuration.Address);
    }
}
