namespace Zell.Clankers.Rendering;

/// <summary>A name by which shaders read a value or a texture, as a number that is quick to look up. The first number is 1.</summary>
public static class ShaderProperty
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, int> Numbers = [];
    private static readonly List<string> Names = ["(none)"];

    public static int Of(string name)
    {
        lock (Gate)
        {
            if (!Numbers.TryGetValue(name, out var number))
            {
                Numbers[name] = number = Names.Count;
                Names.Add(name);
            }

            return number;
        }
    }

    public static string NameOf(int number)
    {
        lock (Gate)
        {
            return number > 0 && number < Names.Count ? Names[number] : Names[0];
        }
    }
}
