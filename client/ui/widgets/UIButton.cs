using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Ui;

/// <summary>A button that leaves a note of each press for crash reports. A press by key or gamepad counts as one by finger.</summary>
public class UIButton : Button
{
    private IBreadcrumbs? breadcrumbs;

    public event Action? OnButtonDown;

    public event Action? OnButtonUp;

    [Inject]
    public void DoInject(IBreadcrumbs breadcrumbs) => this.breadcrumbs = breadcrumbs;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (IsUsable)
        {
            OnButtonDown?.Invoke();
        }
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        LiftFinger();
    }

    public override void Submit()
    {
        if (IsUsable)
        {
            OnButtonDown?.Invoke();
        }

        LiftFinger();
        base.Submit();
    }

    /// <summary>Where a button is looked at alone, nobody takes notes.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        if (ContextRoot.HasContainer(ContextId.Bootstrap))
        {
            this.Inject(ContextId.Bootstrap);
        }
    }

    private void LiftFinger()
    {
        if (IsUsable)
        {
            OnButtonUp?.Invoke();
        }

        breadcrumbs?.Log("Button pressed: " + Owner.Name);
    }
}
