using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public sealed class SimulationObserverTests : SessionFixture
{
    [Fact]
    public void AnObserverFollowsItsEntityOnceATickAndOnceAFrame()
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.SetMaxFixedUpdatesPerFrame(5);
        var watched = new SceneObject("watcher");
        var provider = watched.Add<Provider>();
        var observer = watched.Add<Observer>();
        observer.observer = provider;
        RunFrame();
        Assert.Empty(observer.Seen);

        provider.Session = Session;
        RunFrame();
        Assert.Empty(observer.Seen);

        provider.Target = Entities.Create();
        RunFrame(Step * 3);
        RunFrame(0);
        Assert.Equal(["tick 6", "frame", "frame"], observer.Seen);
        Assert.Equal(2, observer.Asked);

        Session.Dispose();
        RunFrame();
        RunFrame();
    }

    private sealed class Provider : SimulationObserverEntityProvider
    {
        public IHcSession? Session { get; set; }

        public Entity Target { get; set; }

        public override IHcSession? HalcyonSession => Session;

        public override Entity TargetEntity => Target;
    }

    private sealed class Observer : SimulationObserverBehaviour
    {
        public List<string> Seen { get; } = [];

        public int Asked { get; private set; }

        /// <summary>Not ready when it is first asked.</summary>
        protected override bool CacheSystems(World world) => ++Asked == 2;

        protected override void OnSimulationTick(uint tick, EntityManager entityManager, Entity entity) => Seen.Add($"tick {tick}");

        protected override void OnUpdate(EntityManager entityManager, Entity entity) => Seen.Add("frame");
    }
}
