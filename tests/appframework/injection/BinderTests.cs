/*
 * Checks the binder alone, without resolving an object: the order in which bindings are kept, the
 * text they print, what is refused, what an unbind takes along and whose tags a derived binding
 * shows. xUnit builds a new instance of the class for each test, so the binder starts afresh and
 * no test sees another's bindings.
 */
using Orvane.Injection;

namespace Zell.Clankers.Tests.Injection;

public class BinderTests
{
    private readonly Binder binder = new();

    [Fact]
    public void BindingsOfATypeKeepTheirOrder()
    {
        // As and Tag follow the second bind, so their values are expected in the text of
        // bindings[1].
        binder.Bind<IService>().ToSingleton<Service>().Bind<IService>().ToTransient(typeof(Other)).As("other").Tag("a", "b");
        var bindings = binder.GetBindingsFor(typeof(IService))!;
        Assert.Equal([typeof(Service), typeof(Other)], bindings.Select(binding => binding.GetValueType()));
        Assert.Equal(
            $"Type: {typeof(IService).FullName}\nBound to: {typeof(Other)} (type)\nBinding type: Transient\n"
                + "Identifier: other\nConditions: no\nTags: a,b\n",
            bindings[1].ToString());
    }

    [Fact]
    public void WrongBindingsAreRefusedAndLeaveNothing()
    {
        Refuse<BinderException>("It's not possible to bind a key to an interface.", () => binder.Bind<IService>().ToSingleton());
        Refuse<BinderException>("There is no binding to be bound.", () => binder.AddBinding(null!));
        const string NotAssignable = "The related type is not assignable from the source type.";
        Refuse<BindingException>(NotAssignable, () => binder.Bind<IService>().ToSingleton<string>());
        Refuse<BindingException>(NotAssignable, () => binder.Bind<IService>().ToInstance("text"));
        Refuse<BindingException>("The instance is not of the given type.", () => binder.Bind<IService>().ToInstance<Service>(null!));
        // The handler throws on each add from here on, so this case has to stay last.
        binder.BeforeAddBinding += (Binder _, ref BindingInfo binding) => throw new BindingException("no");
        Refuse<BindingException>("no", () => binder.Bind<Service>().ToSingleton());

        void Refuse<T>(string message, Action bind)
            where T : Exception
        {
            Assert.Equal(message, Assert.Throws<T>(bind).Message);
            // The cases share one binder, so a refusal that left a binding behind fails here.
            Assert.Empty(binder.GetBindings());
        }
    }

    [Fact]
    public void UnbindingAClassTakesAlongWhatIsBoundToIt()
    {
        binder.Bind<Service>().ToSingleton();
        binder.Bind<IService>().ToSingleton<Service>();
        binder.Bind<IService>().ToSingleton<Other>();
        binder.Bind<object>().ToSingleton<Other>();
        var removed = 0;
        binder.AfterRemoveBinding += (_, _, bindings) => removed = bindings.Count;

        // Other is a value here but not a key, so all four bindings stay. Service is a key and
        // also a value under IService: its own binding goes, and both IService ones with it, which
        // leaves object. The handler overwrites removed, so 2 is the count of the last event.
        binder.Unbind<Other>();
        Assert.Equal(4, binder.GetBindings().Count);
        binder.Unbind<Service>();
        Assert.Equal(2, removed);
        Assert.Equal([typeof(object)], binder.GetBindings().Select(binding => binding.Type));
    }

    [Fact]
    public void ADerivedBindingShowsTheTagsOfItsRoot()
    {
        var root = new BindingInfo(typeof(IService), typeof(Service), BindingInstance.Singleton) { Tags = ["root"] };
        // Root is passed as the last argument, and its tags must win over the derived binding's
        // own.
        var derived = new BindingInfo(typeof(Service), typeof(Service), BindingInstance.Singleton, root) { Tags = ["own"] };
        Assert.Equal(["root"], derived.Tags);
    }

    private interface IService;

    private sealed class Service : IService;

    private sealed class Other : IService;
}
