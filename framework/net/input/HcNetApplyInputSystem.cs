using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Opens each predicted tick by giving every player the input of that tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public abstract class HcNetApplyInputSystem(World world) : EntitySystem(world);

/// <inheritdoc/>
public sealed class HcNetApplyInputSystem<TInput, TInputCom>(World world) : HcNetApplyInputSystem(world)
    where TInput : struct, IHcNetPlayerInput<TInput>
    where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
{
    // Somebody who has been silent for longer has let go of the controls.
    private const int MaxPredictedTicks = 11;

    private readonly bool isClient = world.Find<HcNetClientSystem>() is not null;
    private readonly Query players = world.Query<HcSimulationPlayer, Buffer<TInput>, TInputCom>();

    protected override void OnUpdate()
    {
        var tick = isClient ? Entities.Singleton<HcNetClientTime>().currentPredictionTick : Entities.Singleton<HcTime>().simulationTick;
        var server = isClient ? null : World.Find<HcNetServerInputReceiveSystem<TInput>>();
        foreach (var player in players)
        {
            if (!player.Buffer<TInput>().GetClosestInputAtTick(tick, out var input))
            {
                // New here, or a bot of the server, which says itself what it does.
                continue;
            }

            // On a server, what has come too late is still done once.
            var isNew = server is not null && input.Tick != player.Read<TInputCom>().Input.Tick;
            var age = tick - input.Tick;
            if (age > MaxPredictedTicks)
            {
                input.SetDefaultValues();
            }
            else if (age > 0 && !isNew)
            {
                input.PredictFromPreviousSnapshot(input);
            }

            server?.GiveLateCommand(player.Entity, ref input);
            player.Write<TInputCom>().Input = input;
        }
    }
}
