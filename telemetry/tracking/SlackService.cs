using Orvane.Core;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Tracking;

/// <summary>Takes what servers would tell their makers. It stays in the log of this machine, and there is never a secret in it.</summary>
public sealed class SlackService
{
    public void Post(string message, bool forceLocalLog = false)
    {
        if (forceLocalLog)
        {
            EngineLog.Info($"[TO SLACK] [{ProgramVersion.Numbers}] [{Environment.MachineName}] {message}");
        }
    }
}
