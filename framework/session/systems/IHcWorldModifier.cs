namespace Zell.Halcyon.Session;

/// <summary>A change of the systems of a session's world, made at the start of a frame.</summary>
public interface IHcWorldModifier
{
    void Execute(IHcSession session, IHcWorldModifyContext context);
}

/// <summary>A change that is written where it is queued.</summary>
public sealed class HcWorldModifierAction(Action<IHcSession, IHcWorldModifyContext> action) : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context) => action(session, context);
}
