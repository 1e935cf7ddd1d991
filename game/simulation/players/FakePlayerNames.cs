namespace Zell.Clankers.Simulation;

/// <summary>What bots are called.</summary>
public static class FakePlayerNames
{
    public static IReadOnlyList<string> Names { get; } =
    [
        "Mila", "Bumper77", "Oskar", "TinCan", "Juno", "Sprocket", "Hugo", "RoofRat", "Nadia", "Wheelie",
        "Pavel", "CoinMagnet", "Freya", "Skidmark", "Tomas", "Gizmo42", "Ines", "RustBucket", "Arlo", "Clutch",
        "Sanna", "TurboTurtle", "Emil", "Wobble", "Lucia", "Dentist", "Kofi", "SpringHeel", "Maja", "Ratchet9",
        "Bruno", "LooseBolt", "Aiko", "Zigzag", "Felix", "PaperJam", "Noor", "Boing", "Viktor", "TopSpin",
        "Greta", "Crumble", "Samir", "NoBrakes", "Elsa", "Pinwheel", "Diego", "Cogwheel", "Linnea", "Fender",
        "Marek", "SugarRush", "Zoe", "Tilt", "Anton", "GrandDrift", "Priya", "Hubcap", "Jonas", "Biscuit",
        "Carla", "Overcooked", "Levi", "MintSauce", "Ronja", "Dynamo", "Otto", "LastCoin", "Selma", "Pebble",
        "Ivo", "Backflip3", "Yara", "Knuckle", "Theo", "SlowPoke", "Alma", "Ping", "Rafael", "Marmalade",
        "Signe", "Thunderbun", "Kian", "Detour", "Petra", "Flapjack", "Milo", "OilSpill", "Hanna", "Whirligig",
        "Luca", "Chimney", "Edda", "Gasket", "Nils", "HotGlue", "Vera", "Topple", "Ruben", "Lemonade",
    ];

    /// <summary>Of bots whose places follow one another, each has another name. Nobody shall meet his own.</summary>
    public static string Choose(int place, IEnumerable<string> players)
    {
        var name = Names[place % Names.Count];
        return players.Contains(name) ? Names[(place + (Names.Count / 2)) % Names.Count] : name;
    }
}
