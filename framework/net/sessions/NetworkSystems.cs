using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>The systems that both ends of a connection have.</summary>
internal static class NetworkSystems
{
    /// <summary>Requests what both ends need to talk, and returns the calls that they can make.</summary>
    internal static HcNetRpcSystem Connection(this Borrowed borrowed, IHcWorldModifyContext context)
    {
        borrowed.System<HcNetPreSimGroup>(context);
        borrowed.System<HcNetPostSimGroup>(context);
        borrowed.System<HcNetDriverSystem>(context);
        borrowed.System<HcNetReceiveSystem>(context);
        borrowed.System<HcNetHeartbeatSystem>(context);
        borrowed.System<HcNetReceiveEcbs>(context);
        borrowed.System<HcNetRpcSendSystem>(context);
        borrowed.System<HcNetPreSimEcbs>(context);
        borrowed.System<HcNetPostSimEcbs>(context);
        var rpcs = borrowed.System<HcNetRpcSystem>(context);
        rpcs.RegisterHandshake();
        return rpcs;
    }

    /// <summary>Requests what both ends need to spawn entities and to compute their future from the inputs of the players.</summary>
    internal static void Prediction<TInput, TInputCom>(this Borrowed borrowed, IHcWorldModifyContext context)
        where TInput : struct, IHcNetPlayerInput<TInput>
        where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
    {
        borrowed.System<HcNetEntitySpawnGroup>(context);
        borrowed.System<HcNetEntitySpawnEcbs>(context);
        borrowed.System<HcNetEntityPredictionGroup>(context);
        borrowed.System<HcNetApplyInputSystem<TInput, TInputCom>>(context);
        borrowed.System<HcNetPredictionStartSystem>(context);
        borrowed.System<HcNetEntityPredictionEndEcbs>(context);
    }
}
