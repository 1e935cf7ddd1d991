using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

[Authored]
public sealed class ImpulseSelectorConfig
{
    public DirectionalCameraImpulseSource source = null!;

    /// <summary>In metres a second.</summary>
    public float minImpulse;
}

/// <summary>Lets one feel how hard a vehicle lands: of several shakes it takes the strongest that the landing deserves.</summary>
public sealed class CameraImpulseControl : Behaviour
{
    public ImpulseSelectorConfig[] onLandImpulseSelection = [];

    public void GenerateLandImpulse(Vector3 impulse)
    {
        foreach (var selection in onLandImpulseSelection)
        {
            if (selection.minImpulse <= impulse.Length())
            {
                selection.source.GenerateImpulse(impulse);
                return;
            }
        }
    }

    protected override void OnStart() => Array.Sort(onLandImpulseSelection, (a, b) => b.minImpulse.CompareTo(a.minImpulse));
}
