using Zell.Clankers.Accounts;
using Zell.Engine.Storage;

namespace Zell.Clankers.Bench.Starting;

/// <summary>How long a player, or whoever started a server, waits.</summary>
public sealed class StartScenario : IScenario
{
    private const int Starts = 5;

    public string Name => "start";

    public string Summary => $"the program from its start to lobby, match and ready server, {Starts} times each; close other programs first";

    public void Run()
    {
        using var data = DataFolder.Temporary();
        var account = new AccountFile(new DataFolder(Path.Combine(data.Path, "Clankers", "synced")), "account.json", TimeProvider.System);
        account.Change(LocalAccount.CoreUserId, player => AccountRules.SetName(player, "Bench"));
        Print("lobby", "ChangeGameState to: Lobby");
        Print("server ready", "ready ", "-startServer", "-serverPort", "0");
        Print("match", "ChangeGameState to: InGame", "-level", "coin-haul");

        void Print(string name, string sign, params string[] arguments)
        {
            var times = Enumerable.Range(0, Starts).Select(_ => StartedProgram.Time(data.Path, sign, arguments)).Order().ToArray();
            Figures.Print(name, times[Starts / 2], "ms");
        }
    }
}
