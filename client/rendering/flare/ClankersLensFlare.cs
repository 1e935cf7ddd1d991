using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Lets the sun of the scene flare in the lens. Only one does so at a time.</summary>
public sealed class ClankersLensFlare : Behaviour
{
    public ClankersFlare? flare { get; set; }

    protected override void OnEnable() => LensFlareManager.instance.RegisterLensFlare(this);

    protected override void OnDisable() => LensFlareManager.instance.UnregisterLensFlare(this);
}

/// <summary>Knows the flare of the scene, and whether quality allows any.</summary>
public sealed class LensFlareManager
{
    private static readonly ConditionalWeakTable<Runtime, LensFlareManager> Managers = [];

    private ClankersLensFlare? lensFlare;

    /// <summary>The one of the engine that runs on this thread.</summary>
    public static LensFlareManager instance => Managers.GetValue(Runtime.Current, _ => new LensFlareManager());

    public bool LensFlareEnabled { get; set; } = true;

    public bool HasLensFlare => LensFlare is not null;

    public ClankersLensFlare? LensFlare => LensFlareEnabled ? lensFlare : null;

    public void RegisterLensFlare(ClankersLensFlare flare)
    {
        if (lensFlare is { } other && other != flare)
        {
            EngineLog.Warning($"Only one lens flare can be enabled in a scene. Disabling {other.Owner.Name} to enable {flare.Owner.Name}");
            other.Enabled = false;
        }

        lensFlare = flare;
    }

    public void UnregisterLensFlare(ClankersLensFlare flare)
    {
        if (lensFlare != flare)
        {
            EngineLog.Warning($"Trying to disable lens flare {flare.Owner.Name} but it is not registered");
            return;
        }

        lensFlare = null;
    }
}
