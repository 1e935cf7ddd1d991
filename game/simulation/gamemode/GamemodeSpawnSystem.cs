using Zell.Clankers.Codecs;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Creates the entity that holds the state of the match.</summary>
public sealed class GamemodeSpawnSystem(World world) : BaseGamemodeSpawnSystem(world)
{
    protected override void OnServerUpdate()
    {
        if (!Entities.HasSingleton<GamemodeComponent>())
        {
            Entities.Add<GamemodeComponent>(HcNetUtility.CreatePredictedNetworkEntity<GamemodeEntity>(Entities));
        }
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        // There is one match, however many requests there are.
        var gamemode = HcNetUtility.CreatePredictedNetworkEntity<GamemodeEntity>(Barrier.Commands);
        Barrier.Commands.Add<GamemodeComponent>(gamemode);
        registrar.RegisterNetEntity(Barrier.Commands, 0, gamemode);
    }
}
