using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>What a thing sounds like that is knocked about.</summary>
public sealed class KnockSound : Behaviour
{
    public string sound = "";
}

/// <summary>Lets one hear the hard knocks nearby: a match has hundreds.</summary>
public sealed class KnockSoundExporter : HcEntitySceneObjectExporter
{
    /// <summary>In metres a second.</summary>
    private const float Hard = 5;

    private const float Hardest = 14;
    private const uint TicksOfOneSound = 8;

    private string sound = "";
    private Vector3 position;
    private Vector3 velocity;
    private uint latest;
    private uint shown;

    public override void OnCreate()
    {
        sound = ExportSceneObject.Get<KnockSound>()?.sound ?? "";
        (position, shown) = (GetComponentData<Translation>().Value, HalcyonSession.GetTimeComponent().simulationTick);

        // Who joins late soon hears from the server where it really lies: on its way there nobody has knocked it.
        latest = shown;
    }

    public override void OnExport()
    {
        var (before, at, time) = (velocity, GetComponentData<Translation>().Value, HalcyonSession.GetTimeComponent());

        // A slow machine has several ticks in a frame.
        velocity = (at - position) / (time.fixedDeltaTime * Math.Max(1, time.simulationTick - shown));
        (position, shown) = (at, time.simulationTick);
        var blow = (velocity - before).Length();

        // What comes from elsewhere in one go has not been knocked.
        if (blow is > Hard and < 60 && time.simulationTick - latest >= TicksOfOneSound)
        {
            latest = time.simulationTick;
            Runtime.Current.Sounds.Play(sound, at, MathF.Min(1, blow / Hardest));
        }
    }
}
