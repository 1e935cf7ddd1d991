namespace Zell.Clankers.Rendering;

/// <summary>The names of the layers by which cameras, lights and volumes choose among scene objects.</summary>
public static class Layers
{
    public const int All = ~0;

    private static readonly string[] Names = ["Default", "Bloom", "Interface", "Menu", "Left", "Right"];

    /// <summary>The number of a layer; -1 if none has that name.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);

    /// <summary>The bit of a layer in masks; none if there is no such layer.</summary>
    public static int Mask(string name) => Find(name) is >= 0 and var layer ? 1 << layer : 0;
}
