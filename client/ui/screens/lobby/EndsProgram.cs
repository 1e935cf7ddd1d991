using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Lets the button of its object end the program.</summary>
public sealed class EndsProgram : Behaviour
{
    protected override void OnStart() => Owner.GetRequired<Button>().Clicked += () => Runtime.Current.End();
}
