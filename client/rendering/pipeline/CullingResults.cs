using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Clankers.Rendering;

/// <summary>A stretch of a mesh that a camera sees.</summary>
internal struct DrawItem
{
    public MeshRenderer Renderer;
    public int First;
    public int Count;
    public float Distance;

    /// <summary>See <see cref="MeshRenderer.Fade"/>.</summary>
    public float Fade;

    /// <summary>See <see cref="Camera.Clearing"/>; 0 for what is out of the way.</summary>
    public float Clearing;

    /// <summary>Shader keywords that change nothing about it: without them each of its pixels costs less.</summary>
    public ulong Needless;
}

/// <summary>What a camera sees, and what throws shadows near it.</summary>
public sealed class CullingResults
{
    /// <summary>From these distances on the rough version of a mesh will do, at a field of view of 58 degrees.</summary>
    private const float RoughThings = 15;
    private const float RoughLevels = 35;
    private const float UsualTangent = 0.5543f;

    /// <summary>So far a thing's shadow may reach towards the camera.</summary>
    private const float LongestShadow = 4;

    /// <summary>What moves gives way to the camera that comes so near: coins and vehicles would fill the picture.</summary>
    private const float FadesFrom = 2.4f;
    private const float GoneFrom = 1.2f;

    /// <summary>So near to the sight of the camera's subject things may be in its way.</summary>
    private const float SightRadius = 3.5f;

    /// <summary>What stands on the ground is drawn before it, and so is paint: what they hide is never shaded.</summary>
    private const float OnTop = 16;

    private readonly List<DrawItem> opaque = [];
    private readonly List<DrawItem> transparent = [];
    private readonly List<MeshRenderer> casters = [];

    /// <summary>The box around everything that moves and casts shadows; nothing if there is no such thing.</summary>
    public Bounds CasterBounds { get; private set; }

    /// <summary>Near ones first, as they hide others.</summary>
    internal ReadOnlySpan<DrawItem> Opaque => CollectionsMarshal.AsSpan(opaque);

    /// <summary>Far ones first, as near ones cover them.</summary>
    internal ReadOnlySpan<DrawItem> Transparent => CollectionsMarshal.AsSpan(transparent);

    internal ReadOnlySpan<MeshRenderer> Casters => CollectionsMarshal.AsSpan(casters);

    /// <summary>How far something gives way to an eye, from 0 to 1.</summary>
    public static float FadeNearby(in Bounds bounds, Vector3 eye)
    {
        var distance = Vector3.Distance(eye, Vector3.Clamp(eye, bounds.Minimum, bounds.Maximum));
        return Math.Clamp((FadesFrom - distance) / (FadesFrom - GoneFrom), 0, 1);
    }

    internal void Find(FrameData frame)
    {
        opaque.Clear();
        transparent.Clear();
        casters.Clear();
        CasterBounds = Bounds.Nothing;
        var frustum = new Frustum(frame.WorldToClip);
        var (clearTo, clearFrom) = Fog.ClearAir(frame.Volumes);
        var softTo = frame.Settings.SoftShadowDistance;
        var zoom = frame.Camera.FlatHeight > 0 ? 1 : MathF.Tan(frame.Camera.FieldOfView * (MathF.PI / 360)) / UsualTangent;
        zoom /= MathF.Max(frame.Settings.LodBias, 0.01f);
        var meshes = frame.World.Meshes;
        for (var i = 0; i < meshes.Count; i++)
        {
            var renderer = meshes[i];
            if (renderer.Mesh is null || renderer.IsForcedOff || renderer.SeenAt?.IsSeenFrom(frame.Position, zoom) == false)
            {
                continue;
            }

            if ((1 << renderer.Owner.Layer & frame.Camera.LayerMask) != 0)
            {
                FindChunks(renderer, frustum, frame, zoom, (clearTo, clearFrom, softTo));
            }

            if (frame.Culling.ShadowCasters && renderer is { CastsShadows: true, IsStanding: false } && IsNear(renderer, frame))
            {
                casters.Add(renderer);
                CasterBounds = CasterBounds.With(renderer.ShadowBounds);
            }
        }

        CollectionsMarshal.AsSpan(opaque).Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        CollectionsMarshal.AsSpan(transparent).Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
    }

    private static bool IsNear(MeshRenderer renderer, FrameData frame)
    {
        var bounds = renderer.ShadowBounds;
        return Vector3.Distance(bounds.Centre, frame.Position) - bounds.Radius < frame.Culling.ShadowDistance + LongestShadow;
    }

    /// <summary>Leaves hide nothing that anybody could run into, so nobody tells when they are in the way.</summary>
    private static float FindClearing(MeshRenderer renderer, Camera camera) =>
        !renderer.IsStanding ? 0
        : renderer.Surface == Materials.SwayingToy && camera.Subject is not null ? 1
        : renderer.Surface == Materials.Toy ? camera.Clearing
        : 0;

    private static float DistanceToSight(Vector3 place, FrameData frame)
    {
        var sight = (frame.Camera.Subject ?? frame.Position) - frame.Position;
        var along = Vector3.Dot(place - frame.Position, sight) / MathF.Max(sight.LengthSquared(), 1e-6f);
        return Vector3.Distance(place, frame.Position + (sight * Math.Clamp(along, 0, 1)));
    }

    private void FindChunks(
        MeshRenderer renderer, in Frustum frustum, FrameData frame, float zoom, (float ClearTo, float ClearFrom, float SoftTo) needs)
    {
        var eye = frame.Position;
        ref readonly var place = ref renderer.Transform.LocalToWorld;
        Vector3 x = new(place.M11, place.M12, place.M13), y = new(place.M21, place.M22, place.M23);
        var z = new Vector3(place.M31, place.M32, place.M33);
        var scale = MathF.Sqrt(MathF.Max(x.LengthSquared(), MathF.Max(y.LengthSquared(), z.LengthSquared())));
        var fade = renderer.IsStanding ? 0 : MathF.Max(renderer.Fade, renderer.FadesAlone ? FadeNearby(renderer.Bounds, eye) : 0);
        if (fade >= 1)
        {
            return;
        }

        var rough = renderer.IsStanding ? RoughLevels : RoughThings;
        var onTop = !renderer.IsStanding ? OnTop * 2 : renderer.Part == ModelData.Markings ? OnTop : 0;
        var clearing = FindClearing(renderer, frame.Camera);
        var list = renderer.Surface.Queue == RenderQueue.Opaque ? opaque : transparent;
        foreach (ref readonly var chunk in renderer.Mesh!.Chunks.AsSpan())
        {
            var centre = Vector3.Transform(chunk.Centre, place);
            var radius = chunk.Radius * scale;
            if (frustum.Sees(centre, radius))
            {
                var distance = Vector3.Distance(centre, eye);
                var isClear = distance + radius < needs.ClearTo && centre.Y - radius > needs.ClearFrom;
                var part = distance * zoom > rough ? chunk.Rough : chunk.Fine;
                list.Add(new DrawItem
                {
                    Renderer = renderer, First = part.First, Count = part.Count, Distance = distance - onTop, Fade = fade,
                    Clearing = clearing > 0 && DistanceToSight(centre, frame) < radius + SightRadius ? clearing : 0,
                    Needless = (isClear ? Fog.Keywords : 0) | (distance - radius > needs.SoftTo ? ShadowKeywords.Softness : 0),
                });
            }
        }
    }
}
