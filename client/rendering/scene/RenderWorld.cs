using System.Numerics;
using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Everything in the loaded scenes that has to do with what is seen. It needs no graphics card: parts enter and leave as they
/// are switched on and off, and whoever draws reads it.
/// </summary>
public sealed class RenderWorld
{
    private static readonly ConditionalWeakTable<Runtime, RenderWorld> Worlds = [];

    private readonly List<Camera> cameras = [];
    private readonly List<Light> lights = [];
    private readonly List<MeshRenderer> meshes = [];
    private readonly List<Volume> volumes = [];
    private readonly SpriteBatch sprites = new();
    private Scene? level;
    private int spriteFrame = -1;

    /// <summary>The one of the engine that runs on this thread.</summary>
    public static RenderWorld Current => Worlds.GetValue(Runtime.Current, _ => new RenderWorld());

    public IReadOnlyList<Camera> Cameras => cameras;

    public IReadOnlyList<Light> Lights => lights;

    public IReadOnlyList<MeshRenderer> Meshes => meshes;

    /// <summary>Behaviours that draw by themselves; they enter and leave on their own.</summary>
    public IList<IRenderObjectCallback> Callbacks { get; } = [];

    /// <summary>The air, the sky and their light.</summary>
    public Surroundings Surroundings { get; set; } = new();

    /// <summary>Where things that move keep light away.</summary>
    public AOManager.Volumes AmbientVolumes { get; } = new();

    /// <summary>Tells whether something stands on a way that begins at a place. Whoever knows the things of the scene sets it.</summary>
    public Func<Vector3, Vector3, bool>? IsHidden { get; set; }

    /// <summary>When the level was loaded, in game seconds since the engine started.</summary>
    public double LevelStart { get; private set; }

    /// <summary>Effects that belong to no object.</summary>
    public PassingEffects Effects { get; } = new();

    /// <summary>Puffs, sparks and light of this frame. The next one begins without any, whether somebody drew these or not.</summary>
    public SpriteBatch Sprites
    {
        get
        {
            if (spriteFrame != Runtime.Current.Time.FrameCount)
            {
                spriteFrame = Runtime.Current.Time.FrameCount;
                sprites.Clear();
                Effects.Draw(sprites);
            }

            return sprites;
        }
    }

    /// <summary>The first camera that carries the tag "MainCamera".</summary>
    public Camera? MainCamera
    {
        get
        {
            foreach (var camera in cameras)
            {
                if (camera.Owner.Tag == Camera.MainTag)
                {
                    return camera;
                }
            }

            return null;
        }
    }

    /// <summary>Sorted by priority, the highest last.</summary>
    internal IReadOnlyList<Volume> Volumes
    {
        get
        {
            SortVolumes();
            return volumes;
        }
    }

    /// <summary>Grows when something that stands still comes, goes or changes: its shadows are drawn again.</summary>
    internal int StandingVersion { get; private set; }

    internal void Add(Camera camera) => cameras.Add(camera);

    internal void Remove(Camera camera) => cameras.Remove(camera);

    internal void Add(Light light) => lights.Add(light);

    internal void Remove(Light light) => lights.Remove(light);

    internal void Add(Volume volume) => volumes.Add(volume);

    internal void Remove(Volume volume) => volumes.Remove(volume);

    internal void Add(MeshRenderer mesh)
    {
        meshes.Add(mesh);
        OnChanged(mesh);
    }

    internal void Remove(MeshRenderer mesh)
    {
        meshes.Remove(mesh);
        OnChanged(mesh);
    }

    internal void OnChanged(MeshRenderer mesh) => StandingVersion += mesh.IsStanding ? 1 : 0;

    internal void BeginFrame(Runtime runtime)
    {
        if (level != runtime.Scenes.ActiveScene)
        {
            (level, LevelStart) = (runtime.Scenes.ActiveScene, runtime.Time.Now);
            Effects.Clear();
        }
    }

    /// <summary>By insertion, as they are nearly always in order; equal priorities keep the order in which they came.</summary>
    private void SortVolumes()
    {
        for (var i = 1; i < volumes.Count; i++)
        {
            var volume = volumes[i];
            var at = i;
            for (; at > 0 && volumes[at - 1].Priority > volume.Priority; at--)
            {
                volumes[at] = volumes[at - 1];
            }

            volumes[at] = volume;
        }
    }
}
