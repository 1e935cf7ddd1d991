using System.Collections;

namespace Zell.Clankers.Start;

/// <summary>The curtain between two screens. A server has one, too, behind which nothing is.</summary>
public interface ITransitionView
{
    /// <summary>Steps that close the curtain, with or without some words on it. It stays closed.</summary>
    IEnumerator TransitionIn(string message = "");

    /// <summary>Steps that open the curtain.</summary>
    IEnumerator TransitionOut();

    /// <summary>Shows words on the curtain; none take them away.</summary>
    void SetMessage(string message);

    /// <summary>Lets the player leave while the curtain is closed: with Escape and, when it lasts, with a key that shows. Null takes it back.</summary>
    void SetWayOut(Action? leave, string name = "Cancel");

    /// <summary>Whether anything of the curtain is in the picture.</summary>
    bool IsTransitionActive();
}

/// <summary>The curtain of a program without a picture: everything is done at once.</summary>
public sealed class NoTransitionView : ITransitionView
{
    public IEnumerator TransitionIn(string message = "")
    {
        yield break;
    }

    public IEnumerator TransitionOut()
    {
        yield break;
    }

    public void SetMessage(string message)
    {
    }

    public void SetWayOut(Action? leave, string name = "Cancel")
    {
    }

    public bool IsTransitionActive() => false;
}
