using Zell.Clankers.Workshop;
using Zell.Engine.Content;

namespace Zell.Clankers.Tests.Workshop;

public sealed class ContentBuildTests : IDisposable
{
    private const string TwelvePoints = "[0,0],[0,0],[0,0],[0,0],[0,0],[0,0],[0,0],[0,0],[0,0],[0,0],[0,0],[0,0]";
    private const string ManyPoints = TwelvePoints + "," + TwelvePoints + "," + TwelvePoints;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("content");

    public ContentBuildTests()
    {
        Write("paints.json", """{ "red": { "colour": "#FF0000" } }""");
        Write("models/box.json", """{ "parts": [{ "shape": "box", "paint": "red", "solid": true }] }""");
    }

    private string Output => Path.Combine(folder.FullName, "output");

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData("models/a.json", "{ 'parts': [\n{ 'shape': 'box', 'paint': 'red', 'ruond': 1 }] }", 2, "Part has no 'ruond'")]
    [InlineData("models/a.json", "{ 'parts': [{ 'shape': 'box',\n'paint': 'blue' }] }", 2, "There is no paint 'blue'")]
    [InlineData("models/a.json", "{ 'parts': [\n\n{ 'shape': 'lathe' }] }", 3, "A lathe needs an 'outline'")]
    [InlineData("models/a.json", "{ 'parts': [\n{ 'shape': 'outline', 'paint': 'red', 'solid': true, 'outline': [" + ManyPoints + "] }] }", 2, "32 points at most")]
    [InlineData("models/a.json", "{ 'parts': [\n{ 'shape': 'outline', 'paint': 'red', 'outline': [[0, 0], [1, 0], [1, 1], [0, 0]] }] }", 2, "are the same")]
    [InlineData("models/a.json", "{ 'parts': [], 'colours': {\n'body': 'red' } }", 2, "each as #RRGGBB")]
    [InlineData("models/a.json", "{ 'parts': [\n", 2, "")]
    [InlineData("data/a.json", "{ 'type':\n'Nothing' }", 2, "There is no data asset 'Nothing'")]
    [InlineData("data/a.json", "{ 'type': 'VehiclePhysicsModifiers',\n'modifier': 1 }", 2, "VehiclePhysicsModifiers has no 'modifier'")]
    [InlineData("data/a.json", "{ 'type': 'VehiclePhysicsModifiersTable', 'objectsList':\n['data/b'] }", 2, "No content has the key 'data/b'")]
    [InlineData("data/a.json", "{ 'type': 'VehiclePhysicsModifiersTable',\n'objectsList': 1 }", 2, "A list is expected")]
    [InlineData("data/a.json", "{ 'type': 'Timeline', 'tracks': [{ 'type': 'EffectDriverTrack', 'clips': [\n1] }] }", 2, "This is no ")]
    [InlineData("data/a.json", "{ 'type': 'ProjectileConfiguration',\n'homing': null }", 2, "can't be null")]
    [InlineData("data/a.json", "{ 'type': 'VehiclePhysicsModifiersTable', 'objectsList': [\nnull] }", 2, "can't hold null")]
    [InlineData("data/a.json", "{ 'type': 'MovementConfiguration',\n'maxSpeed': 'fast' }", 2, "A number is expected")]
    [InlineData("objects/a.json", "{ 'name': 'a', 'behaviours': [\n{ 'type': 'Nobody' }] }", 2, "There is no behaviour 'Nobody'")]
    [InlineData("objects/a.json", "{ 'name': 'a',\n'type': 3 }", 2, "A text is expected")]
    [InlineData("objects/a.json", "{ 'name': 'a', 'behaviours':\n{ 'type': 'MeshRenderer' } }", 2, "A list is expected")]
    [InlineData("templates/a.json", "{ 'components':\n{ 'type': 'TeamComponentAuthoring' } }", 2, "A list is expected")]
    [InlineData("data/a.json", "{ 'type': 'VehiclePhysicsModifiersTable', 'objectsList':\n['data/b/*'] }", 2, "no content \"data/b/*\"")]
    [InlineData("data/a.json", "{ 'type': 'VehiclePhysicsModifiers',\n'guid': '12' }", 2, "A GUID is")]
    [InlineData("templates/a.json", "{\n'componets': [] }", 2, "A template has no 'componets'")]
    [InlineData("templates/a.json", "{ 'components': [\n{ 'type': 'PhysicsBodyAuthoring', 'size': [1, 0, 1] }] }", 2, "lie in one plane")]
    [InlineData("models/a.json", "{ 'parts': [\n{ 'shape': 3 }] }", 2, "This is no ShapeKind")]
    [InlineData("models/a.json", "{ 'parts': [\nnull] }", 2, "A Part is expected")]
    [InlineData("templates/a.json", "{ 'components': [\n{ 'type': 'NoAuthoring' }] }", 2, "There is no authoring class 'NoAuthoring'")]
    [InlineData("templates/a.json", "{ 'components': [{ 'type': 'TeamComponentAuthoring',\n'value': 'TeamC' }] }", 2, "This is no Team. There are None, TeamA")]
    [InlineData("templates/a.json", "{ 'components': [\n{ 'type': 'PhysicsBodyAuthoring', 'model': 'models/b' }] }", 2, "no model")]
    [InlineData("levels/a.json", "{ 'pieces': [], 'models': [\n{ 'model': 'models/b' }] }", 2, "no model")]
    [InlineData("levels/a.json", "{ 'pieces': [], 'entities': [\n{ 'template': 'templates/b', 'at': [0, 0, 0] }] }", 2, "no template")]
    [InlineData("templates/a.json", "{ 'components': [\n{ 'type': 'PhysicsBodyAuthoring', 'size': [1, -1, 1] }] }", 2, "can't be below 0")]
    [InlineData("templates/a.json", "{ 'components': [{ 'type': 'PhysicsBodyAuthoring',\n'mass': 0 }] }", 2, "'mass' must be above 0")]
    [InlineData("models/a.json", "{ 'parts': [{ 'shape': 'box', 'paint': 'red',\n'size': [1, -1, 1] }] }", 1, "Every size must be above 0")]
    [InlineData("models/a.json", "{ 'parts': [{ 'shape': 'ball', 'paint': 'red',\n'around': 100000 }] }", 2, "100000 is too much")]
    [InlineData("levels/a.json", "{ 'pieces': [{ 'shape': 'box', 'paint': 'red',\n'size': [11800, 2, 82] }] }", 2, "11800 is too much")]
    [InlineData("levels/a.json", "{ 'pieces': [{ 'shape': 'box', 'paint': 'red' },\n{ 'shape': 'box', 'paint': 'red', 'size': [1800, 2, 820] }] }", 2, "1800 m wide")]
    [InlineData("levels/a.json", "{ 'pieces': [], 'models': [{ 'model': 'models/box',\n'at': [0, 0, -9000] }] }", 2, "-9000 is too much")]
    [InlineData("sounds/a.json", "{\n'knock': { 'group': 'blow', 'parts': [] } }", 2, "There is no group 'blow'")]
    [InlineData("sounds/a.json", "{ 'knock': { 'parts': [\n{ 'struck': 'ice' }] } }", 2, "There is no material 'ice'")]
    [InlineData("sounds/a.json", "{ 'knock': { 'parts': [\n{ 'note': 'F4 H4' }] } }", 2, "There is no note 'H4'")]
    [InlineData("sounds/engines.json", "{ 'car': {\n'tickNote': 'H4' } }", 2, "There is no note 'H4'")]
    [InlineData("sounds/music/a.json", "{ 'tracks': { 'tune': { 'play': {}, 'order': 'a', 'bars': {\n'a': '. F4+H4! -' } } } }", 2, "There is no note 'H4'")]
    [InlineData("sounds/music/a.json", "{ 'tracks': { 'tune': { 'play': {}, 'bars': { 'a': 'F4' },\n'order': 'a b' } } }", 2, "There is no bar 'b'")]
    [InlineData("sounds/music/a.json", "{ 'tracks': { 'drums': { 'kit': { 'k': {} }, 'order': 'a', 'bars': {\n'a': 'k . s' } } } }", 2, "There is no 's' in the kit")]
    [InlineData("data/a.json", "{ 'type': 'LevelDefinition', 'serializedScene':\n{ 'sceneReference': 'scenes/levels/b', 'serializedSubScene': 'levels/a' } }", 2, "not the scene of")]
    [InlineData("scenes/levels/a.json", "{ 'objects': [{ 'name': 'x', 'behaviours': [\n{ 'type': 'MeshRenderer', 'model': 'levels/b/scenery' }] }] }", 2, "another level")]
    [InlineData("data/a.json", "{ 'type': 'MovementConfiguration',\n'maxSpeed': -3 }", 2, "above 0")]
    [InlineData("data/a.json", "{ 'type': 'AgentProfile', 'brainProfile': { 'type': 'BrainForAutomatedTestingProfile' } }", 1, "'actionsProfile' is missing")]
    [InlineData("data/a.json", "{ 'type': 'AgentProfile', 'brainProfile': { 'type': 'BrainForPlayerSimulationProfile' }, 'shootingProfile': {}, 'navigationProfile': {},\n'actionsProfile': { 'actionsList': [{ 'executor': { 'type': 'Wait' } }] } }", 2, "can't choose Wait")]
    [InlineData("data/a.json", "{ 'type': 'ActionsProfile', 'actionsList': [{ 'executor': { 'type': 'Navigate' }, 'decisionFactors': [\n{ 'factor': { 'type': 'InFrontOfMeFactor' } }] }] }", 2, "Navigate has no target")]
    [InlineData("data/a.json", "{ 'type': 'ActionsProfile', 'actionsList': [{ 'executor': { 'type': 'Collect' }, 'decisionFactors': [\n{ 'factor': { 'type': 'TargetStunnedFactor' } }] }] }", 2, "no vehicle")]
    [InlineData("data/a.json", "{ 'type': 'ActionsProfile', 'actionsList': [{ 'executor': { 'type': 'Collect' }, 'decisionFactors': [\n{ 'factor': { 'type': 'DistanceFromMeFactor' } }] }] }", 2, "range must end above 0")]
    [InlineData("data/a.json", "{ 'type': 'Vehicle', 'vehicleItemType': 1001, 'vehicleUpgradesDefinition': { 'vehicleUpgradeDefinitions':\n[{}, {}] } }", 2, "has 2 levels")]
    public void AMistakeIsToldWithItsPlace(string name, string text, int line, string reason)
    {
        var path = Write(name, text.Replace('\'', '"'));

        var mistake = Assert.Single(Build());
        Assert.Equal((path, line), (mistake.File, mistake.Line));
        Assert.Contains(reason, mistake.Reason);
    }

    /// <summary>Not for each file that needs the faulty one.</summary>
    [Theory]
    [InlineData("{ 'name': 'gun', 'behaviours': [\n{ 'type': 'Nobody' }] }")]
    [InlineData("{ 'name': 'gun', 'behaviours': [{ 'type': 'Animator',\n'controller': 'data/lost' }] }")]
    public void AMistakeIsToldOnce(string text)
    {
        Write("data/found.json", """{ "type": "VehiclePhysicsModifiersTable" }""");
        var gun = Write("objects/gun.json", text.Replace('\'', '"'));
        Write("objects/car.json", """{ "name": "car", "children": [{ "name": "gun", "template": "objects/gun" }] }""");
        Write("objects/show.json", """{ "name": "show", "children": [{ "name": "car", "template": "objects/car" }] }""");
        Write("scenes/show.json", """{ "objects": [{ "name": "show", "template": "objects/show" }] }""");

        var mistake = Assert.Single(Build());
        Assert.Equal((gun, 2), (mistake.File, mistake.Line));
    }

    /// <summary>Though most of them need a faulty one, and the levels of a vehicle are no content while its template is none.</summary>
    [Fact]
    public void AllMistakesAreToldInOneBuild()
    {
        string[] faulty =
        [
            WriteFaulty("data/health.json", "{ 'type': 'HealthConfiguration', 'maxHaelth': 3 }"),
            WriteFaulty("data/ice.json", "{ 'type': 'VehiclePhysicsModifeirs' }"),
            WriteFaulty("data/sets/all.json", "{ 'type': 'VehiclePhysicsModifiersCollection', 'objectsList': ['data/ice'], 'nmae': 1 }"),
            WriteFaulty("flows/a.json", "{ 'type': 'StateDescription', 'inputLinks': [{ 'sourcePoint': 'In', 'targetGuid': 'b', 'targetPoint': 'In' }], 'inputPorts': [{ 'id': 0, 'name': 'In' }] }"),
            WriteFaulty("levels/a.json", "{ 'pieces': [{ 'shape': 'box', 'piant': 'red' }], 'models': [{ 'model': 'models/box' }], 'entities': [{ 'template': 'templates/car', 'at': [0, 0, 0] }] }"),
            WriteFaulty("models/box.json", "{ 'parts': [{ 'shape': 'bxo', 'paint': 'red' }] }"),
            WriteFaulty("objects/car.json", "{ 'name': 'car', 'template': 'objects/thing', 'behaviours': [{ 'type': 'MeshRenderer', 'modle': 'models/box' }] }"),
            WriteFaulty("objects/thing.json", "{ 'name': 'thing', 'behaviours': [{ 'type': 'Nobody' }] }"),
            WriteFaulty("scenes/a.json", "{ 'objects': [{ 'name': 'car', 'template': 'objects/car' }, { 'name': 'x', 'behaviours': [{ 'type': 'Nobody' }] }] }"),
            WriteFaulty("templates/car.json", "{ 'vehicle': 'data/vehicle', 'components': [{ 'type': 'HealthAuthoring', 'healthConfiguration': 'data/health' }], }, }"),
            WriteFaulty("templates/cone.json", "{ 'components': [{ 'type': 'HealthAuthoring', 'healthConfiguration': 'data/health' }, { 'type': 'PhysicsBodyAuthoring', 'mas': 1 }] }"),
        ];
        Write("data/vehicle.json", """{ "type": "Vehicle", "serializedPrefab": ["templates/car", "templates/car/*"], "metaPrefab": "objects/car" }""");

        Assert.Equal(faulty, Build().Select(mistake => mistake.File!).Order(StringComparer.Ordinal));

        string WriteFaulty(string name, string text) => Write(name, text.Replace('\'', '"'));
    }

    /// <summary>A file may need a faulty one itself, and again by way of another.</summary>
    [Fact]
    public void AMistakeThatIsMetOnTwoWaysIsToldOnce()
    {
        var faulty = Write("objects/a.json", "{");
        Write("objects/b.json", """{ "name": "b", "template": "objects/a" }""");
        Write("objects/c.json", """{ "name": "c", "rect": {}, "behaviours": [{ "type": "ModelPhoto", "template": "objects/a", "pilot": "objects/b" }] }""");
        Assert.Equal(faulty, Assert.Single(Build()).File);
    }

    /// <summary>Nothing can sound right without them, so that needn't be said of each sound.</summary>
    [Theory]
    [InlineData("sounds/groups.json", "{ 'blow': { 'luod': -20 } }")]
    [InlineData("sounds/groups.json", "{")]
    [InlineData("sounds/materials.json", "{ 'ice': { 'at': 'H4' } }")]
    [InlineData("paints.json", "{ 'red': { 'colour': 'red' } }")]
    public void AMistakeInWhatAllShareIsToldOnce(string name, string text)
    {
        Write("sounds/groups.json", """{ "blow": {} }""");
        Write("sounds/knock.json", """{ "ice": { "group": "blow", "parts": [{ "struck": "ice" }] } }""");
        Write("sounds/materials.json", """{ "ice": { "modes": [[1, 1, 1]] } }""");
        Assert.Empty(Build());
        var faulty = Write(name, text.Replace('\'', '"'));
        Assert.Equal(faulty, Assert.Single(Build()).File);
    }

    /// <summary>Making a sound can fail in many ways, and its recipe is to blame for each.</summary>
    [Theory]
    [InlineData("sounds/a.json", "{\n'knock': { 'group': 'blow', 'loop': 1e9 } }")]
    [InlineData("sounds/a.json", "\n[{ 'group': 'blow' }]")]
    [InlineData("sounds/engines.json", "{\n'car': { 'strokes': [30, 90], 'beat': [] } }")]
    [InlineData("sounds/music/a.json", "{ 'tempo': 0, 'tracks': {\n'tune': { 'play': {}, 'order': 'a', 'bars': { 'a': 'F4' } } } }")]
    public void ASoundThatCannotBeMadeIsToldWithItsPlace(string name, string text)
    {
        Write("sounds/groups.json", """{ "blow": {}, "engine": {}, "music": {} }""");
        var path = Write(name, text.Replace('\'', '"'));
        var mistake = Assert.Single(Build());
        Assert.Equal((path, 2), (mistake.File, mistake.Line));
    }

    [Fact]
    public void EachCopyWithTheGuidOfAnotherIsTold()
    {
        string[] paths = [.. "abcd".Select(name => Write(
            $"data/{name}.json", """{ "type": "VehiclePhysicsModifiers", "guid": "ba856d91-e11d-402f-adda-ed600bbd5f62" }"""))];
        Assert.Equal(paths[1..], Build().Select(mistake => mistake.File).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void OneMistakeInAFileDoesNotHideTheNext()
    {
        Write("objects/a.json", """
            { "name": "a", "behaviours": [{ "type": "MeshRenderer",
              "modle": "models/box",
              "castsShadows": 2 }], "children": [
              { "name": "b", "size": 3 },
              { "name": "c", "behaviours": [{ "type": "Nobody" }] }] }
            """);
        Assert.Equal([2, 3, 4, 5], Build().Select(mistake => mistake.Line).Order());
    }

    [Fact]
    public void AFolderStandsForAllThatIsInIt()
    {
        Write("objects/props/ball.json", """{ "name": "ball" }""");
        Write("objects/props/cone.json", """{ "name": "cone" }""");
        Write("objects/props.json", """{ "name": "props", "children": [{ "name": "prop", "template": "objects/props/*" }] }""");
        Write("data/sets/a.json", """{ "type": "VehiclePhysicsModifiersCollection" }""");
        Write("data/sets/b.json", """{ "type": "VehiclePhysicsModifiersCollection" }""");
        Write("data/sets.json", """{ "type": "VehiclePhysicsModifiersTable", "objectsList": ["data/sets/b", "data/sets/*"] }""");

        Assert.Empty(Build());
        Assert.Contains("""objects/props/ball" }, { "name": "prop", "template": "objects/props/cone" }]""", Built("objects/props.json"));
        Assert.Contains("""["data/sets/b", "data/sets/a"]""", Built("data/sets.json"));
    }

    [Fact]
    public void LinksNameTheirPortsAndTheGameGetsTheNumbers()
    {
        WriteFlow("""{ "sourcePoint": "Play", "targetGuid": "level", "targetPoint": "Again" }""");
        Assert.Empty(Build());
        Assert.Contains("""
            "inputLinks": [{ "sourcePoint": 3, "targetGuid": "lobby", "targetPoint": 0 }],
            """, Built("flows/main.json"));
        Assert.Contains("""
            { "sourcePoint": 7, "targetGuid": "level", "targetPoint": 4 }
            """, Built("flows/main.json"));
    }

    [Theory]
    [InlineData("'sourcePoint': 'Paly', 'targetGuid': 'level', 'targetPoint': 'Enter'", "'flows/lobby' has no \"Paly\" among its outputPorts. There are \"Quit\", \"Play\".")]
    [InlineData("'sourcePoint': 'Play', 'targetGuid': 'level', 'targetPoint': 1", "'flows/level' has no 1 among its inputPorts. There are \"Enter\", \"Again\".")]
    [InlineData("'sourcePoint': 'Play', 'targetIsParent': true, 'targetPoint': 'Start'", "'flows/main' has no \"Start\" among its outputPorts. There are \"End\".")]
    [InlineData("'sourcePoint': 'Play', 'targetGuid': 'levle', 'targetPoint': 'Enter'", "There is no state \"levle\" here to link to. There are \"lobby\", \"level\".")]
    [InlineData("'sourcePoint': 'Play', 'targetPoint': 'Enter'", "'targetGuid' is missing.")]
    [InlineData("'targetGuid': 'level', 'targetPoint': 'Enter'", "'sourcePoint' is missing.")]
    public void ALinkThatLeadsNowhereTellsWhereItCould(string link, string reason)
    {
        var flow = WriteFlow($"{{ {link} }}".Replace('\'', '"'));
        var mistake = Assert.Single(Build());
        Assert.Equal((flow, 6, reason), (mistake.File, mistake.Line, mistake.Reason));
    }

    /// <summary>Who copies a state or a port easily leaves the old one's name in it.</summary>
    [Theory]
    [InlineData("'innerStates': [{ 'guid': 'a' }, { 'guid': 'a' }]", "Two innerStates have the guid \"a\". Each needs its own.")]
    [InlineData("'outputPorts': [{ 'id': 1, 'name': 'Play' }, { 'id': 1, 'name': 'Quit' }]", "Two outputPorts have the id 1. Each needs its own.")]
    [InlineData("'inputPorts': [{ 'id': 1, 'name': 'Enter' }, { 'id': 2, 'name': 'Enter' }]", "Two inputPorts have the name \"Enter\". Each needs its own.")]
    public void NamesInAFlowAreClear(string twins, string reason)
    {
        Write("flows/a.json", $"{{ 'type': 'StateDescription', {twins} }}".Replace('\'', '"'));
        Assert.Equal(reason, Assert.Single(Build()).Reason);
    }

    /// <summary>An editor easily breaks the line on which an object stands for several.</summary>
    [Fact]
    public void AFolderInABrokenLineIsToldWithItsPlace()
    {
        Write("data/sets/a.json", """{ "type": "VehiclePhysicsModifiers" }""");
        Write("data/sets/b.json", """{ "type": "VehiclePhysicsModifiers" }""");
        var path = Write("data/a.json", "{ \"type\": \"HcSessionStateGroupFactory\", \"childStates\": [{\n\"prefab\": \"data/sets/*\" }] }");
        var mistake = Assert.Single(Build());
        Assert.Equal((path, 2), (mistake.File, mistake.Line));
    }

    [Fact]
    public void AVehicleNeedsSprings()
    {
        Write("data/movement.json", """{ "type": "MovementConfiguration" }""");
        Write("data/suspension.json", """{ "type": "SuspensionConfiguration" }""");
        Write("data/modifiers.json", """{ "type": "VehiclePhysicsModifiersCollection" }""");
        Write("templates/a.json", """
            { "components": [{ "type": "VehicleMechanicsAuthoring",
              "movement": "data/movement", "suspension": "data/suspension", "physicsModifiers": "data/modifiers" }] }
            """);

        Assert.Contains("'suspension' has no supensionPoints", Assert.Single(Build()).Reason);
    }

    [Fact]
    public void ALevelTellsWhatAMatchWouldMiss()
    {
        Write("levels/a.json", """{ "pieces": [] }""");
        Assert.Collection(
            Build().Select(mistake => mistake.Reason).Order(),
            reason => Assert.StartsWith("A level without drop zones needs 6", reason),
            reason => Assert.StartsWith("The ground must be flat", reason));
    }

    [Fact]
    public void ATeamLevelTellsWhatEachTeamMisses()
    {
        Write("templates/zone.json", """
            { "components": [{ "type": "CoinDropZoneEntityAuthoring" }, { "type": "CoinDropZoneNetEntityAuthoring" },
              { "type": "CollectableDropZoneAuthoring", "collectionDistance": 4, "team": "$team" }] }
            """);
        Write("templates/spawn.json", """{ "components": [{ "type": "VehicleSpawnPointAuthoring", "team": "$team" }] }""");
        Write("levels/a.json", """
            { "pieces": [{ "shape": "box", "paint": "red", "size": [50, 1, 50], "at": [0, -0.5, 0] }], "entities": [
              { "template": "templates/zone", "at": [0, 0, 0], "team": "TeamA" },
              { "template": "templates/zone", "at": [7, 0, 0], "team": "None" },
              { "template": "templates/spawn", "at": [0, 0, 9], "team": "TeamB" }] }
            """);
        Assert.Equal(
            [
                "A level with drop zones needs coin spawn points.",
                "Drop zones must not overlap: nobody would know where his coins go.",
                "TeamA needs 3 or more spawn points, and has 0.",
                "TeamB needs 3 or more spawn points, and has 1.",
                "TeamB needs one drop zone, and has 0.",
            ],
            Build().Select(mistake => mistake.Reason).Order());
    }

    [Fact]
    public void MistakesReadLikeThoseOfACompiler()
    {
        var output = new StringWriter();
        Problems.Print(output, [new ContentException("content/x.json", 12, 5, "'size' must be above 0.")]);
        Assert.Equal("content/x.json(12,5): error CONTENT: 'size' must be above 0.", output.ToString().Trim());
    }

    [Fact]
    public void TwoThingsMayNotShareAGuid()
    {
        const string Guid = "ba856d91-e11d-402f-adda-ed600bbd5f62";
        Write("data/a.json", $$"""{ "type": "VehiclePhysicsModifiers", "guid": "{{Guid}}" }""");
        Write("data/b.json", $$"""{ "type": "VehiclePhysicsModifiers", "guid": "{{Guid}}" }""");
        Assert.Contains("data/a.json", Assert.Single(Build()).Reason);
    }

    /// <summary>Who copies a vehicle would otherwise drive the old one.</summary>
    [Theory]
    [InlineData("Vehicle", "vehicleName", "\"Racer\"", "\"Zippy\"")]
    [InlineData("Vehicle", "vehicleId", "\"Racer\"", "\"Scout\"")]
    [InlineData("Vehicle", "vehicleItemType", "77", "78")]
    [InlineData("LevelDefinition", "levelName", "\"Roof\"", "\"Cellar\"")]
    public void ACopyNeedsANameOfItsOwn(string type, string member, string name, string other)
    {
        Write("data/b.json", $$"""{ "type": "{{type}}", "{{member}}": {{name}} }""");
        Write("data/c.json", $$"""{ "type": "{{type}}", "{{member}}": {{other}} }""");
        var copy = Write("data/a.json", $$"""{ "type": "{{type}}", "{{member}}": {{name}} }""");
        File.SetLastWriteTimeUtc(copy, DateTime.UtcNow.AddMinutes(1));

        var mistake = Assert.Single(Build());
        Assert.Equal(copy, mistake.File);
        Assert.StartsWith("'data/b' has", mistake.Reason);
    }

    [Fact]
    public void ACopiedVehicleNeedsAPicture()
    {
        Write("objects/a.json", """{ "name": "a" }""");
        Write("data/vehicles/a.json", """{ "type": "Vehicle", "vehicleId": "Racer", "vehicleName": "A", "vehicleItemType": 7, "metaPrefab": "objects/a" }""");
        Write("data/vehicles/b.json", """{ "type": "Vehicle", "vehicleId": "Scout", "vehicleName": "B", "vehicleItemType": 8, "metaPrefab": "objects/a" }""");
        var pictures = Write("data/pictures.json", """
            { "type": "VehicleUIAssetsConfiguration",
              "vehicleUiAssetsList": [{ "vehicleId": "Racer", "image": "objects/a" }] }
            """);
        var mistake = Assert.Single(Build());
        Assert.Equal((pictures, 2), (mistake.File, mistake.Line));
        Assert.Equal("""There is no picture of 'data/vehicles/b'. Its line is { "vehicleId": "Scout", "image": "objects/a" }.""", mistake.Reason);
    }

    [Fact]
    public void ACopiedLevelDoesNotShowTheOldOne()
    {
        const string scene = """{ "objects": [{ "name": "a", "template": "objects/scenery/a" }, { "name": "kite", "template": "objects/scenery/kite" }] }""";
        Write("objects/scenery/a.json", """{ "name": "a" }""");
        Write("objects/scenery/kite.json", """{ "name": "kite" }""");
        Write("scenes/levels/a.json", scene);
        var copy = Write("scenes/levels/b.json", scene);
        Assert.Equal(copy, Assert.Single(Build()).File);

        Write("scenes/levels/b.json", """{ "objects": [] }""");
        copy = Write("data/levels/b.json", """{ "type": "LevelDefinition", "levelName": "B", "aiFactoryAddress": "scenes/levels/a" }""");
        Assert.Equal(copy, Assert.Single(Build()).File);
    }

    [Fact]
    public void OnlyWhatChangedIsMadeAnew()
    {
        Write("models/other.json", """{ "parts": [{ "shape": "ball", "paint": "red" }] }""");
        Assert.Empty(Build());
        var (box, other) = (Path.Combine(Output, "models/box.model"), Path.Combine(Output, "models/other.model"));
        var (boxTime, otherTime) = (File.GetLastWriteTimeUtc(box), File.GetLastWriteTimeUtc(other));

        Write("models/other.json", """{ "parts": [{ "shape": "box", "paint": "red" }] }""");
        Assert.Empty(Build());
        Assert.Equal(boxTime, File.GetLastWriteTimeUtc(box));
        Assert.NotEqual(otherTime, File.GetLastWriteTimeUtc(other));

        File.Delete(Path.Combine(folder.FullName, "content/models/other.json"));
        Assert.Empty(Build());
        Assert.False(File.Exists(other));
    }

    [Fact]
    public void AMistakeCostsNoneOfTheWorkDoneBefore()
    {
        Assert.Empty(Build());
        var box = Path.Combine(Output, "models/box.model");
        File.WriteAllText(box, "Who makes it anew writes over this.");
        File.SetLastWriteTimeUtc(box, DateTime.UtcNow.AddDays(-1));

        var slip = Write("data/a.json", "{");
        Assert.Single(Build());
        File.Delete(slip);
        Assert.Empty(Build());
        Assert.StartsWith("Who", File.ReadAllText(box));
    }

    [Fact]
    public void WhatOtherProgramsLeaveInTheFolderIsNoContent()
    {
        foreach (var name in (string[])["models/.DS_Store", "data/.DS_Store", "models/.box.json.swp", "models/box.json~", "models/box.json.orig"])
        {
            File.SetAttributes(Write(name, "\0\0\0"), FileAttributes.Hidden);
        }

        Assert.Empty(Build());
        Assert.DoesNotContain("DS_Store", Built("catalog.json"));
    }

    /// <summary>Or who has put up a wall would be let onto servers without it.</summary>
    [Theory]
    [InlineData("templates/a.json", "{ 'components': [{ 'type': 'TeamComponentAuthoring', 'value': '$' }] }", "TeamA", "TeamB")]
    [InlineData("models/ramp.json", "{ 'parts': [{ 'shape': 'ramp', 'paint': 'red', 'solid': true, 'size': [$, 1, 1] }] }", "7", "9")]
    public void TheCatalogTellsWhetherTwoHaveTheSameLevels(string name, string text, string one, string other)
    {
        var sums = Array.ConvertAll((string[])[one, other, one], value =>
        {
            Write(name, text.Replace('\'', '"').Replace("$", value));
            Assert.Empty(Build());
            return Built("catalog.json").Split('\n').Single(line => line.Contains("sum of levels"));
        });
        Assert.Equal(sums[0], sums[2]);
        Assert.NotEqual(sums[0], sums[1]);
    }

    /// <summary>Or who breaks a build off and takes back what he has changed would keep what it had made by then.</summary>
    [Fact]
    public void WhatABrokenOffBuildHasMadeIsMadeAnew()
    {
        Assert.Empty(Build());
        var box = Path.Combine(Output, "models/box.model");
        var right = File.ReadAllBytes(box);
        File.WriteAllText(box, "of another box");
        File.SetLastWriteTimeUtc(box, DateTime.UtcNow.AddMinutes(1));
        Assert.Empty(Build());
        Assert.Equal(right, File.ReadAllBytes(box));
    }

    /// <summary>Nor does a mistake make it right that keeps the next build from making it.</summary>
    [Fact]
    public void WhatABrokenOffBuildHasMadeIsMadeAnewAfterAMistakeToo()
    {
        Assert.Empty(Build());
        var box = Path.Combine(Output, "models/box.model");
        var right = File.ReadAllBytes(box);
        File.WriteAllText(box, "of another box");
        File.SetLastWriteTimeUtc(box, DateTime.UtcNow);

        var source = Path.Combine(folder.FullName, "content/models/box.json");
        var text = File.ReadAllText(source);
        File.WriteAllText(source, "{");
        Assert.Single(Build());
        File.WriteAllText(source, text);
        Assert.Empty(Build());
        Assert.Equal(right, File.ReadAllBytes(box));
    }

    private IReadOnlyList<ContentException> Build() => ContentBuild.Run(Path.Combine(folder.FullName, "content"), Output);

    private string Built(string name) => File.ReadAllText(Path.Combine(Output, name));

    /// <summary>A lobby that leads to a level by one link, on line 6.</summary>
    private string WriteFlow(string link)
    {
        const string Port = """{ "type": "StateDescription", """;
        Write("flows/lobby.json", Port + """ "inputPorts": [{ "id": 0, "name": "Enter" }], "outputPorts": [{ "id": 2, "name": "Quit" }, { "id": 7, "name": "Play" }] }""");
        Write("flows/level.json", Port + """ "inputPorts": [{ "id": 0, "name": "Enter" }, { "id": 4, "name": "Again" }] }""");
        return Write("flows/main.json", $$"""
            {
              "type": "StateDescription", "inputPorts": [{ "id": 3, "name": "Start" }], "outputPorts": [{ "id": 0, "name": "End" }],
              "inputLinks": [{ "sourcePoint": "Start", "targetGuid": "lobby", "targetPoint": "Enter" }],
              "innerStates": [
                { "guid": "lobby", "referencedStateRef": { "addressable": true, "stateDescriptionAddress": "flows/lobby" }, "outgoingLinks": [
                  {{link}}
                ] },
                { "guid": "level", "referencedStateRef": { "addressable": true, "stateDescriptionAddress": "guid:flows/level" } }
              ]
            }
            """);
    }

    private string Write(string name, string text)
    {
        var path = Path.GetFullPath(Path.Combine(folder.FullName, "content", name));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }
}
