using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Gives a player the number that he has on all peers, and room for his inputs.</summary>
/// <param name="networkId">The number. The whole simulation knows the player by it.</param>
/// <param name="isRemotePlayerOnClient">Whether he sits at another machine and this one is not the server.</param>
public sealed class HcNetPlayerState<TInput, TInputCom>(int networkId, bool isRemotePlayerOnClient) : IHcPlayerState
    where TInput : struct, IHcNetPlayerInput<TInput>
    where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
{
    public int NetworkId => networkId;

    public void InitState(IHcSession session, IHcPlayer player)
    {
        var entities = session.EntityManager;
        var entity = session.GetPlayerEntity(player);
        entities.Write<HcSimulationPlayer>(entity).id = networkId;
        entities.AddBuffer<TInput>(entity);
        entities.Add<TInputCom>(entity);
        if (isRemotePlayerOnClient)
        {
            entities.Add<HcNetClientRemotePlayer>(entity);
        }
        else
        {
            entities.Remove<HcNetClientRemotePlayer>(entity);
        }
    }

    public void DestroyState(IHcSession session, IHcPlayer player)
    {
        var entity = session.GetPlayerEntity(player);
        session.EntityManager.Remove<HcNetClientRemotePlayer>(entity);
        session.EntityManager.Remove<Buffer<TInput>>(entity);
    }
}
