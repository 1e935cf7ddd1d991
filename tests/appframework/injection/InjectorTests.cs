/*
 * Checks how a container turns a request into an object: which binding answers, which constructor
 * and members are used, how a parent is consulted and what failures say. Each test binds into a
 * fresh container, then resolves a type, instantiates a class or injects into a finished object.
 * The private classes at the end record what reached them, so a test can tell the order of
 * injection or the chosen constructor from their values.
 */
using Orvane.Injection;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Injection;

public class InjectorTests
{
    private readonly InjectionContainer container = new("test");

    private interface IPart;

    [Fact]
    public void ASingletonIsBuiltOnceAndATransientEachTime()
    {
        container.Bind<IPart>().ToSingleton<Wheel>();
        container.Bind<Engine>().ToTransient(typeof(Engine));
        Assert.Same(container.Resolve<IPart>(), container.Resolve<IPart>());
        Assert.NotSame(container.Resolve<Engine>(), container.Resolve<Engine>());
        // The container answers for its own type without a binding made here.
        Assert.Same(container, container.Resolve<InjectionContainer>());
    }

    [Fact]
    public void AFactoryClassIsBuiltOnceAndAskedEachTime()
    {
        // The value is the factory's type and not an instance. One Counter must serve both
        // requests: a new one each time would give 1, 1 and not 1, 2.
        container.Bind<int>().AddBinding(typeof(Counter), BindingInstance.Factory);
        Assert.Equal([1, 2], [container.Resolve<int>(), container.Resolve<int>()]);
    }

    [Fact]
    public void TheFirstBindingThatFitsTheRequestAnswers()
    {
        container.Bind<IPart>().ToSingleton<Engine>().WhenInto<Racer>();
        container.Bind<IPart>().ToSingleton<Wheel>();
        container.Bind<IPart>().ToSingleton<Horn>().As("loud");
        container.Bind<Racer>().ToSingleton();

        // Asked for directly, there is no Racer to inject into, so the Engine binding is passed
        // over, and so is the one named "loud". Wheel is left.
        Assert.IsType<Wheel>(container.Resolve<IPart>());
        var racer = container.Resolve<Racer>();
        // Inside a Racer the Engine binding fits and comes first. The array takes each fitting
        // binding without an identifier in binding order: Engine, then Wheel, but not Horn.
        Assert.IsType<Engine>(racer.Part);
        Assert.IsType<Horn>(racer.Horn);
        Assert.Equal([typeof(Engine), typeof(Wheel)], racer.Parts.Select(part => part.GetType()));
        Assert.Equal("field, method", racer.Steps);
    }

    [Fact]
    public void TheBindingsOfAChildHideThoseOfItsParent()
    {
        container.Bind<IPart>().ToSingleton<Wheel>();
        var child = new InjectionContainer("child", container);
        Assert.Same(container.Resolve<IPart>(), child.Resolve<IPart>());

        // One binding of its own is enough to hide the parent's, even if it does not fit: the
        // request has no identifier, "loud" is skipped, and the parent's Wheel is not tried. No
        // object is being injected into, hence the empty name in the message.
        child.Bind<IPart>().ToSingleton<Horn>().As("loud");
        Assert.Equal(
            $"Unable to resolve type \"{typeof(IPart)}\" when injecting into \"\"",
            Assert.Throws<InjectorException>(child.Resolve<IPart>).Message);
    }

    [Fact]
    public void OfSeveralConstructorsTheMarkedOneBuildsTheObject()
    {
        container.Bind<IPart>().ToSingleton<Wheel>();
        container.Bind<int>().ToInstance(7);
        var marked = (Marked)container.Instantiate(typeof(Marked));
        // 7 proves that the marked constructor ran although it is private; the public one would
        // leave 0.
        Assert.Equal(7, marked.Number);
        // With no mark, the constructor without parameters is expected over the one taking an int,
        // although 7 is bound and could be supplied.
        Assert.Equal(0, ((Unmarked)container.Instantiate(typeof(Unmarked))).Number);
    }

    [Fact]
    public void WhatHoldsAValueIsLeftAloneUnlessItWasDestroyed()
    {
        using var runtime = new Runtime();
        var first = new SceneObject("first");
        container.Bind<SceneObject>().ToInstance(first);
        var owner = container.Inject(new Owner());
        Assert.Same(first, owner.Target);

        var second = new SceneObject("second");
        // The old binding is removed first, so the container can supply nothing but the second
        // object from here on.
        container.Unbind<SceneObject>();
        container.Bind<SceneObject>().ToInstance(second);
        Assert.Same(first, container.Inject(owner).Target);
        // The field still holds a reference to the destroyed object, so a plain test for a null
        // reference would not refill it.
        first.Destroy();
        Assert.Same(second, container.Inject(owner).Target);
    }

    [Fact]
    public void FailuresNameTheCulprit()
    {
        Assert.Equal(
            $"Trying to resolve a non-bound type \"{typeof(IPart)}\".", Assert.Throws<InjectorException>(container.Resolve<IPart>).Message);
        Assert.Equal(
            $"Interface \"{typeof(IPart)}\" cannot be instantiated.",
            Assert.Throws<InjectorException>(() => container.Instantiate(typeof(IPart))).Message);
        // A failure inside a member or a constructor is wrapped: the first line names the place,
        // the second the cause. For Marked neither parameter is bound, and the message names the
        // first, IPart.
        Assert.Equal(
            $"Unable to inject on field Target at object {typeof(Owner)}.\n"
                + $"Caused by: Trying to resolve a non-bound type \"{typeof(SceneObject)}\".",
            Assert.Throws<InjectorException>(() => container.Inject(new Owner())).Message);
        Assert.Equal(
            $"Unable to instanciate class {typeof(Marked)}.\nCaused by: Trying to resolve a non-bound type \"{typeof(IPart)}\".",
            Assert.Throws<InjectorException>(() => container.Instantiate(typeof(Marked))).Message);
    }

    [Fact]
    public void BindingsThatNeedEachOtherAreFound()
    {
        container.Bind<Hen>().ToSingleton();
        container.Bind<Egg>().ToSingleton();
        var message = Assert.Throws<InjectorException>(container.Resolve<Hen>).Message;
        // The chain in the message starts and ends with the type asked for: Hen needs Egg, which
        // needs Hen again.
        Assert.EndsWith($"\"{typeof(Hen)}\", \"{typeof(Egg)}\", \"{typeof(Hen)}\".", message);
        container.Unbind<Hen>();
        // A ready instance breaks the circle, as Hen no longer has to be built for Egg.
        container.Bind<Hen>().ToInstance(new Hen());
        Assert.NotNull(container.Resolve<Egg>().Hen);
    }

    [Fact]
    public void HandlersMayAnswerInsteadOfBindings()
    {
        container.BeforeResolve += (Injector _, Type type, InjectionMember _, object? _, object? _, ref object? resolution) =>
        {
            resolution = type == typeof(string) ? "answer" : null;
            // Returning false ends the resolve with the handler's value, so string is answered
            // without a binding. Other types leave resolution null, return true and go on to the
            // bindings.
            return resolution is null;
        };
        // A result other than null stands in for the bound value, so the text "evaluate me" yields
        // a Wheel; null leaves the binding to be handled as usual.
        container.BindingEvaluation += (Injector _, ref BindingInfo binding) => binding.Value is "evaluate me" ? new Wheel() : null;
        container.Bind<IPart>().AddBinding("evaluate me", BindingInstance.Transient);
        Assert.Equal("answer", container.Resolve<string>());
        Assert.IsType<Wheel>(container.Resolve<IPart>());
    }

    [Fact]
    public void AskingForAServiceAgainAllocatesNothing()
    {
        // The conditional binding and the child container make the request take the longer way:
        // past a binding that does not fit, and from the child up to its parent.
        container.Bind<IPart>().ToSingleton<Engine>().WhenInto<Racer>();
        container.Bind<IPart>().ToSingleton<Wheel>();
        var child = new InjectionContainer("child", container);
        Assert.Equal(0, Allocations.Of(() => child.Resolve<IPart>()));
    }

    private sealed class Wheel : IPart;

    private sealed class Engine : IPart;

    private sealed class Horn : IPart;

    private sealed class Counter : IFactory
    {
        private int count;

        public object Create() => ++count;
    }

    private abstract class Vehicle
    {
        /// <summary>
        /// Declared in the base class with a private setter, so injecting a Racer has to look
        /// through its base types as well.
        /// </summary>
        [Inject("loud")]
        public IPart? Horn { get; private set; }

        public string Steps { get; protected set; } = "";
    }

    private sealed class Racer : Vehicle
    {
        /// <summary>
        /// Injection has to write a private readonly field here; the initializer leaves null until
        /// then.
        /// </summary>
        [Inject]
        private readonly IPart? part = null;

        public IPart? Part => part;

        public IPart[] Parts { get; private set; } = [];

        [Inject]
        private void Assemble(IPart[] parts)
        {
            Parts = parts;
            // Tells the order: part is already set if fields are filled before methods are called.
            Steps = part is null ? "method" : "field, method";
        }
    }

    private sealed class Marked
    {
        public Marked()
        {
        }

        /// <summary>
        /// Number becomes 7 only if both parameters arrive; a missing part gives 0, the same as the
        /// other constructor.
        /// </summary>
        [Inject]
        private Marked(IPart part, int number) => Number = part is null ? 0 : number;

        public int Number { get; }
    }

    private sealed class Unmarked(int number)
    {
        public Unmarked()
            : this(0)
        {
        }

        public int Number => number;
    }

    private sealed class Owner
    {
        [Inject]
        public SceneObject? Target = null;
    }

    private sealed class Hen
    {
        [Inject]
        public Egg? Egg = null;
    }

    private sealed class Egg
    {
        [Inject]
        public Hen? Hen = null;
    }
}
