using Orvane.Core;
using Orvane.Flow;
using Orvane.Injection;
using Zell.Clankers.Services;
using Zell.Clankers.Road;
using Zell.Clankers.Start;
using Zell.Clankers.Tests.Flow;
using Zell.Clankers.Ui;
using Zell.CrashAnalytics;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Road;

public sealed class StateLogicTests : FlowFixture
{
    private readonly Popup popup = new();

    public StateLogicTests()
    {
        var connection = new SceneObject("Connection") { IsActive = false }.Add<ConnectionManager>();
        connection.view = popup;
        var notes = new Notes(Diary);
        Context.Bind = container =>
        {
            container.Bind<ServerInfo>().ToInstance(new ServerInfo(new CommandLineArguments([])));
            container.Bind<ConnectionManager>().ToInstance(connection);
            container.Bind<IBreadcrumbs>().ToInstance<IBreadcrumbs>(notes);
            container.Bind<List<string>>().ToInstance(Diary);
        };
        new SceneObject("Context").Add<Context>();
    }

    [Fact]
    public void AStateWaitsWhileThePlayerCantGoOn()
    {
        popup.IsShown = true;
        Start(new FlowGraph("Main").Place(Screen("A")).Place(Screen("B")).Enter("In", "A").Link("A.Out", "B.In"));
        Assert.Equal("Entering state Diarist from port: In", TakeDiary());

        popup.IsShown = false;
        RunFrames(2);
        Assert.Equal("enter 0, update", TakeDiary());

        popup.IsShown = true;
        RunFrames(3);
        Assert.Empty(Diary);
    }

    [Fact]
    public void TheContentIsWaitedForBehindItsOwnScreen()
    {
        var view = new SceneObject("Downloading").Add<DownloadingContentView>();
        (view.statusText, view.percentageText) = (view.Owner.Add<Label>(), new SceneObject("Percentage").Add<Label>());
        var content = new AddressablesPreloadManager(new CrashReporterCriteriaMock(), StaticLifecycleHub.GetInstance());
        var container = ContextRoot.GetContainerByIdentifier(ContextId.Main);
        container.Bind<DownloadingContentView>().ToInstance(view);
        container.Bind<ITransitionView>().ToInstance<ITransitionView>(new NoTransitionView());
        container.Bind<AddressablesPreloadManager>().ToInstance(content);
        view.SetVisible(false);
        Start(new FlowGraph("Main").Place(new FlowGraph("Preload").Runs(() => new PreloadAssetsState())).Place(Screen("Next"))
            .Enter("In", "Preload").Link("Preload.Out", "Next.In"));
        RunFrames(10);
        Assert.True(view.Owner.IsActive);
        Assert.Equal(StateStatus.Active, StatusOf("Preload"));

        content.PreloadAddressablesWithLabel(AddressablesLabels.Preload);
        RunFrames(10);
        Assert.False(view.Owner.IsActive);
        Assert.Equal(StateStatus.Active, StatusOf("Next"));
    }

    private static FlowGraph Screen(string name)
    {
        var graph = new FlowGraph(name);
        graph.Description.Loadable = new StateLoadableClass { ClassFullName = typeof(Diarist).FullName! };
        return graph;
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

    private sealed class Notes(List<string> diary) : IBreadcrumbs
    {
        public void Log(string message) => diary.Add(message);
    }

    private sealed class Popup : IMetaErrorPopupView
    {
        public bool IsShown { get; set; }

        public void ShowMessage(MetaErrorType errorType) => IsShown = true;

        public void Hide() => IsShown = false;

        public bool IsVisible() => IsShown;

        public MetaErrorType GetCurrentErrorType() => MetaErrorType.NONE;
    }
}

public sealed class Diarist : CKStateLogic
{
    [Inject]
    public List<string>? Diary { get; private set; }

    protected override void OnStateEnter(int inPortIndex) => Diary!.Add($"enter {inPortIndex}");

    protected override void OnStateUpdate()
    {
        if (Diary![^1] != "update")
        {
            Diary.Add("update");
        }
    }

    protected override void OnStateExit(int? exitPoint) => Diary!.Add("exit");
}
