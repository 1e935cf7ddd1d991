using Zell.Engine.Diagnostics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class AssetManagerTests
{
    private readonly HcAssetManager assets = new();
    private readonly List<string> calls = [];

    public AssetManagerTests() => assets.RegisterAssetLoaderFactory<Handle, Loader>();

    [Fact]
    public void OneLoadServesEverybodyWhoAsks()
    {
        var first = Load("coin", mask: 1);
        var second = Load("coin", mask: 2, blocks: true);
        Assert.Same(first, second);
        Assert.Equal(1, first.Loader.Begun);
        // A blocking request that joins a running load counts from the next update on, unlike one
        // that begins the load.
        Assert.False(assets.BlockSimulation);

        assets.Update();
        Assert.True(assets.BlockSimulation);
        // The masks of all requests for the asset are joined: 1 | 2 = 3.
        Assert.Equal(3, assets.LoadingAssetTagMask);
        Assert.Empty(calls);

        first.Loader.LoadingState = HcAssetLoadingState.Loaded;
        assets.Update();
        Assert.False(assets.BlockSimulation);
        Assert.Equal(0, assets.LoadingAssetTagMask);
        Assert.Equal(["coin 1", "coin 2"], calls);

        // The asset is already loaded, so the request only adds its tag, its callback and one more
        // hold.
        Load("coin", mask: 4);
        assets.Update();
        Assert.Equal(["coin 1", "coin 2", "coin 4"], calls);
        Assert.Equal([first], assets.GetAssetHandlesWithTagMask(4));

        // Three requests need three releases. Only the last one returns true and unloads, and
        // after it the key starts afresh with a new handle.
        Assert.False(assets.ReleaseAsset(first));
        Assert.False(assets.ReleaseAsset(first));
        Assert.Equal(0, first.Loader.Unloaded);
        Assert.True(assets.ReleaseAsset(first));
        Assert.Equal(1, first.Loader.Unloaded);
        Assert.NotSame(first, Load("coin"));
    }

    [Fact]
    public void ALoadHoldsBackTheFrameInWhichItBegins()
    {
        Load("vehicle", mask: 8, blocks: true);

        // No update has run yet: without this the simulation would go on for one frame without its
        // asset.
        Assert.True(assets.BlockSimulation);
        Assert.Equal(8, assets.LoadingAssetTagMask);
    }

    /// <summary>Its loader reads Unloaded until the first update, but what it began would arrive all the same.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AReleasedLoadIsEndedAndNeverCallsBack(bool all)
    {
        var coin = Load("coin", blocks: true);
        if (all)
        {
            assets.ReleaseAllAssets();
        }
        else
        {
            assets.ReleaseAsset(coin);
        }

        Assert.Equal(1, coin.Loader.Unloaded);
        // Plays a load that finishes although nobody waits for it any more.
        coin.Loader.LoadingState = HcAssetLoadingState.Loaded;
        assets.Update();
        Assert.Empty(calls);
        Assert.False(assets.BlockSimulation);
    }

    [Fact]
    public void AFailedLoadHoldsTheSimulationBackUntilItIsLoadedAgain()
    {
        var failures = new List<HcAssetLoadFailure>();
        assets.LoadFailed += failures.Add;
        var vehicle = Load("vehicle", mask: 1, blocks: true);
        var level = Load("level", mask: 2);
        var error = new IOException("torn file");
        vehicle.Loader.LoadException = error;
        vehicle.Loader.LoadingState = HcAssetLoadingState.Error;

        // Update throws the loader's own exception, after the listeners of LoadFailed have been
        // told.
        Assert.Same(error, Assert.Throws<IOException>(assets.Update));
        Assert.Equal([new HcAssetLoadFailure("vehicle", error, BlocksSimulation: true)], failures);
        Assert.True(assets.BlockSimulation);
        // The failed load no longer counts as loading, so its tag 1 is gone, yet it still blocks.
        Assert.Equal(2, assets.LoadingAssetTagMask);

        // A failure is thrown and reported once; further updates keep blocking in silence.
        assets.Update();
        Assert.True(assets.BlockSimulation);
        Assert.Single(failures);

        // Asking again for a failed key begins the load anew with the same loader. The first
        // request is still waiting and gets its callback too, before the later one.
        Load("vehicle", mask: 4);
        Assert.Equal(2, vehicle.Loader.Begun);
        vehicle.Loader.LoadingState = level.Loader.LoadingState = HcAssetLoadingState.Loaded;
        assets.Update();
        Assert.Equal(["vehicle 1", "vehicle 4", "level 2"], calls);
        Assert.False(assets.BlockSimulation);
    }

    [Fact]
    public void AFailedLoadStopsHoldingTheSimulationBackWhenItIsReleased()
    {
        var vehicle = Load("vehicle", blocks: true);
        // The loader has stopped without success or error. Blocking ends only with the release,
        // since the asset never arrived.
        vehicle.Loader.LoadingState = HcAssetLoadingState.Unloaded;
        assets.Update();
        Assert.True(assets.BlockSimulation);

        assets.ReleaseAsset(vehicle);
        assets.Update();
        Assert.False(assets.BlockSimulation);
    }

    [Fact]
    public void CallbacksMayLoadAndRelease()
    {
        var next = Load("next");
        next.Loader.LoadingState = HcAssetLoadingState.Loaded;
        var first = assets.LoadAsset<Handle>(new Request("first"));
        first.Loader.LoadingState = HcAssetLoadingState.Loaded;
        var last = Load("last");
        // This runs in the middle of Update, which must cope with its assets changing meanwhile:
        // one that is loaded but not yet called back, one still loading, and a new one.
        assets.LoadAsset<Handle>(new Request("next"), handle =>
        {
            assets.ReleaseAsset(first);
            assets.ReleaseAsset(last);
            Load("child", blocks: true);
        });

        assets.Update();

        Assert.True(assets.BlockSimulation);
        // "first" was ready in the same update but released before its turn, so its callback is
        // not run.
        Assert.Equal(["next 0"], calls);
        Assert.Equal(1, last.Loader.Unloaded);
    }

    [Fact]
    public void MisuseIsTold()
    {
        var log = new List<string>();
        void Listen(LogEntry entry) => log.Add(entry.Message);
        EngineLog.WrittenOnThisThread += Listen;

        // The constructor has registered the same pair already. This call and the release of an
        // unknown key are told in the log, not thrown.
        assets.RegisterAssetLoaderFactory<Handle, Loader>();
        Assert.True(assets.ReleaseAsset("coin"));
        // The event outlives this test, so the listener has to be taken off again.
        EngineLog.WrittenOnThisThread -= Listen;

        Assert.Equal(2, log.Count);
        Assert.Throws<InvalidOperationException>(() => assets.LoadAsset<IHcAssetHandle>(new Request("coin")));
        Assert.Empty(assets.GetAssetHandlesWithTagMask(-1));
    }

    [Fact]
    public void WhoKnowsATypeOnlyAtRunTimeSharesTheLoad()
    {
        var coin = Load("coin", mask: 1);
        var same = assets.LoadAsset(typeof(Handle), new Request("coin"), handle => calls.Add($"{handle.UniqueKey} by type"));
        Assert.Same(coin, same);
        // No factory makes this handle type. The refused request takes no hold: two releases below
        // are enough for the two that succeeded.
        Assert.Throws<InvalidOperationException>(() => assets.LoadAsset(typeof(OtherHandle), new Request("coin")));

        coin.Loader.LoadingState = HcAssetLoadingState.Loaded;
        assets.Update();

        Assert.Equal(["coin 1", "coin by type"], calls);
        Assert.False(assets.ReleaseAsset(coin));
        Assert.True(assets.ReleaseAsset(coin));
    }

    /// <summary>
    /// The mask goes into the request and into the note, so that callbacks for the same key can be
    /// told apart.
    /// </summary>
    private Handle Load(string key, int mask = 0, bool blocks = false) =>
        assets.LoadAsset<Handle>(new Request(key, mask, blocks), handle => calls.Add($"{handle.UniqueKey} {mask}"));

    private sealed record Request(string UniqueKey, int AssetUsageMask = 0, bool BlockSimulationUntilLoaded = false) : IHcAssetLoadRequest;

    private sealed class Handle(string key, Loader loader) : IHcAssetHandle
    {
        /// <summary>
        /// Reads through to the loader, so a state set by a test is seen on the handle at once.
        /// </summary>
        public HcAssetLoadingState LoadingState => Loader.LoadingState;

        public string UniqueKey => key;

        public Loader Loader => loader;
    }

    private sealed class OtherHandle : IHcAssetHandle
    {
        public HcAssetLoadingState LoadingState => default;

        public string UniqueKey => "";
    }

    private sealed class Loader : IHcAssetLoader
    {
        public int Begun { get; private set; }

        public int Unloaded { get; private set; }

        public HcAssetLoadingState LoadingState { get; set; }

        public Exception? LoadException { get; set; }

        public IHcAssetHandle CreateHandle(IHcAssetLoadRequest request) => new Handle(request.UniqueKey, this);

        /// <summary>
        /// Leaves the load at Loading; it gets no further until a test sets another state.
        /// </summary>
        public void BeginLoad(IHcAssetLoadRequest request)
        {
            Begun++;
            LoadingState = HcAssetLoadingState.Loading;
        }

        public void Update()
        {
        }

        public void Unload()
        {
            Unloaded++;
            LoadingState = HcAssetLoadingState.Unloaded;
        }
    }
}
