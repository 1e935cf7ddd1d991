using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Stands the cards of the collection in as many columns as suit the screen.</summary>
[UpdateOrder(-400)]
public sealed class CollectionGrid : Behaviour
{
    private static readonly Vector2 Card = new(196, 232);

    protected override void OnEnable() => Fit();

    protected override void OnUpdate() => Fit();

    private void Fit()
    {
        var frame = ScreenFrame.Current;
        var grid = Get<Grid>()!;
        grid.Columns = frame.IsUpright ? 3 : 5;

        // Upright, three lines share what is left between the top row and the tabs.
        grid.Cell = frame.IsUpright ? new Vector2(208, Scalar.Clamp(((2 * frame.Bottom) - frame.Height - 332) / 3, Card.Y, 288)) : Card;
    }
}
