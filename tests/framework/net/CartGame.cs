using System.Net;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>
/// The smallest game that needs all of the network: every player has a cart that runs along a line, and may throw stones, which a
/// client does ahead of the server.
/// </summary>
internal struct CartInput : IHcNetPlayerInput<CartInput>
{
    public float Push;
    public bool Throw;

    public uint Tick { get; set; }

    public readonly bool HasCommand => false;

    public readonly void TakeCommand(in CartInput other)
    {
    }

    public void CatchUp(in CartInput missed) => Throw |= missed.Throw;

    public void SetDefaultValues() => (Push, Throw) = (0, false);

    public void PredictFromPreviousSnapshot(in CartInput previous) => (Push, Throw) = (previous.Push, false);

    public void Sanitise() => Push = Math.Clamp(Push, -1, 1);

    public readonly void Serialize(ref BitWriter writer) => SerializeDelta(ref writer, default);

    public void Deserialize(ref BitReader reader) => DeserializeDelta(ref reader, default);

    public readonly void SerializeDelta(ref BitWriter writer, in CartInput baseline)
    {
        writer.WritePackedIntDelta((int)(Push * 1000), (int)(baseline.Push * 1000));
        writer.WritePackedIntDelta(Throw ? 1 : 0, baseline.Throw ? 1 : 0);
    }

    public void DeserializeDelta(ref BitReader reader, in CartInput baseline)
    {
        Push = reader.ReadPackedIntDelta((int)(baseline.Push * 1000)) / 1000f;
        Throw = reader.ReadPackedIntDelta(baseline.Throw ? 1 : 0) != 0;
    }
}

internal struct CartInputComponent : IHcNetPlayerInputComponent<CartInput>
{
    public CartInput Input { get; set; }
}

/// <summary>What a person or a script does at the controls.</summary>
internal sealed class CartControls(Func<CartInput> input) : IHcPlayerInputSampler<CartInputComponent>
{
    public CartInputComponent SampleInput() => new() { Input = input() };
}

internal struct Cart : IComponent;

internal struct Stone : IComponent;

internal struct Motion : IComponent
{
    public float Position;
    public float Speed;

    /// <summary>What a step makes of it for a cart.</summary>
    public void Push(float push, float seconds)
    {
        Speed += ((push * 10) - Speed) * 0.1f;
        Position += Speed * seconds;
    }
}

/// <summary>The record of carts and stones alike.</summary>
internal struct MotionSnapshot : IHcNetEntitySnapshotData
{
    public uint tick;
    public int Owner;
    public int Position;
    public int Speed;

    public uint Tick { readonly get => tick; set => tick = value; }
}

internal struct MotionSpawnRequest<TEntity> : IHcNetEntitySpawnRequest<MotionSnapshot>
{
    public int NetEntId { get; set; }

    public MotionSnapshot Snapshot { get; set; }
}

internal sealed class MotionKind<TEntity>(Action<int, MotionSnapshot>? applied = null)
    : HcNetEntityKind<TEntity, MotionSnapshot, MotionSpawnRequest<TEntity>>(capacity: 2) where TEntity : struct, IComponent
{
    protected internal override Query WithReplicated(Query query) => query.With<Motion, HcOwnedByPlayer>();

    protected internal override void Save(Row entity, ref MotionSnapshot snapshot, HcNetReferenceResolver references)
    {
        var motion = entity.Read<Motion>();
        snapshot.Owner = entity.Read<HcOwnedByPlayer>().playerId;
        snapshot.Position = (int)MathF.Round(motion.Position * 1000);
        snapshot.Speed = (int)MathF.Round(motion.Speed * 1000);
    }

    protected internal override void Apply(Row entity, in MotionSnapshot snapshot, HcNetReferenceResolver references)
    {
        applied?.Invoke(entity.Read<HcNetEntity>().netEntId, snapshot);
        entity.Write<HcOwnedByPlayer>().playerId = snapshot.Owner;
        entity.Write<Motion>() = new Motion { Position = snapshot.Position / 1000f, Speed = snapshot.Speed / 1000f };
    }
}

/// <summary>Gives each player a cart and takes it away when he has gone.</summary>
internal sealed class CartSpawnSystem(World world) : HcNetEntitySpawnSystem<Cart, MotionSpawnRequest<Cart>, MotionSnapshot>(world)
{
    private readonly Query players = world.Query<HcSimulationPlayer>();
    private readonly Query carts = world.Query<Cart, HcOwnedByPlayer>();

    public override bool UsesPrediction => false;

    protected override void OnServerUpdate()
    {
        foreach (var player in players)
        {
            var id = player.Read<HcSimulationPlayer>().id;
            if (!Owns(id))
            {
                var cart = HcNetUtility.CreatePredictedNetworkEntity<Cart>(Barrier.Commands);
                Barrier.Commands.Add(cart, new HcOwnedByPlayer { playerId = id });
                Barrier.Commands.Add<Motion>(cart);
            }
        }

        foreach (var cart in carts)
        {
            if (cart.Read<HcOwnedByPlayer>().playerId > 0 && !IsThere(cart.Read<HcOwnedByPlayer>().playerId))
            {
                Barrier.Commands.Destroy(cart.Entity);
            }
        }
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        for (var index = 0; index < registrar.SpawnCount; index++)
        {
            var cart = HcNetUtility.CreatePredictedNetworkEntity<Cart>(Barrier.Commands);
            Barrier.Commands.Add<HcOwnedByPlayer>(cart);
            Barrier.Commands.Add<Motion>(cart);
            registrar.RegisterNetEntity(Barrier.Commands, index, cart);
        }
    }

    private bool Owns(int playerId)
    {
        foreach (var cart in carts)
        {
            if (cart.Read<HcOwnedByPlayer>().playerId == playerId)
            {
                return true;
            }
        }

        return false;
    }

    private bool IsThere(int playerId)
    {
        foreach (var player in players)
        {
            if (player.Read<HcSimulationPlayer>().id == playerId)
            {
                return true;
            }
        }

        return false;
    }
}

/// <summary>Stones fly for a second. Those that a client has thrown itself are the server's once it tells of them.</summary>
internal sealed class StoneSpawnSystem(World world) : HcNetEntitySpawnSystem<Stone, MotionSpawnRequest<Stone>, MotionSnapshot>(world)
{
    public override bool UsesPrediction => true;

    protected override void OnClientAttachPredicted(in PredictedEntityAttacher attacher)
    {
        foreach (var stone in PredictedEntitiesQuery)
        {
            for (var index = 0; index < attacher.SpawnCount; index++)
            {
                var request = attacher.GetSpawnRequest(index);
                var age = request.Snapshot.Tick - stone.Read<HcNetPredictedEntitySpawn>().spawnedTick;
                if (request.Snapshot.Owner == stone.Read<HcOwnedByPlayer>().playerId
                    && age <= HcNetPredictedEntitySpawn.MaxLifeTime
                    && attacher.RequestAttachment(stone.Entity, index))
                {
                    break;
                }
            }
        }
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        for (var index = 0; index < registrar.SpawnCount; index++)
        {
            registrar.RegisterNetEntity(Barrier.Commands, index, Create(Barrier.Commands, default, default));
        }
    }

    internal static Entity Create(Commands commands, int owner, Motion motion)
    {
        var stone = HcNetUtility.CreatePredictedNetworkEntity<Stone>(commands);
        commands.Add(stone, new HcOwnedByPlayer { playerId = owner });
        commands.Add(stone, motion);
        return stone;
    }
}

/// <summary>Carts are pushed and roll out; stones keep their speed.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
internal sealed class MotionRule(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query players = world.Query<HcSimulationPlayer, CartInputComponent>();
    private readonly Query carts = world.Query<Cart, Motion, HcOwnedByPlayer>();
    private readonly Query stones = world.Query<Stone, Motion>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        foreach (var stone in stones)
        {
            ref var motion = ref stone.Write<Motion>();
            motion.Position += motion.Speed * FixedDeltaTime;
            if (IsAuthoritative && motion.Position > 50)
            {
                Barrier.Commands.Destroy(stone.Entity);
            }
        }

        foreach (var cart in carts)
        {
            var owner = cart.Read<HcOwnedByPlayer>().playerId;
            var input = InputOf(owner);
            ref var motion = ref cart.Write<Motion>();
            motion.Push(input.Push, FixedDeltaTime);
            if (input.Throw && allowEcsStructuralChanges)
            {
                StoneSpawnSystem.Create(Barrier.Commands, owner, new Motion { Position = motion.Position, Speed = 60 });
                StoneSpawnSystem.Create(Barrier.Commands, owner, new Motion { Position = motion.Position, Speed = 60 });
            }
        }
    }

    private CartInput InputOf(int playerId)
    {
        foreach (var player in players)
        {
            if (player.Read<HcSimulationPlayer>().id == playerId)
            {
                return player.Read<CartInputComponent>().Input;
            }
        }

        return default;
    }
}
