namespace Zell.Halcyon.Session;

/// <summary>Makes a group of the states that other factories make.</summary>
public class HcSessionStateGroupFactory : HcSerializedSessionStateFactory
{
    public HcSerializedSessionStateFactory[] childStates = [];

    public IHcSessionState[] CreateChildStates() => [.. childStates.Select(factory => factory.Create())];

    public override IHcSessionState Create() => new HcSessionStateGroup(CreateChildStates());
}
