using Zell.Clankers.Presentation;
using Zell.Engine;

namespace Zell.Clankers.Road;

/// <summary>A match without menus, mode and network. Its file says what is in it.</summary>
public static class BareScene
{
    /// <summary>Lets <see cref="Showcase"/> know it.</summary>
    public static void Register() => Showcase.Add("bare-session", () => Runtime.Current.Content.LoadScene("scenes/bare-session").Now());
}
