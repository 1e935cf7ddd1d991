/*
 * Overrides the weight of one hand while coins are carried. It listens to PilotIKController for
 * the weights that animator states ask for and to PilotController for the coming and going of
 * coins; both lead to UpdateHand, which sets the hand's weight.
 */
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

public enum CollectableHand
{
    RightHand = 0,
    LeftHand = 1,
}

/// <summary>While there are coins on board, one hand lets go of the wheel, whatever the pilot's states say.</summary>
public sealed class PilotCollectableIKController : Behaviour
{
    public CollectableHand collectableHand;

    private bool hasCollectable;
    private PilotIKController ikController = null!;
    private PilotController pilotController = null!;
    private float collectableHandWeightTarget = 1;

    protected override void OnAwake()
    {
        ikController = Owner.GetInChildren<PilotIKController>()!;
        pilotController = Owner.GetRequired<PilotController>();
    }

    protected override void OnEnable()
    {
        ikController.OnSetIkWeights += OnSetIkWeights;
        pilotController.OnCollectable += OnCollectable;
    }

    protected override void OnDisable()
    {
        ikController.OnSetIkWeights -= OnSetIkWeights;
        pilotController.OnCollectable -= OnCollectable;
    }

    private void OnSetIkWeights(float right, float left, float head)
    {
        // Remembered even while coins are on board, so that the hand returns to the latest wish
        // once they are gone.
        collectableHandWeightTarget = collectableHand == CollectableHand.RightHand ? right : left;
        UpdateHand();
    }

    private void OnCollectable(bool value)
    {
        hasCollectable = value;
        UpdateHand();
    }

    private void UpdateHand()
    {
        // With a wish of 0.8 the hand gets 0 while carrying and 0.8 afterwards. The setters called
        // below don't raise OnSetIkWeights, so this can't call itself again.
        var weight = hasCollectable ? 0 : collectableHandWeightTarget;
        if (collectableHand == CollectableHand.RightHand)
        {
            ikController.SetRightHandIkWeight(weight);
        }
        else
        {
            ikController.SetLeftHandIkWeight(weight);
        }
    }
}
