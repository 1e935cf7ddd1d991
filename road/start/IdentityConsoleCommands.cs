using Zell.Clankers.Services;
using Zell.Debugging;

namespace Zell.Clankers.Road;

/// <summary>Lets developers see as whom they play.</summary>
internal sealed class IdentityConsoleCommands : IDisposable
{
    private readonly IdentityManager identity;

    public IdentityConsoleCommands(IdentityManager identity)
    {
        this.identity = identity;
        DebugMembers.Current.Add(this);
    }

    [CMDCommand(IdentityManager.CommandDescription)]
    public void LogRuntimeIdentity() => identity.LogRuntimeIdentity();

    public void Dispose() => DebugMembers.Current.Remove(this);
}
