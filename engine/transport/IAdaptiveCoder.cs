namespace Zell.Engine.Transport;

/// <summary>Writes or reads numbers, so that what goes over the line is stated once for both ends.</summary>
public interface IAdaptiveCoder
{
    /// <summary>Passes a number on as its difference from what both ends expect.</summary>
    /// <returns>The number, which a reader only learns here.</returns>
    int Code(Topic topic, int expected, int number);
}
