using System.Collections;
using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Keeps a model below a point of the interface, as far from the camera as it is.</summary>
[UpdateOrder(100)]
public sealed class Anchor3DToUI : Behaviour
{
    public ContextId contextId = ContextId.Meta;
    public RectTransform anchorPoint = null!;
    public bool onlyOnce;

    private UICameraProvider? uiCameraProvider;

    [Inject]
    public void DoInject(UICameraProvider uiCameraProvider) => this.uiCameraProvider = uiCameraProvider;

    protected override void OnStart()
    {
        this.Inject(contextId);
        if (onlyOnce)
        {
            StartRoutine(UpdatePositionOnce());
        }
    }

    /// <summary>After whatever moves the camera.</summary>
    protected override void OnLateUpdate()
    {
        if (!onlyOnce)
        {
            UpdatePosition();
        }
    }

    /// <summary>In the first frame others have not yet started.</summary>
    private IEnumerator UpdatePositionOnce()
    {
        yield return null;
        UpdatePosition();
    }

    private void UpdatePosition()
    {
        if (uiCameraProvider?.Get3dCamera() is not { } camera)
        {
            return;
        }

        var display = Runtime.Current.Devices.Display;
        var aspect = display.Size.X / display.Size.Y;
        var place = anchorPoint.Position;
        var depth = camera.ToPicture(Transform.Position, aspect).Z;
        Transform.Position = camera.FromPicture(new Vector3(place.X / display.Size.X, place.Y / display.Size.Y, depth), aspect);
    }
}
