using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>Some pictures that go from one colour to another together.</summary>
[Authored]
public sealed class MultiImageColorBlend
{
    public Color colorA = Color.Black;
    public Color colorB = Color.Black;
    public Curve blendCurve = Curve.Linear(0, 0, 1, 1);
    public Graphic[] images = [];

    public void SetBlend(float blend)
    {
        var color = Color.Lerp(colorA, colorB, blendCurve.Evaluate(blend));
        foreach (var image in images)
        {
            image.Color = color;
        }
    }
}

/// <summary>Some objects that are shown together.</summary>
[Authored]
public sealed class MultiObjectVisibility
{
    public SceneObject[] objects = [];

    public void SetObjectsVisible(bool visible)
    {
        foreach (var shown in objects)
        {
            shown.SetActive(visible);
        }
    }
}
