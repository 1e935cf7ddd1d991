/*
 * Writes flow graphs, screens and scenes as JSON content, lets a StateMachineLoader run them frame
 * by frame, and checks the statuses of the states and the errors in the log. Content has to be
 * written before Start, which opens it and hands the loader the address flows/main; the loader
 * does its work once RunFrames runs. WriteGame builds the largest example, a menu and a drive that
 * lead to each other, for the two tests about screens, while the others write small graphs of
 * their own. The frame counts leave room for loading, so a flow that loads more slowly needs
 * larger ones.
 */
using Orvane.Flow;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Flow;

/// <summary>Flows as content files write them, with screens, scenes and their controls.</summary>
public sealed class FlowContentTests : ContentFixture
{
    /// <summary>
    /// The names matter: WriteGame gives the button logic the name Play and the toggle logic the
    /// name Sound, and the first test looks both up under Loaded/Menu. Renaming a child here breaks
    /// the flow as well as the lookups.
    /// </summary>
    private const string Menu = """
        {
          "name": "Menu",
          "behaviours": [{"type": "DynamicDataAutoRegister", "refreshEntitiesOnStateAttached": true}],
          "children": [
            {"name": "Play", "rect": {}, "behaviours": [{"type": "Button"}, {"type": "FlowButtonConnector"}]},
            {"name": "Sound", "rect": {}, "behaviours": [{"type": "Toggle"}, {"type": "FlowToggleConnector"}]}
          ]
        }
        """;

    [Fact]
    public void AClickLeadsFromAScreenToASceneAndBack()
    {
        WriteGame("""{"type": "StateLoadableAddressablePrefab", "assetReferenceSceneObject": "screens/menu"}""");
        var loader = Start();
        RunFrames(20);
        var menu = loader.Transform.Find("Loaded/Menu")!.Owner;
        Assert.True(menu.IsActive);
        // Drive is marked loadOnParentEnter, so its scene is there before anyone enters it, but
        // its root object stays switched off until then.
        Assert.False(DriveRoot!.IsActive);

        // The click travels through two graphs: the button state links its output to its parent,
        // Menu, and flows/main links Menu's output to Drive.
        menu.Transform.Find("Play")!.Owner.Get<Button>()!.Submit();
        RunFrames(2);
        Assert.Equal(StateStatus.Active, StatusOf(loader, "Drive"));
        Assert.True(DriveRoot.IsActive);
        Assert.Same(Runtime.Scenes.Find("drive"), Runtime.Scenes.ActiveScene);
        // The old screen gets two more frames to go away. By then it must be destroyed, not just
        // hidden.
        RunFrames(2);
        Assert.False(menu.IsAlive);

        // End is the name of the output port in flows/drive, and the two have to match.
        DriveRoot.GetInChildren<DriveLogic>()!.StateSendSignal("End");
        // Menu's screen was destroyed, so it has to load again, which is given more frames than
        // entering a scene that is already there.
        RunFrames(12);
        Assert.Equal(StateStatus.Active, StatusOf(loader, "Menu"));
        // Drive was loaded with its parent, so leaving it leads back to Inactive and not to
        // Unloaded.
        Assert.Equal(StateStatus.Inactive, StatusOf(loader, "Drive"));
        // The lookup starts from the loader again, because the variable still holds the destroyed
        // first screen.
        loader.Transform.Find("Loaded/Menu/Sound")!.Owner.Get<Toggle>()!.Submit();
        RunFrames(2);
        Assert.Equal(StateStatus.Active, StatusOf(loader, "Drive"));
    }

    [Fact]
    public void AScreenThatIsMissingHoldsNobodyUp()
    {
        // Nothing is written at screens/lost, so the load of the screen fails.
        WriteGame("""{"type": "StateLoadableAddressablePrefab", "assetReferenceSceneObject": "screens/lost"}""");
        var loader = Start();
        RunFrames(20);
        var errors = TakeErrors();
        Assert.Contains("Failed to load addressable prefab", errors);
        Assert.Contains(errors, error => error.Contains("screens/lost"));
        // Menu becomes active without its screen, and the failure must not push the flow on to
        // Drive.
        Assert.Equal((StateStatus.Active, StateStatus.Inactive), (StatusOf(loader, "Menu"), StatusOf(loader, "Drive")));
    }

    [Fact]
    public void AGraphThatContainsItselfIsNamed()
    {
        // The inner state refers to the address of its own graph, which would nest without end if
        // it were followed.
        Write("StateDescription", "flows/main", """
            {
              "inputPorts": [{"id": 0}],
              "innerStates": [{"name": "Again", "referencedStateRef": {"addressable": true, "stateDescriptionAddress": "flows/main"}}]
            }
            """);
        var loader = Start();
        RunFrames(4);
        // One error and no more: the loop is cut at the first repetition, and the outer graph runs
        // without the inner state.
        Assert.Equal(["A flow graph contains itself, so the inner one is left out: 'main' -> 'main'."], TakeErrors());
        Assert.Equal(StateStatus.Active, StatusOf(loader, "main"));
        // The port was written with an id but no name, so it gets a name made for it.
        Assert.Equal("Input 0", loader.RootStateAsset!.InputPorts[0].Name);
    }

    [Fact]
    public void ConfigurationTravelsDownUnderItsAliases()
    {
        // Three graphs are nested: main, Middle and Inner. Values set on Middle's place in main
        // must reach Inner under the names that Inner's aliases give them.
        Write("StateDescription", "flows/inner", """{"outputPorts": []}""");
        Write("StateDescription", "flows/middle", """
            {
              "dynamicData": [{"serializedKey": "size", "serializedType": "System.Int32", "serializedValue": "7"}],
              "innerStates": [{
                "name": "Inner", "referencedStateRef": {"stateDescription": "flows/inner"},
                "inheritanceAliases": [{"key": "Speed", "value": "Pace"}, {"key": "Day", "value": "Day"}],
                "stateConfig": [
                  {"serializedKey": "Day", "serializedType": "System.DayOfWeek", "serializedValue": "friday"},
                  {"serializedKey": "Evil", "serializedType": "System.IO.FileInfo", "serializedObjString": "{}"}
                ]
              }]
            }
            """);
        // Speed holds two values, of which serializedObjString wins: 2.5, not 1.5. In the same way
        // the object of Graph wins over its text.
        Write("StateDescription", "flows/main", """
            {"innerStates": [{
              "name": "Middle", "referencedStateRef": {"stateDescription": "flows/middle"},
              "stateConfig": [
                {"serializedKey": "Speed", "serializedType": "System.Single", "serializedValue": "1.5", "serializedObjString": "2.5"},
                {"serializedKey": "Day", "serializedValue": "text"},
                {"serializedKey": "Graph", "serializedEngineObject": "flows/inner", "serializedValue": "text"}
              ]
            }]}
            """);
        var loader = Start();
        RunFrames(4);
        var inner = (State)new StateMachineHierarchy(loader.RootState!).FindState("/main/Middle/Inner")!.State;
        Assert.Equal((2.5f, typeof(float)), (inner.GetStateConfig("Pace"), inner.GetStateConfigType("Pace")));
        // The alias would pass on the text that Middle has for Day, but Inner's own value goes
        // first, and friday is read in spite of its small letter.
        Assert.Equal(DayOfWeek.Friday, inner.GetStateConfigTyped("Day", DayOfWeek.Monday));
        // Inner has the value as Pace and not as Speed, so the caller's default of 3 comes back.
        Assert.Equal(3, inner.GetStateConfigTyped("Speed", 3));
        var middle = (State)new StateMachineHierarchy(loader.RootState!).FindState("/main/Middle")!.State;
        Assert.Equal("inner", middle.GetStateConfigTyped<StateDescription?>("Graph", null)?.Name);
        // The size is dynamic data of Middle, which Inner finds by looking upwards; the written
        // text has become a number.
        Assert.Equal(7, inner.GetDynamicData("size"));
        // A FileInfo isn't built from content: the entry is dropped with an error, and the rest of
        // the configuration still counts.
        Assert.Null(inner.GetStateConfig("Evil"));
        Assert.Equal(["The configuration value 'Evil' can't be read as a System.IO.FileInfo."], TakeErrors());
    }

    [Fact]
    public void AGraphThatCameTooLateCanBeLoadedAgain()
    {
        var reference = new StateDescriptionReference(new AssetReferenceStateDescription("flows/late"));
        // The same reference object serves both loads, so it must not hold on to the failure of
        // the first.
        Assert.Throws<ContentException>(() => reference.Load().Now());
        Write("StateDescription", "flows/late", "{}");
        // Content is opened again so that the graph written meanwhile is found.
        Open();
        Assert.Equal("late", reference.Load().Now().Name);
    }

    [Fact]
    public void AMachineStartsFromTheGraphThatItHasWhenTheOtherOneIsMissing()
    {
        Write("StateDescription", "flows/spare", """{"inputPorts": [{"id": 0}]}""");
        var loader = Start();
        // Nothing is written at flows/main, so the reference that Start sets can't be loaded. The
        // spare asset has to be in place before the frames run, as the loader falls back to it
        // then.
        loader.RootStateAsset = Runtime.Content.Load<StateDescription>("flows/spare").Now();
        RunFrames(4);
        Assert.Contains("Error loading the root state reference!", TakeErrors());
        Assert.Equal(StateStatus.Active, StatusOf(loader, "spare"));
    }

    [Fact]
    public void LogicThatRefusesItsConfigurationStillKnowsItsState()
    {
        // No value is written for Taste, but its setter is called all the same and throws.
        Write("StateDescription", "flows/main", $$"""
            {
              "loadable": {"type": "StateLoadableClass", "classFullName": "{{typeof(PickyLogic).FullName}}"},
              "inputPorts": [{"id": 0}], "outputPorts": [{"id": 0}]
            }
            """);
        var loader = Start();
        RunFrames(4);
        Assert.Equal([$"{nameof(PickyLogic)}, the logic of the state 'main', failed in AssignStateConfig."], TakeErrors());
        // The finish proves that the logic was attached to its state in spite of the error:
        // StateEnter sends output 0, and that ends the machine.
        Assert.True(loader.HasFinished);
    }

    /// <summary>
    /// Looks the scene up anew at each use, and is null while it isn't loaded.
    /// </summary>
    private SceneObject? DriveRoot => Runtime.Scenes.Find("drive")?.Roots[0];

    /// <summary>
    /// Finds a state by its bare name, without a path. The machine must have its root state, so
    /// frames have to run first, and an unknown name ends in a NullReferenceException.
    /// </summary>
    private static StateStatus StatusOf(StateMachineLoader loader, string state) =>
        new StateMachineHierarchy(loader.RootState!).FindAnyState(state)!.State.CurrentStatus;

    /// <summary>A menu whose button and switch lead to a scene, and that scene back to the menu.</summary>
    private void WriteGame(string menu)
    {
        Write("SceneObject", "screens/menu", Menu);
        // FullName writes a nested class with a plus sign, FlowContentTests+DriveLogic, so the
        // name is taken from the type and follows a renaming.
        Write("Scene", "scenes/drive", $$"""
            {"objects": [{"name": "road", "behaviours": [{"type": "{{typeof(DriveLogic).FullName}}"}]}]}
            """);
        Write("StateDescription", "flows/button", """
            {
              "loadable": {"type": "StateLoadableClass", "classFullName": "Orvane.Flow.FlowButtonLogic"},
              "inputPorts": [{"id": 0}], "outputPorts": [{"id": 0}]
            }
            """);
        Write("StateDescription", "flows/toggle", """
            {
              "loadable": {"type": "StateLoadableClass", "classFullName": "Orvane.Flow.FlowToggleLogic"},
              "inputPorts": [{"id": 0}], "outputPorts": [{"id": 0}, {"id": 1}]
            }
            """);
        // Both input links start from port 0, so the button and the toggle wait side by side and
        // either can leave the menu. The doubled dollar sign leaves the single braces of the JSON
        // alone and fills in the doubled ones.
        Write("StateDescription", "flows/menu", $$"""
            {
              "loadable": {{menu}},
              "inputPorts": [{"id": 0}], "outputPorts": [{"id": 0, "name": "Play"}],
              "inputLinks": [{"sourcePoint": 0, "targetGuid": "play"}, {"sourcePoint": 0, "targetGuid": "sound"}],
              "innerStates": [
                {"guid": "play", "name": "Play", "referencedStateRef": {"addressable": true, "stateDescriptionAddress": "flows/button"},
                 "stateConfig": [{"serializedKey": "ButtonName", "serializedValue": "Play"}], "outgoingLinks": [{"targetIsParent": true}]},
                {"guid": "sound", "name": "Sound", "referencedStateRef": {"addressable": true, "stateDescriptionAddress": "flows/toggle"},
                 "stateConfig": [{"serializedKey": "ToggleName", "serializedValue": "Sound"}], "outgoingLinks": [{"targetIsParent": true}]}
              ]
            }
            """);
        Write("StateDescription", "flows/drive", """
            {
              "loadable": {"type": "StateLoadableScene", "sceneName": "scenes/drive", "sceneActiveOnEnter": true},
              "inputPorts": [{"id": 0}], "outputPorts": [{"id": 0, "name": "End"}]
            }
            """);
        // The links form a circle, Menu to Drive and Drive to Menu. Drive loads together with
        // main, while Menu loads when it is entered.
        Write("StateDescription", "flows/main", """
            {
              "inputPorts": [{"id": 0}],
              "inputLinks": [{"sourcePoint": 0, "targetGuid": "menu"}],
              "innerStates": [
                {"guid": "menu", "name": "Menu", "referencedStateRef": {"addressable": true, "stateDescriptionAddress": "flows/menu"},
                 "outgoingLinks": [{"targetGuid": "drive"}]},
                {"guid": "drive", "name": "Drive", "referencedStateRef": {"addressable": true, "stateDescriptionAddress": "flows/drive"},
                 "loadOnParentEnter": true, "outgoingLinks": [{"targetGuid": "menu"}]}
              ]
            }
            """);
    }

    /// <summary>
    /// To be called after the last Write. No frame runs here, so the caller can still change the
    /// loader.
    /// </summary>
    private StateMachineLoader Start()
    {
        Open();
        var loader = new SceneObject("flow").Add<StateMachineLoader>();
        loader.RootStateReference = new StateDescriptionReference(new AssetReferenceStateDescription("flows/main"));
        return loader;
    }

    private void RunFrames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Runtime.RunFrame(0.01f);
        }
    }

    public sealed class DriveLogic : StateLogicBehaviour;

    public sealed class PickyLogic : StateLogic
    {
        [StateConfig]
        public string Taste
        {
            get => "";
            set => throw new ArgumentException("Not this one.");
        }

        public override void StateEnter(int inPortIndex) => StateSendSignal(0);
    }
}
