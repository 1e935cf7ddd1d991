using Zell.Clankers.Presentation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Hides the controls on the screen while the watched vehicle can't be driven.</summary>
public sealed class UIPlayerInputVisibility : UIPlayerDataReceiver
{
    /// <summary>What holds the controls; those themselves come and go with the player's way of driving.</summary>
    public SceneObject[] uiElementsToHideOnDisableInput = [];

    private bool[] uiElementsToHideOnDisableInputState = [];
    private bool isStunned;
    private bool isDead;

    protected override void RegisterStunnedStateCallbacks(StunnedStateEventDispatcher events)
    {
        events.OnStartStunnedState += OnStunnedStart;
        events.OnEndStunnedState += OnStunnedEnd;
    }

    protected override void UnregisterStunnedStateCallbacks(StunnedStateEventDispatcher events)
    {
        events.OnStartStunnedState -= OnStunnedStart;
        events.OnEndStunnedState -= OnStunnedEnd;
    }

    protected override void RegisterHealthCallbacks(HealthEventDispatcher events)
    {
        events.OnDeadStart += OnDeadStart;
        events.OnDeadFinish += OnDeadFinish;
    }

    protected override void UnregisterHealthCallbacks(HealthEventDispatcher events)
    {
        events.OnDeadStart -= OnDeadStart;
        events.OnDeadFinish -= OnDeadFinish;
    }

    protected override void OnStart() =>
        uiElementsToHideOnDisableInputState = Array.ConvertAll(uiElementsToHideOnDisableInput, static element => element.IsActive);

    /// <summary>In a short jolt the vehicle still drives, and hiding the controls would let go of them.</summary>
    private void OnStunnedStart(int stunnedStateId)
    {
        if (playerDataProvider.FindStunnedStateConfig(stunnedStateId) is not { stateManagement.disableVehicleMechanics: false })
        {
            Hide();
            isStunned = true;
        }
    }

    private void OnStunnedEnd(int stunnedStateId)
    {
        isStunned = false;
        ShowAgain();
    }

    private void OnDeadStart(long killer)
    {
        Hide();
        isDead = true;
    }

    private void OnDeadFinish()
    {
        isDead = false;
        ShowAgain();
    }

    private void Hide()
    {
        for (var i = 0; i < uiElementsToHideOnDisableInput.Length; i++)
        {
            var element = uiElementsToHideOnDisableInput[i];
            if (!isStunned && !isDead)
            {
                uiElementsToHideOnDisableInputState[i] = element.IsActive;
            }

            element.SetActive(false);
        }
    }

    private void ShowAgain()
    {
        for (var i = 0; i < uiElementsToHideOnDisableInput.Length && !isStunned && !isDead; i++)
        {
            uiElementsToHideOnDisableInput[i].SetActive(uiElementsToHideOnDisableInputState[i]);
        }
    }
}
