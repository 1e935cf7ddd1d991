using Orvane.Injection;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Services;

public sealed class ConnectionManagerTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly StagedBackend backend = new();
    private readonly Popup popup = new();
    private readonly BasicGameStateNotifier notifier = new();
    private readonly ForgetfulPersistence persistence = new();
    private readonly InventoryManager inventory;
    private readonly PlayerAccountManager account;

    public ConnectionManagerTests()
    {
        var configuration = new VantorRunConfiguration();
        var identity = new IdentityManager(backend);
        identity.LoginPlayer();
        var settings = new ApplicationSettingsManager(backend, configuration, identity);
        inventory = new InventoryManager(backend, configuration, identity);
        account = new PlayerAccountManager(backend, configuration, identity, persistence);
        Context.Bind = container =>
        {
            container.Bind<ApplicationSettingsManager>().ToInstance(settings);
            container.Bind<PlayerAccountManager>().ToInstance(account);
            container.Bind<InventoryManager>().ToInstance(inventory);
            container.Bind<MetaConfigManager>().ToInstance(new MetaConfigManager(backend, configuration, identity));
            container.Bind<BasicGameStateNotifier>().ToInstance(notifier);
            container.Bind<IBreadcrumbs>().ToInstance<IBreadcrumbs>(new Notes());
        };
        new SceneObject("Context").Add<Context>();
        new SceneObject("Connection").Add<ConnectionManager>().view = popup;
        Run(0.1f);
    }

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void NothingIsAskedForWhileTheGameIsClosed()
    {
        backend.Switches("CK.under.maintenance", "true", "CK.marketing.test.kill.switch", "false");
        backend.Answer("getSettings");
        Assert.Equal(MetaErrorType.MAINTENANCE, popup.Shown);
        Assert.DoesNotContain("getInventory", backend.Open);

        Run(181);
        backend.Switches("CK.under.maintenance", "no idea", "CK.marketing.test.kill.switch", "false");
        backend.Answer("getSettings");
        Assert.Equal(MetaErrorType.MAINTENANCE, popup.Shown);

        Run(181);
        backend.Switches("CK.under.maintenance", "false", "CK.marketing.test.kill.switch", "False");
        backend.Answer("getSettings");
        Assert.Equal(MetaErrorType.NONE, popup.Shown);
        Assert.Contains("getInventory", backend.Open);
    }

    [Fact]
    public void TheLastOfTwoThatRecoversOpensTheGame()
    {
        backend.Fail("getSettings");
        Assert.Equal(MetaErrorType.GENERIC_CONNECTION_ERROR, popup.Shown);
        Run(5.1f);
        backend.Answer("getSettings");
        Assert.Equal(MetaErrorType.NONE, popup.Shown);

        backend.Fail("getInventory");
        backend.Fail("get");
        backend.Answer("getPlayer");
        Run(30.1f);
        backend.Answer("getInventory");
        Assert.Equal(MetaErrorType.GENERIC_CONNECTION_ERROR, popup.Shown);
        backend.Answer("get");
        Assert.Equal(MetaErrorType.NONE, popup.Shown);
    }

    [Fact]
    public void WhoeverReachesTheBackendAgainWakesTheOthers()
    {
        backend.Answer("getSettings");
        for (var i = 0; i < 4; i++)
        {
            backend.Fail("getInventory");
            Run((30 * i) + 30.1f);
        }

        backend.Fail("getInventory");
        backend.Fail("getPlayer");
        Run(5.1f);
        Assert.DoesNotContain("getInventory", backend.Open);
        backend.Answer("getPlayer");
        backend.Answer("getInventory");
        Assert.Equal(MetaErrorType.NONE, popup.Shown);
    }

    [Fact]
    public void AMatchIsNotDisturbedByWhatTheNextScreenCanTell()
    {
        backend.Answer("getSettings");
        notifier.ChangeGameState(BasicGameStateNotifier.GameStates.InGame);
        backend.Fail("getInventory");
        Assert.Equal(MetaErrorType.NONE, popup.Shown);
        notifier.ChangeGameState(BasicGameStateNotifier.GameStates.MatchResults);
        Assert.Equal(MetaErrorType.GENERIC_CONNECTION_ERROR, popup.Shown);
    }

    [Fact]
    public void WaitsGrowUpToTheUsualOneAndOnlyTheLastQuestionCounts()
    {
        backend.Answer("getSettings");
        foreach (var wait in new[] { 30, 60, 90, 120, 150, 180, 210, 240, 270, 300, 300 })
        {
            backend.Fail("getInventory");
            Run(wait - 1);
            Assert.DoesNotContain("getInventory", backend.Open);
            Run(1.1f);
            Assert.Contains("getInventory", backend.Open);
        }

        inventory.UpdateInventory();
        backend.Answer("getInventory", """{"C":1}""");
        Assert.False(inventory.IsReady());
        backend.Answer("getInventory", """{"C":2}""");
        Assert.Equal(2, inventory.GetCoins());
        Run(299);
        Assert.DoesNotContain("getInventory", backend.Open);
        Run(1.1f);
        Assert.Single(backend.Open, method => method == "getInventory");
    }

    [Fact]
    public void AnOldNameDoesNotComeBackWhileTheNewOneIsOnItsWay()
    {
        backend.Answer("getSettings");
        persistence.SetPlayerName("New");
        account.SetPlayerName("New");
        backend.Fail("setName");
        backend.Answer("getPlayer", """{"N":"Old"}""");
        Assert.Equal("New", persistence.GetPlayerName());

        Run(5.1f);
        backend.Answer("setName", """{"N":"New"}""");
        account.UpdatePlayerAccount();
        backend.Answer("getPlayer", """{"N":"New"}""");
        account.SetPlayerName("Refused");
        backend.Fail("setName", JsonRpcResult.VANTOR_JSON_RPC_RESULT_RPC_ERROR);
        Run(400);
        Assert.DoesNotContain("setName", backend.Open);
    }

    [Theory]
    [InlineData(Result.VANTOR_RESULT_BUSY, 0)]
    [InlineData(Result.VANTOR_RESULT_OK, 3)]
    public void ALoginThatFailsComesToItsEnd(Result result, int failures)
    {
        var identity = new IdentityManager(new ClosedDoor(result));
        var ends = 0;
        identity.OnLoginCompleted += () => ends++;
        identity.LoginPlayer();
        for (var failure = 1; failure <= failures; failure++)
        {
            Assert.False(identity.IsDone);
            ClosedDoor.Refuse();
        }

        Assert.Equal((true, false, 1), (identity.IsDone, identity.IsPlayerLoggedIn(), ends));
    }

    private void Run(float seconds)
    {
        for (var i = 0; i < 20; i++)
        {
            runtime.RunFrame(seconds / 20);
        }
    }

    private sealed class Context : ContextRoot
    {
        [ThreadStatic]
        public static Action<InjectionContainer>? Bind;

        protected override void SetupContainers() => Bind!(AddContainer(new InjectionContainer(ContextId.Main)));

        protected override void Init()
        {
        }
    }

    private sealed class Notes : IBreadcrumbs
    {
        public void Log(string message)
        {
        }
    }

    private sealed class Popup : IMetaErrorPopupView
    {
        public MetaErrorType Shown { get; private set; } = MetaErrorType.NONE;

        public void ShowMessage(MetaErrorType errorType) => Shown = errorType;

        public void Hide() => Shown = MetaErrorType.NONE;

        public bool IsVisible() => Shown != MetaErrorType.NONE;

        public MetaErrorType GetCurrentErrorType() => Shown;
    }

    /// <summary>Answers when the test says so.</summary>
    private sealed class StagedBackend : IJsonRpc, IIdentity
    {
        private readonly List<(string Method, Action<JsonRpcResponse> Answer)> open = [];
        private string settings = "";

        public StagedBackend() => Switches("CK.under.maintenance", "false", "CK.marketing.test.kill.switch", "false");

        public bool IsNativeInstanceAvailable => true;

        public IEnumerable<string> Open => open.Select(call => call.Method);

        public void Switches(params string[] namesAndValues) =>
            settings = $"[{string.Join(',', namesAndValues.Chunk(2).Select(pair => $$"""{"Name":"{{pair[0]}}","Value":"{{pair[1]}}"}"""))}]";

        public void Answer(string method, string result = "{}") => Take(method)(new JsonRpcResponse(
            0, JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK, method == "getSettings" ? settings : result));

        public void Fail(string method, JsonRpcResult result = JsonRpcResult.VANTOR_JSON_RPC_RESULT_ERROR) =>
            Take(method)(new JsonRpcResponse(0, result, null));

        public long Invoke(
            string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler)
        {
            handler = null;
            open.Add((method.Split('.')[1], responseCallback));
            return 0;
        }

        public Result AutomaticLogin(
            VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
        {
            handler = null;
            onSuccess(new VantorIdentityLoginSucceeded(1, 1, "key"));
            return Result.VANTOR_RESULT_OK;
        }

        public void Dispose()
        {
        }

        private Action<JsonRpcResponse> Take(string method)
        {
            var call = open.First(call => call.Method == method);
            open.Remove(call);
            return call.Answer;
        }
    }

    private sealed class ClosedDoor(Result result) : IIdentity
    {
        [ThreadStatic]
        private static VantorIdentityLoginFailedCallback? waiting;

        public bool IsNativeInstanceAvailable => true;

        public static void Refuse() => waiting!(VantorIdentityError.VANTOR_IDENTITY_ERROR_CONNECTIVITY_ERROR);

        public Result AutomaticLogin(
            VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
        {
            handler = null;
            waiting = onError;
            return result;
        }

        public void Dispose()
        {
        }
    }
}
