using Orvane.Flow;

namespace Zell.Clankers.Ui;

/// <summary>The phase between menu and result. A match begins in <see cref="StateEnter"/> and ends in <see cref="StateExit"/>.</summary>
public sealed class DriveState : DynamicDataAutoRegister
{
    public override void StateEnter(int inPortIndex)
    {
        base.StateEnter(inPortIndex);
        StateSendSignal("Started");
    }
}
