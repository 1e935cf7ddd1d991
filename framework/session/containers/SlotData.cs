namespace Zell.Halcyon.Session;

/// <summary>The arrays in which the elements of slot maps lie side by side.</summary>
internal static class SlotData
{
    public static void Put<T>(ref T[] data, int place, in T value)
    {
        if (place >= data.Length)
        {
            Array.Resize(ref data, Math.Max(4, data.Length * 2));
        }

        data[place] = value;
    }

    /// <summary>Fills a place with the last element, and lets go of what that one referred to.</summary>
    public static void MoveLast<T>(T[] data, int place, int last)
    {
        data[place] = data[last];
        data[last] = default!;
    }
}
