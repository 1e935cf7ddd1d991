using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Brings things of a match into a showcase, made from the same templates as in the game.</summary>
public static class Actors
{
    public static T Load<T>(string key) where T : class => Runtime.Current.Content.Load<T>(key).Now();

    public static SceneObject Place(string template, Vector3 at, float turn = 0) =>
        SceneObject.Instantiate(Load<SceneObject>(template), at, Figures.Turn(turn));

    /// <summary>A vehicle with its driver, on the ground at a place.</summary>
    public static SceneObject Vehicle(string name, Vector3 at, float turn, Side side = Side.None)
    {
        if (GamePlayContainerState.OpenWhereMissing() is not null)
        {
            ContextRoot.GetContainerByIdentifier(ContextId.GamePlay).Bind<StunnedStateLogicToVisualsCollection>()
                .ToInstance(Load<StunnedStateLogicToVisualsCollection>("data/looks/stun-looks"));
        }

        var vehicle = Place("objects/vehicles/" + name, at - new Vector3(0, Models.Load("models/vehicles/" + name).Ground, 0), turn);
        vehicle.GetRequired<VehicleModel>().SetSide(side);
        vehicle.GetRequired<VehicleMountBase>().OnNewPilotPrefabRequested(Load<SceneObject>("objects/pilots/driver"));
        return vehicle;
    }

    /// <summary>Gives a vehicle coins to carry.</summary>
    public static List<SceneObject> GiveCoins(CollectableContainer carrier, int coins)
    {
        var load = new List<SceneObject>();
        for (var i = 0; i < coins; i++)
        {
            load.Add(Place("objects/coins/coin", carrier.Transform.Position));
            load[i].GetRequired<CollectableVisuals>().UpdateCollectableState(new CollectableComponent { state = CollectableState.Collected }, carrier);
        }

        return load;
    }

    /// <summary>Does something now and then, so that a moment can be looked at for longer.</summary>
    /// <param name="seconds">From one time to the next.</param>
    /// <param name="action">What to do.</param>
    /// <param name="delay">The seconds until the first time.</param>
    public static void Repeat(float seconds, Action action, float delay = 0) =>
        new SceneObject("Repeater").Add<Repeater>().Begin(seconds, action, delay);

    private sealed class Repeater : Behaviour
    {
        private float interval;
        private float left;
        private Action? action;

        public void Begin(float seconds, Action repeated, float delay) => (interval, action, left) = (seconds, repeated, delay);

        protected override void OnUpdate()
        {
            left -= Runtime.Current.Time.DeltaTime;
            if (left <= 0)
            {
                left += interval;
                action?.Invoke();
            }
        }
    }
}
