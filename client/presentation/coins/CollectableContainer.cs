using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Keeps the coins that a vehicle carries or a drop zone has received: they fly there and stay on a stack.</summary>
public sealed class CollectableContainer : Behaviour
{
    /// <summary>Delivered coins are soon taken out of the match, however many there are.</summary>
    private const int MostIntervals = 4;

    private const int UsualCoins = 16;

    /// <summary>Whether each coin has a place of its own, rather than all the same.</summary>
    public bool stackCollectables = true;

    /// <summary>The seconds of a flight.</summary>
    public float transitionDuration = 2;

    /// <summary>How many seconds longer each coin flies than the one before, so that they come one by one.</summary>
    public float transitionInterval;

    /// <summary>How far coins rise on their way.</summary>
    public float transitionHeight;

    /// <summary>Where the stack is, if nobody else on the object says it.</summary>
    public Transform? defaultStackAnchor;

    /// <summary>With one, coins are gone as soon as they have arrived, and this is seen in their place.</summary>
    public Effect? arrival;

    private readonly Dictionary<Transform, CollectableStackPlacer> storedTransforms = new(UsualCoins);
    private readonly List<CollectableTransition> activeTransitions = new(UsualCoins);
    private CollectableStackAnchorProviderBehaviour? stackAnchorProvider;

    public Transform StackAnchor => stackAnchorProvider?.StackAnchor ?? defaultStackAnchor ?? Transform;

    public bool HasCollectables => storedTransforms.Count + activeTransitions.Count > 0;

    /// <summary>Called when a coin that was carried here has arrived where it was delivered.</summary>
    public Action? OnScore { get; set; }

    /// <summary>The same, for whoever else wants to know.</summary>
    public event Action? Scored;

    /// <summary>Lets a coin come; one that is here or on its way already changes nothing.</summary>
    /// <param name="collectableTransform">The coin.</param>
    /// <param name="onTransitionFinished">Called once when its flight ends, be it because it is taken away.</param>
    /// <param name="onStackPositionOffset">How far it lies from the one below it.</param>
    /// <param name="onStackRotationOffset">How it lies.</param>
    /// <param name="onStackScale">Its size there.</param>
    public void AddCollectableTransform(
        Transform collectableTransform,
        Action? onTransitionFinished,
        Vector3 onStackPositionOffset,
        Quaternion onStackRotationOffset,
        Vector3 onStackScale)
    {
        if (storedTransforms.ContainsKey(collectableTransform) || !IsTransitionFinishedForCollectable(collectableTransform))
        {
            return;
        }

        var offset = onStackPositionOffset * (storedTransforms.Count + activeTransitions.Count);
        var placer = stackCollectables
            ? new CollectableStackPlacer(StackAnchor, offset, onStackRotationOffset, onStackScale)
            : new CollectableStackPlacer(StackAnchor, Vector3.Zero, Quaternion.Identity, Vector3.One);
        var duration = transitionDuration + (transitionInterval * Math.Min(activeTransitions.Count, MostIntervals));
        activeTransitions.Add(new CollectableTransition(collectableTransform, placer, duration, transitionHeight, onTransitionFinished));
    }

    public void RemoveCollectableTransform(Transform collectableTransform)
    {
        storedTransforms.Remove(collectableTransform);
        if (FindTransition(collectableTransform) is >= 0 and var index)
        {
            var onFinished = activeTransitions[index].OnFinished;
            activeTransitions.RemoveAt(index);
            onFinished?.Invoke();
        }
    }

    /// <summary>A coin that was carried here has arrived where it was delivered.</summary>
    public void Score()
    {
        OnScore?.Invoke();
        Scored?.Invoke();
    }

    /// <summary>Adds all that is seen of the coins that are here or on their way.</summary>
    public void FindRenderers(List<MeshRenderer> found)
    {
        foreach (var coin in storedTransforms.Keys)
        {
            coin.Owner.GetAllInChildren(found);
        }

        foreach (var transition in activeTransitions)
        {
            transition.Coin.Owner.GetAllInChildren(found);
        }
    }

    public bool IsTransitionFinishedForCollectable(Transform collectableTransform) => FindTransition(collectableTransform) < 0;

    protected override void OnAwake() => stackAnchorProvider = Get<CollectableStackAnchorProviderBehaviour>();

    /// <summary>Late, when vehicle and driver are in their places.</summary>
    protected override void OnLateUpdate()
    {
        foreach (var (coin, placer) in storedTransforms)
        {
            placer.PlaceTransform(coin);
        }

        for (var index = activeTransitions.Count - 1; index >= 0; index--)
        {
            var transition = activeTransitions[index];
            var hasArrived = transition.Update(Runtime.Current.Time.DeltaTime);
            activeTransitions[index] = transition;
            if (hasArrived)
            {
                activeTransitions.RemoveAt(index);
                Store(transition);
            }
        }
    }

    private void Store(in CollectableTransition transition)
    {
        storedTransforms.Add(transition.Coin, transition.Placer);
        transition.OnFinished?.Invoke();
        if (arrival is not null)
        {
            transition.Coin.Owner.SetActive(false);
            RenderWorld.Current.Effects.Play(arrival, transition.Coin.Position);
        }
    }

    private int FindTransition(Transform coin)
    {
        for (var index = 0; index < activeTransitions.Count; index++)
        {
            if (activeTransitions[index].Coin == coin)
            {
                return index;
            }
        }

        return -1;
    }
}
