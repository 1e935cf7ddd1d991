using Orvane.Injection;
using Zell.Clankers.Rendering;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// The camera that shows a screen's models. It sees more in a window that is higher in units, so that models keep their size
/// beside the interface.
/// </summary>
public sealed class UICamera3D : Behaviour
{
    private const float UsualHeight = 720;

    public ContextId contextId = ContextId.Meta;

    private Camera? camera;

    /// <summary>In degrees, for 720 units of height.</summary>
    public float FieldOfView { get; set; } = 34;

    [Inject]
    public void DoInject(UICameraProvider uiCameraProvider) => uiCameraProvider.Set3dCamera(Owner.Get<Camera>());

    protected override void OnStart()
    {
        camera = Owner.GetRequired<Camera>();
        this.Inject(contextId);
    }

    protected override void OnLateUpdate()
    {
        var height = Runtime.Current.Devices.Display.Height / Runtime.Current.Canvases.ScaleFactor;
        var half = MathF.Tan(FieldOfView * MathF.PI / 360) * height / UsualHeight;
        camera!.FieldOfView = MathF.Atan(half) * 360 / MathF.PI;
    }
}
