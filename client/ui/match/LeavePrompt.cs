using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// The way out of where nobody should leave by accident. The first press only asks; a second one within three seconds is a click.
/// It can't be seen: Escape and a gamepad's View press it, and a key of the screen if there is one. The question takes a press, too.
/// </summary>
public sealed class LeavePrompt : UIButton
{
    private const double Patience = 3;

    /// <summary>Shown while a second press leaves.</summary>
    public SceneObject question = null!;

    /// <summary>Does the same for those who point.</summary>
    public Button? key;

    /// <summary>Whether the key is there for fingers alone, as others have one in their hands.</summary>
    public bool isKeyForFingers;

    private double askedAt;

    public LeavePrompt() => (Plastic, LeadsBack, LeadsOut, TakesFocus, IsPointerTarget) = (Plastic.None, true, true, false, false);

    public override void Submit()
    {
        if (question.IsActive)
        {
            question.SetActive(false);
            base.Submit();
        }
        else if (IsUsable)
        {
            question.SetActive(true);
            askedAt = Runtime.Current.Time.Now;
        }
    }

    protected override void OnAwake()
    {
        question.SetActive(false);
        if (key is not null)
        {
            key.Clicked += Submit;
        }

        if (question.Get<Button>() is { } answer)
        {
            answer.Clicked += Submit;
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        key?.Owner.SetActive(!isKeyForFingers || Runtime.Current.Devices.InUse == DeviceKind.Touch);
        if (question.IsActive && (!IsUsable || Runtime.Current.Time.Now - askedAt > Patience))
        {
            question.SetActive(false);
        }
    }
}
