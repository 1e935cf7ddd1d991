/*
 * Checks how containers owned by scene contexts are found, named and dropped, and how bindings can
 * lead to objects in a scene. A context adds its container in SetupContainers; after that,
 * behaviours and plain objects are injected from it, by identifier once there are several. The
 * contexts and users at the end are minimal, and the word "hello" shows that a value came from the
 * "main" container. Each test has its own Runtime, which is disposed after it.
 */
using Orvane.Injection;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Injection;

public sealed class ContextTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AContainerIsFoundByNameUntilItsContextIsDestroyed()
    {
        var user = new User();
        // Has to come before the first context is added, since it expects that no container is
        // known.
        Assert.Equal("No containers found in the ContextRoot", Refusal(() => InjectionUtil.Inject(user)));
        var context = new SceneObject("main").Add<MainContext>();
        Assert.Equal("hello", new SceneObject("user").Add<UserBehaviour>().Word);

        new SceneObject("lasting").Add<LastingContext>();
        // Two containers now exist, so an injection without an identifier is refused as ambiguous,
        // while naming "main" works.
        Assert.Contains("specify a container identifier", Refusal(() => InjectionUtil.Inject(user)));
        InjectionUtil.Inject(user, "main");
        Assert.Equal("hello", user.Word);
        runtime.RunFrame(0);
        Assert.True(context.HasStarted);

        // Just the main context's object is destroyed. After a frame its name must be unknown,
        // while "lasting" is still found.
        context.Owner.Destroy();
        runtime.RunFrame(0);
        Assert.Equal(
            "The container identifier: main do not exist in the ContextRoot.",
            Assert.Throws<ContextRootException>(() => ContextRoot.GetContainerByIdentifier("main")).Message);
        Assert.Equal("lasting", ContextRoot.GetContainerByIdentifier("lasting").Identifier);
    }

    [Fact]
    public void ANameIsTakenOnce()
    {
        var errors = new List<string?>();
        // Adding the second context does not throw to the caller; its failure arrives as a log
        // entry, so the messages are gathered here.
        EngineLog.WrittenOnThisThread += entry => errors.Add(entry.Exception?.Message);
        new SceneObject("main").Add<MainContext>();
        var container = ContextRoot.GetContainerByIdentifier("main");
        new SceneObject("second").Add<MainContext>();
        Assert.Equal(["The container identifier: main already exist in the ContextRoot."], errors);
        Assert.Same(container, ContextRoot.GetContainerByIdentifier("main"));
    }

    [Fact]
    public void ASceneInjectorFillsWhatHangsBelowItsContext()
    {
        var top = new SceneObject("top") { IsActive = false };
        var context = top.Add<MainContext>();
        context.InjectionType = BehaviourInjectionType.Children;
        top.Add<SceneInjector>();
        // The child is inactive in its own right and stays so when top is activated. Its word must
        // therefore come from the injector on top, which has to reach inactive children too.
        var sleeping = new SceneObject("child", top) { IsActive = false }.Add<UserBehaviour>();
        top.SetActive(true);
        Assert.Equal("hello", sleeping.Word);
    }

    [Fact]
    public void BindingsMayLeadToPartsOfScenes()
    {
        var container = new InjectionContainer("scene").RegisterExtension<EngineBindingContainerExtension>();
        // With the extension registered, a behaviour cannot be bound as a plain singleton; the
        // bindings below name a template or a scene object instead.
        Assert.Throws<BindingException>(() => container.Bind<UserBehaviour>().ToSingleton());

        var template = SceneObject.CreateTemplate("template");
        template.Add<Lamp>();
        container.Bind<Lamp>().AddBinding(new TemplateBinding(typeof(Lamp), template), BindingInstance.Transient).As("copies");
        container.Bind<Lamp>().AddBinding(new SceneObjectBinding(typeof(Lamp)), BindingInstance.Singleton).As("new");
        container.Bind<Lamp>().AddBinding(new SceneObjectBinding(typeof(Lamp), "lost"), BindingInstance.Singleton).As("lost");
        Assert.NotSame(Resolve("copies"), Resolve("copies"));
        Assert.Same(Resolve("new"), Resolve("new"));
        Assert.Equal("The object \"lost\" was not found in the scene.", Assert.Throws<BindingException>(() => Resolve("lost")).Message);

        // The lookup by name passes through three states: no such object, an object without a
        // Lamp, and one with it. The first two throw, and the failures must not be remembered, as
        // the third resolve succeeds. The object hangs below "street", so the search has to go
        // deeper than the top level.
        var street = new SceneObject("lost", new SceneObject("street"));
        Assert.Throws<BindingException>(() => Resolve("lost"));
        Assert.Same(street.Add<Lamp>(), Resolve("lost"));

        object Resolve(string identifier) => container.Resolve(typeof(Lamp), InjectionMember.None, null, null, null, identifier);
    }

    private static string Refusal(Action action) => Assert.Throws<InvalidOperationException>(action).Message;

    private sealed class MainContext : ContextRoot
    {
        /// <summary>
        /// Hides the inherited member of the same name, so the test reads the flag that Init sets
        /// here.
        /// </summary>
        public new bool HasStarted { get; private set; }

        protected override void SetupContainers() => AddContainer(new InjectionContainer("main")).Bind<string>().ToInstance("hello");

        protected override void Init() => HasStarted = true;
    }

    private sealed class LastingContext : ContextRoot
    {
        protected override void SetupContainers() => AddContainer(new InjectionContainer("lasting"), neverDestroy: true);

        protected override void Init()
        {
        }
    }

    private sealed class User
    {
        [Inject]
        public string? Word { get; private set; }
    }

    private sealed class UserBehaviour : InjectableBehaviour
    {
        [Inject]
        public string? Word { get; private set; }
    }

    private sealed class Lamp : Behaviour;
}
