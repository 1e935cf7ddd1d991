using Orvane.Injection;
using Zell.Clankers.Presentation;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Content of a session that the application asks its containers for.</summary>
public sealed class InjectorTests : PresentationFixture
{
    private const string Name = "Match";

    [Fact]
    public void APartOfATemplateIsBoundForAsLongAsItsStateLives()
    {
        new SceneObject("Context").Add<MatchContext>();
        var container = ContextRoot.GetContainerByIdentifier(Name);
        Session.AddSessionState(new AddressableInjectorState<HcSessionBehaviour, SceneObject>(Name, new HcAddressableLoadRequest("carts/red")));
        RunFrame();
        Assert.Equal("carts/red", container.Resolve<HcSessionBehaviour>().Owner.Name);

        Session.RemoveSessionState<AddressableInjectorState<HcSessionBehaviour, SceneObject>>();
        Assert.False(container.ContainsBindingFor<HcSessionBehaviour>());
    }

    private sealed class MatchContext : ContextRoot
    {
        protected override void SetupContainers() => AddContainer(new InjectionContainer(Name));

        protected override void Init()
        {
        }
    }
}
