/*
 * Checks the session states that are made from content: baked templates and scenes, and states
 * that come from factories. A test writes its files, calls Start to open the content and the
 * session, adds states, and then runs frames in which loads finish and their results appear.
 * Entities are counted in the session's world, while states made by NoteStateFactory leave "+" and
 * "-" notes in the created list. Many tests also check that removing a state gives back what it
 * has loaded.
 */
using System.Numerics;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

/// <summary>States that a session gets from content.</summary>
public sealed class ContentStateTests : ContentFixture
{
    private const string Template = """[{"Entity": 1, "Template": {}, "Wheel": {"size": 3}}]""";

    private readonly HcSession session = new();
    /// <summary>
    /// Fills the list of the factories in the same step. They are made from content and can't be
    /// handed a list, so they share this one.
    /// </summary>
    private readonly List<string> created = NoteStateFactory.Notes = [];

    /// <summary>
    /// Content names components by their type, so Wheel must be registered before a file with it is
    /// read.
    /// </summary>
    static ContentStateTests() => ComponentType.Register(typeof(Wheel).Assembly);

    /// <summary>
    /// Counts templates only. A plain query for Wheel leaves them out, as the first test shows: it
    /// finds two while a template with a wheel exists.
    /// </summary>
    private Query Wheels => session.EntityManager.Query<Wheel, Template>();

    [Fact]
    public void BakedEntitiesComeOnceForAllWhoNeedThemAndGoWithTheLast()
    {
        Write("HcSerializedPrefab", "vehicles/scout", Template);
        Write("HcSerializedSubScene", "levels/roof", """[{"Entity": 1, "Wheel": {"size": 5}}, {"Entity": 2, "Wheel": {"size": 6}}]""");
        Start();
        var (first, second) = (Prefab("vehicles/scout"), Prefab("vehicles/scout"));
        var level = new HcSubSceneState(new HcAddressableLoadRequest("levels/roof"));
        session.AddSessionState<IHcSessionState>(new HcSessionStateGroup(first, second));
        session.AddSessionState(level);
        var changed = false;
        // Waits for the blocking templates, so it shows when the simulation goes on.
        session.QueueWorldModifier((_, _) => changed = true);

        Assert.True(session.AssetManager.BlockSimulation);
        RunFrame();
        Assert.True(changed);
        Assert.Equal(1, Wheels.Count);
        Assert.Equal(2, session.EntityManager.Query<Wheel>().Count);

        session.RemoveSessionState<HcSubSceneState>();
        Assert.Equal(0, session.EntityManager.Query<Wheel>().Count);
        // Both states share one baked template, so it must outlive the first of them.
        first.DestroyState(session);
        Assert.Equal(1, Wheels.Count);
        second.DestroyState(session);
        Assert.Equal(0, Wheels.Count);
    }

    [Fact]
    public void ATemplateTellsItsGuidWhenItIsLoaded()
    {
        // Each group of eight digits is read with its lowest digit first: 10000000 becomes 1 and
        // 20000000 becomes 2.
        const string Guid = "10000000-2000-0000-0000-000000000000";
        File.WriteAllText(Path.Combine(Folder, "scout.json"), Template);
        ContentCatalog.Write(
            Path.Combine(Folder, ContentCatalog.FileName),
            [new CatalogEntry("vehicles/scout", Guid, "HcSerializedPrefab", "scout.json", [], [])]);
        // This test writes its own catalog to fix the guid, so it adds the folder itself and
        // doesn't call Start.
        Runtime.Content.AddCatalog(Folder);
        session.Initialise("Test");
        var scout = Prefab("vehicles/scout");
        session.AddSessionState(scout);

        Assert.Equal(default, scout.GetPrefabGuid());
        Assert.Equal(["Tried to get prefab guid, but prefab asset hasn't loaded"], TakeErrors());

        RunFrame();
        Assert.Equal(new Hash128(1, 2, 0, 0), scout.GetPrefabGuid());
    }

    [Theory]
    [InlineData("")]
    [InlineData("""[{"Entity": 1, "Wheel": {"size": 3}}, {"Entity": 2, "Propeller": {}}]""")]
    public void ABrokenTemplateHoldsTheSimulationBackAndItsOwnerHearsOfIt(string text)
    {
        // One case has no text at all; the other has a good entity followed by a component that no
        // type is registered for.
        Write("HcSerializedPrefab", "vehicles/scout", text);
        Start();
        HcAssetLoadFailure? failure = null;
        session.AssetLoadFailed += told => failure = told;
        session.AddSessionState(Prefab("vehicles/scout"));
        session.QueueWorldModifier((_, _) => created.Add("went on without its vehicle"));

        // The second frame shows that the simulation stays held back after the failure has been
        // told.
        RunFrame();
        RunFrame();

        Assert.Equal("vehicles/scout", failure?.UniqueKey);
        // The slash of the key becomes an underscore in the file's name.
        Assert.Contains("vehicles_scout.json", failure?.Error.Message);
        Assert.Contains(TakeErrors(), error => error.Contains("vehicles_scout.json"));
        Assert.Empty(created);
        // The good wheel came first and is no template, so this query would find it if half of the
        // file had been taken over.
        Assert.Equal(0, session.EntityManager.Query<Wheel>().Count);

        // Removing the state releases the failed load, and the modifier that waited all along
        // runs.
        session.RemoveSessionState<HcSerializedPrefabState>();
        RunFrame();
        Assert.Equal(["went on without its vehicle"], created);
    }

    /// <summary>Whoever reads the log finds the file, also when the error itself tells only the key.</summary>
    [Fact]
    public void AFailedLoadTellsWhichFileWasMeant()
    {
        Write("NoteStateFactory", "A", "{ torn");
        Start();
        session.AddSessionState(new HcLoadAddressableSessionStateState("A", false));
        session.AddSessionState<IHcSessionState>(new HcLoadAddressableSessionStateState("nowhere", false));
        var told = new List<string>();
        void Listen(LogEntry entry) => told.Add(entry.Message);
        EngineLog.WrittenOnThisThread += Listen;
        RunFrame();
        EngineLog.WrittenOnThisThread -= Listen;

        // Only "A" has a file to point to. The unknown key is told by another message, so exactly
        // one line is expected here.
        Assert.Equal(
            [$"[{Runtime.Time.FrameCount}] Failed to load asset: A ({Path.Combine(Folder, "A.json")})"],
            told.Where(message => message.Contains("Failed to load asset:")));
        Assert.Contains("No content has the key 'nowhere'.", TakeErrors());
    }

    [Fact]
    public void AReferenceLoadsAndCopiesWhatItRefersTo()
    {
        Write("SceneObject", "objects/lamp", """{"name": "Lamp"}""");
        var lamp = new HcAddressableReference<SceneObject>("objects/lamp");
        var nothing = default(HcAddressableReference<SceneObject>);
        Open();

        Assert.Equal("Lamp", lamp.LoadAssetAsync().Now().Name);
        var copy = lamp.InstantiateAsync(new Vector3(1, 2, 3), Quaternion.Identity).Now();
        Assert.Equal(new Vector3(1, 2, 3), copy.Transform.Position);
        // Here the argument is the parent of the new copy, not a place.
        Assert.Same(copy, lamp.InstantiateAsync(copy).Now().Parent);
        // An empty reference gives invalid operations instead of throwing, so callers must look at
        // IsValid.
        Assert.False(nothing.LoadAssetAsync().IsValid || nothing.InstantiateAsync().IsValid || nothing.LoadSceneAsync().IsValid);
    }

    [Fact]
    public void AReleasedLoadLeavesNoEntities()
    {
        Write("HcSerializedPrefab", "vehicles/scout", Template);
        Start();
        session.AddSessionState(Prefab("vehicles/scout"));
        // The load has begun but no frame has run, so what it bakes must not appear afterwards.
        session.RemoveSessionState<HcSerializedPrefabState>();
        RunFrame();

        Assert.Equal(0, Wheels.Count);
    }

    [Fact]
    public void AGroupBecomesItsStatesWhenAllTheirFactoriesAreThere()
    {
        WriteFactories("A", "B", "C");
        Start();
        HcAddressableReference<HcSerializedSessionStateFactory>[] references = [new("A"), new("B"), new("C")];
        // Has C loaded before the group asks for it, so that only A and B are still missing.
        var held = session.AssetManager.LoadAddressableAsset<HcSerializedSessionStateFactory>(new HcAddressableLoadRequest("C"));
        RunFrame();
        session.AddSessionState(new HcAddressableSessionStateGroup(references, 0, true));
        // C is there already, but the group makes no state until it has all its factories.
        Assert.Empty(created);

        RunFrame();
        // The order is that of the references, not the order in which they were loaded.
        Assert.Equal(["+A", "+B", "+C"], created);
        // True means that this was the last hold, so the group has given back its own on C.
        Assert.True(session.AssetManager.ReleaseAsset(held));

        session.RemoveSessionState<HcAddressableSessionStateGroup>();
        Assert.Equal(["-A", "-B", "-C"], created[3..]);

        session.AddSessionState(new HcAddressableSessionStateGroup(references, 0, true));
        // Removed while still loading: no state is made or ended, the notes stay at six, and no
        // handle is left behind.
        session.RemoveSessionState<HcAddressableSessionStateGroup>();
        RunFrame();
        Assert.Equal(6, created.Count);
        Assert.Empty(session.AssetManager.GetAssetHandlesWithTagMask(-1));
    }

    /// <summary>The factory is given back exactly once, also when it is there at once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AStateMayBeLoadedWhenItIsNeeded(bool isHeldByOthers)
    {
        WriteFactories("A");
        Start();
        var held = session.AssetManager.LoadAddressableAsset<HcSerializedSessionStateFactory>(new HcAddressableLoadRequest("A"));
        if (isHeldByOthers)
        {
            // With this frame the factory is loaded when the state is added; without it the load
            // is still under way.
            RunFrame();
        }

        session.AddSessionState(new HcLoadAddressableSessionStateState("A", false));
        // A loaded factory makes its state within AddSessionState itself, otherwise in the next
        // frame.
        Assert.Equal(isHeldByOthers ? ["+A"] : [], created);
        RunFrame();
        session.RemoveSessionState<HcLoadAddressableSessionStateState>();

        Assert.Equal(["+A", "-A"], created);
        // If the state had kept its hold on the factory, this release would not be the last and
        // would return false.
        Assert.True(session.AssetManager.ReleaseAsset(held));
    }

    [Fact]
    public void AStateThatGoesBeforeItIsLoadedNeverComes()
    {
        WriteFactories("A");
        Start();
        // This hold keeps the load going after the state has gone. The factory does arrive, and
        // still no state may be made from it.
        var held = session.AssetManager.LoadAddressableAsset<HcSerializedSessionStateFactory>(new HcAddressableLoadRequest("A"));
        session.AddSessionState(new HcLoadAddressableSessionStateState("A", false));
        session.RemoveSessionState<HcLoadAddressableSessionStateState>();
        RunFrame();

        Assert.Empty(created);
        Assert.Equal(HcAssetLoadingState.Loaded, held.LoadingState);
    }

    [Fact]
    public void PairsBecomeStatesOfOneSideAndEmptyReferencesNone()
    {
        // Most pairs fill only one side, and the level has nothing for the simulation. Nothing is
        // loaded from these references, so the files they name needn't exist.
        Write("LevelParts", "parts", """
            {
              "states": [{"simulation": "A"}, {"presentation": "B"}],
              "vehicles": [{"simulationPrefab": "vehicles/scout", "presentationPrefabFactory": "B"}],
              "levels": [{"presentationSceneFactory": "B"}]
            }
            """);
        var parts = Open().Load<LevelParts>("parts").Now();
        List<IHcSessionState> simulation = [], presentation = [];

        HcAddressableReferencePairUtility.CreateSimulationStates(parts.states, simulation);
        HcAddressableReferencePairUtility.CreateSimulationStates(parts.vehicles, simulation);
        HcAddressableReferencePairUtility.CreateSimulationStates(parts.levels, simulation);
        HcAddressableReferencePairUtility.CreatePresentationStates(parts.states, presentation);
        HcAddressableReferencePairUtility.CreatePresentationStates(parts.vehicles, presentation);
        HcAddressableReferencePairUtility.CreatePresentationStates(parts.levels, presentation);

        // One from the states and one from the vehicle. A prefab reference becomes a prefab state
        // directly, a factory reference a state that loads the factory first.
        Assert.Equal(
            [typeof(HcLoadAddressableSessionStateState), typeof(HcSerializedPrefabState)],
            simulation.Select(state => state.GetType()));
        Assert.Equal(Enumerable.Repeat(typeof(HcLoadAddressableSessionStateState), 3), presentation.Select(state => state.GetType()));
    }

    [Fact]
    public void ASceneBecomesTheActiveOneAndGoesWithItsState()
    {
        Write("Scene", "levels/roof", """{"objects": [{"name": "Chimney"}]}""");
        Write("HcSceneStateFactory", "roof", """{"sceneReference": "levels/roof", "setActiveOnLoad": true}""");
        Start();
        session.AddSessionState(new HcLoadAddressableSessionStateState("roof", true));
        // Two frames, since the factory must be loaded before the scene it names can be asked for.
        RunFrame();
        RunFrame();
        Assert.Equal("Chimney", Runtime.Scenes.ActiveScene.Roots.Single().Name);

        session.Dispose();
        // Disposing of the session ends its states, and the scene goes with the state that loaded
        // it.
        Assert.DoesNotContain(Runtime.Scenes.ActiveScene.Roots, root => root.Name == "Chimney");
    }

    /// <summary>
    /// The last argument makes the load hold the simulation back until the template is there.
    /// </summary>
    private static HcSerializedPrefabState Prefab(string key) => new(new HcAddressableLoadRequest(key, 0, true));

    private void WriteFactories(params string[] names)
    {
        foreach (var name in names)
        {
            // Each name serves as the key and as the note, so the created list shows which factory
            // was used.
            Write("NoteStateFactory", name, $$"""{"note": "{{name}}"}""");
        }
    }

    /// <summary>
    /// Files must be written before this call, as all callers do.
    /// </summary>
    private void Start()
    {
        Open();
        session.Initialise("Test");
    }

    private void RunFrame() => Runtime.RunFrame(1 / 60f);

    public struct Wheel : IComponent
    {
        /// <summary>
        /// Filled from the field of the same name in the content, so renaming it breaks the texts
        /// above.
        /// </summary>
        public int size;
    }

    public sealed class LevelParts : DataAsset
    {
        public HcAddressableSimulationPresentationStateFactoryPair[] states = [];
        public HcAddressableSimulationPresentationPrefabPair[] vehicles = [];
        public HcAddressableSimulationPresentationScenePair[] levels = [];
    }

    public sealed class NoteStateFactory : HcSerializedSessionStateFactory
    {
        /// <summary>
        /// One list per thread, so tests that run at the same time on other threads don't mix their
        /// notes. It is null on a thread that hasn't set it.
        /// </summary>
        [ThreadStatic]
        private static List<string>? notes;

        public string note = "";

        public static List<string> Notes
        {
            get => notes!;
            set => notes = value;
        }

        /// <summary>
        /// Takes the list of the thread that makes the state, which must be the one on which the
        /// test set it.
        /// </summary>
        public override IHcSessionState Create() => new OrderedState(Notes, note);
    }
}
