using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Remembers which systems a session state has requested, so that it releases exactly these.</summary>
internal sealed class SystemRequests
{
    private readonly List<Type> requested = [];

    internal T Request<T>(IHcWorldModifyContext context) where T : EntitySystem
    {
        requested.Add(typeof(T));
        return context.RequestSystem<T>();
    }

    /// <summary>Requests what both ends of a connection need to talk, and returns the calls that they can make.</summary>
    internal HcNetRpcSystem RequestConnection(IHcWorldModifyContext context)
    {
        Request<HcNetPreSimGroup>(context);
        Request<HcNetPostSimGroup>(context);
        Request<HcNetDriverSystem>(context);
        Request<HcNetReceiveSystem>(context);
        Request<HcNetHeartbeatSystem>(context);
        Request<HcNetReceiveEcbs>(context);
        Request<HcNetRpcSendSystem>(context);
        Request<HcNetPreSimEcbs>(context);
        Request<HcNetPostSimEcbs>(context);
        var rpcs = Request<HcNetRpcSystem>(context);
        rpcs.RegisterHandshake();
        return rpcs;
    }

    /// <summary>Requests what both ends need to spawn entities and to compute their future from the inputs of the players.</summary>
    internal void RequestPrediction<TInput, TInputCom>(IHcWorldModifyContext context)
        where TInput : struct, IHcNetPlayerInput<TInput>
        where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
    {
        Request<HcNetEntitySpawnGroup>(context);
        Request<HcNetEntitySpawnEcbs>(context);
        Request<HcNetEntityPredictionGroup>(context);
        Request<HcNetApplyInputSystem<TInput, TInputCom>>(context);
        Request<HcNetPredictionStartSystem>(context);
        Request<HcNetEntityPredictionEndEcbs>(context);
    }

    /// <summary>Releases them, the latest first: systems use those that were there before them.</summary>
    internal void ReleaseAll(IHcWorldModifyContext context)
    {
        for (var index = requested.Count - 1; index >= 0; index--)
        {
            context.ReleaseSystem(requested[index]);
        }

        requested.Clear();
    }
}
