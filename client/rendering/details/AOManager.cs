using System.Numerics;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Darkens what lies in boxes that move: the light that the things in them keep away. The content build knows only of what stands
/// still. The boxes are the objects with the tag <see cref="VolumeTag"/>, as large as their scale.
/// </summary>
public sealed class AOManager : Behaviour
{
    public const string VolumeTag = "AOVolume";
    private const int NUM_MAX_VOLUMES = 8;

    private readonly List<SceneObject> aoVolumes = [];

    protected override void OnStart() => aoVolumes.AddRange(Runtime.Current.Scenes.FindAllByTag(VolumeTag).Take(NUM_MAX_VOLUMES));

    /// <summary>After everything has moved.</summary>
    protected override void OnLateUpdate()
    {
        var volumes = RenderWorld.Current.AmbientVolumes;
        volumes.Count = 0;
        foreach (var volume in aoVolumes)
        {
            if (volume.IsAlive)
            {
                var half = volume.Transform.LocalScale * 0.5f;
                volumes.Positions[volumes.Count] = new Vector4(volume.Transform.Position, half.X);
                volumes.Extents[volumes.Count++] = new Vector4(half, 1);
            }
        }
    }

    protected override void OnDisable() => RenderWorld.Current.AmbientVolumes.Count = 0;

    /// <summary>The boxes as shaders read them.</summary>
    public sealed class Volumes
    {
        public int Count { get; set; }

        public Vector4[] Positions { get; } = new Vector4[NUM_MAX_VOLUMES];

        /// <summary>From the middle to the sides.</summary>
        public Vector4[] Extents { get; } = new Vector4[NUM_MAX_VOLUMES];
    }
}
