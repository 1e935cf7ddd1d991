using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine.Devices;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.App;

public sealed class NameCardTests : ProgramFixture
{
    [Fact]
    public void WhoTypesCarelesslyGetsANameAndARefusedOneIsAskedForAgain()
    {
        Start();

        // Nobody takes a name before he has seen it.
        WaitUntil(() =>
        {
            if (GameState.CurrentState == GameStates.IdCard)
            {
                return true;
            }

            Press(Key.Return);
            return false;
        });
        var card = Runtime.Scenes.FindFirst<IdCardView>()!;
        Press(Key.Escape);
        Type("\u200B ");
        Assert.False(card.okButton.IsUsable);
        Press(Key.Escape);
        Type("Ann  Lee");
        Run(1);
        Assert.Equal(GameStates.IdCard, GameState.CurrentState);

        // Where a backend has stricter rules, its answer may come while the card is on its way out.
        var services = ContextRoot.GetContainerByIdentifier(ContextId.Main);
        Press(Key.Return);
        services.Resolve<PlayerAccountManager>().SetPlayerName("\n");
        WaitUntil(() => card.problemText.Text.Length > 0, delta: 0);
        Run(3);
        Assert.True(card.okButton.IsUsable);
        Assert.Null(Runtime.Scenes.FindFirst<WaitingForServerView>());
        card.okButton.Submit();
        Type("x");
        Press(Key.Return);
        WaitFor(GameStates.Lobby);
        Assert.Equal("Ann Lee", services.Resolve<ILocalPersistenceManager>().GetPlayerName());
    }

    /// <summary>As a keyboard does it: a blank is a key, too.</summary>
    private void Type(string text)
    {
        foreach (var letter in text)
        {
            Runtime.Devices.Keyboard.Press(letter == ' ' ? Key.Space : Key.A);
            Runtime.Devices.Keyboard.Type(letter.ToString());
            Runtime.Devices.Keyboard.ReleaseAll();
            Run(0.05f);
        }
    }

    private void Press(Key key)
    {
        Runtime.Devices.Keyboard.Press(key);
        Runtime.Devices.Keyboard.Release(key);
        Run(0.05f);
    }
}
