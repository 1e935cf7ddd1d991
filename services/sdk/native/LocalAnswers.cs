using Zell.Clankers.Accounts;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Vantor.Native;

/// <summary>
/// Answers in the place of a backend, by the same rules. Calls are dealt with one after another and beside the frame, as an account
/// is on the disk before its owner hears of it.
/// </summary>
internal sealed class LocalAnswers(DataFolder folder) : IDisposable
{
    private static readonly TimeSpan LastPatience = TimeSpan.FromSeconds(5);

    private readonly AccountFile store = new(folder, "account.json", TimeProvider.System);
    private Task last = Task.CompletedTask;

    /// <summary>Carries a call out and hands its answer over, on another thread.</summary>
    public void Ask(string method, string parameters, Action<BackendAnswer> answer) =>
        last = last.ContinueWith(_ => answer(Answer(method, parameters)), TaskScheduler.Default);

    /// <summary>Waits for what is under way: a match may have ended a moment ago.</summary>
    public void Dispose()
    {
        last.Wait(LastPatience);
        store.SaveWhatIsLeft();
    }

    private BackendAnswer Answer(string method, string parameters)
    {
        try
        {
            var calls = new AccountCalls(store, TimeProvider.System, () => AccountCalls.OpenForAll);
            return new BackendAnswer(
                JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK,
                method == LocalAccount.FinishMatchMethod ? FinishMatch(parameters) : calls.Answer(LocalAccount.CoreUserId, method, parameters));
        }
        catch (AccountException refusal)
        {
            return BackendAnswer.Refused(refusal.Code, refusal.Message);
        }
        catch (Exception exception)
        {
            EngineLog.Error($"{method} failed.", exception);
            return BackendAnswer.Failed;
        }
    }

    private string FinishMatch(string parameters)
    {
        var result = Orvane.Core.JsonSerializer.Deserialize<GamemodeResult[]>(parameters)![0];
        store.Change(LocalAccount.CoreUserId, account => AccountRules.FinishMatch(account, result, TimeProvider.System.GetUtcNow()));
        return "{}";
    }
}
