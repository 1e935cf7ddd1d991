using System.Globalization;

namespace Zell.Clankers.Ui;

/// <summary>Texts that change all the time during a match. The usual ones are made once, so that showing them makes no garbage.</summary>
internal static class Texts
{
    private const int UsualSeconds = 600;
    private const int UsualNumbers = 200;

    private static readonly string[] Clocks = [.. Enumerable.Range(0, UsualSeconds).Select(MakeClock)];
    private static readonly string[] Numbers = [.. Enumerable.Range(0, UsualNumbers).Select(number => $"{number}")];

    /// <summary>Minutes and seconds, such as "2:05".</summary>
    public static string Clock(int seconds) => seconds is >= 0 and < UsualSeconds ? Clocks[seconds] : MakeClock(seconds);

    /// <summary>Large ones with separators, such as "1,500".</summary>
    public static string Number(int number) => number is >= 0 and < UsualNumbers ? Numbers[number] : number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>What there is of what it takes, such as "51/1,500".</summary>
    public static string Share(int current, int total) => $"{Number(current)}/{Number(total)}";

    private static string MakeClock(int seconds) => $"{seconds / 60}:{seconds % 60:00}";
}
