namespace Zell.Clankers.Bench;

/// <summary>Something worth measuring. A class of its own in this project is all that it takes: the program finds it.</summary>
public interface IScenario
{
    /// <summary>What the command line calls it.</summary>
    string Name { get; }

    /// <summary>What it measures, in a line.</summary>
    string Summary { get; }

    /// <summary>Measures and prints; see <see cref="Figures"/>.</summary>
    void Run();
}
