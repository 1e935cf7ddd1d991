using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>The shadows of everything that never moves: one large map over the whole level, drawn only when that changes.</summary>
public sealed class LevelShadows : RendererFeature
{
    private LevelShadowPass? pass;

    /// <summary>Texels along each side of the map.</summary>
    public int Resolution { get; set; } = 4096;

    /// <summary>How far from the middle of the level shadows are worth their texels: balloons over the city need none.</summary>
    public float Reach { get; set; } = 66;

    public override void Create() => pass = new LevelShadowPass(Resolution, Reach);

    public override void AddPasses(PipelineRenderer renderer, FrameData frame) => renderer.EnqueuePass(pass);

    internal static bool HasCasters(IReadOnlyList<MeshRenderer> meshes)
    {
        for (var i = 0; i < meshes.Count; i++)
        {
            if (LevelShadowPass.Casts(meshes[i]))
            {
                return true;
            }
        }

        return false;
    }
}

internal sealed class LevelShadowPass(int resolution, float reach) : RenderPass(RenderEvent.BeforeShadows)
{
    private static readonly TargetHandle Shadowmap = new("_LevelShadowmapTexture");
    private static readonly int WorldToLevelShadow = ShaderProperty.Of("_WorldToLevelShadow");
    private static readonly int ShadowWorldToClip = ShaderProperty.Of("_ShadowWorldToClip");
    private static readonly int ShadowBias = ShaderProperty.Of("_ShadowBias");
    private static readonly int LightDirection = ShaderProperty.Of("_LightDirection");
    private static readonly ShaderKeyword Keyword = ShaderKeyword.Of("LEVEL_SHADOWS");
    private static readonly TargetHandle Standing = new("_StandingShadowmapTexture");

    /// <summary>So far above the level things still cast shadows.</summary>
    private const float Headroom = 8;

    private readonly Material caster = new("shadow-caster")
    {
        State = RenderState.Solid with { Culling = Culling.None, WritesColour = false, SlopeBias = 1.5f, DepthBias = 2 },
    };

    private readonly Material movingCaster = new("shadow-caster") { State = RenderState.Solid with { WritesColour = false } };

    private readonly Material restore = new("copy-shadows")
    {
        State = RenderState.FullScreen with { WritesDepth = true, WritesColour = false },
    };

    private readonly List<MapArea> covered = [];
    private Matrix4x4 worldToMap;
    private Vector4 movingBias;
    private RenderWorld? drawnWorld;
    private int drawnVersion;
    private Vector3 drawnLight;
    private bool drawnForAll;
    private bool hasShadows;

    private readonly record struct MapArea(int Left, int Bottom, int Right, int Top)
    {
        public bool Touches(MapArea other) => Left <= other.Right && other.Left <= Right && Bottom <= other.Top && other.Bottom <= Top;

        public MapArea With(MapArea other) => new(
            Math.Min(Left, other.Left), Math.Min(Bottom, other.Bottom), Math.Max(Right, other.Right), Math.Max(Top, other.Top));
    }

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        var light = frame.Lights.MainLight is { CastsShadows: true } ? frame.Lights.ToMainLight : Vector3.Zero;
        if (drawnWorld != frame.World || drawnVersion != frame.World.StandingVersion || drawnLight != light
            || drawnForAll != frame.Settings.OneShadowMap)
        {
            (drawnWorld, drawnVersion, drawnLight) = (frame.World, frame.World.StandingVersion, light);
            drawnForAll = frame.Settings.OneShadowMap;
            using var scope = commands.Scope("Level Shadows");
            hasShadows = light != Vector3.Zero && Draw(commands, frame.World.Meshes, light, frame.Settings);
        }

        if (hasShadows && frame.Settings.OneShadowMap)
        {
            using var scope = commands.Scope("Moving Shadows");
            commands.SetTarget(Shadowmap);
            Restore(commands);
            DrawMoving(commands, frame);
        }

        commands.SetKeyword(Keyword, hasShadows);
        commands.SetKeyword(ShadowKeywords.Soft, hasShadows && frame.Settings.SoftShadows);
    }

    internal static bool Casts(MeshRenderer renderer) => renderer is { IsStanding: true, CastsShadows: true, Mesh: not null };

    private bool Draw(RenderCommands commands, IReadOnlyList<MeshRenderer> meshes, Vector3 light, PipelineSettings settings)
    {
        var turn = ViewProjection.Look(Vector3.Zero, -light, MathF.Abs(light.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY);
        var area = Bounds.Nothing;
        foreach (var renderer in meshes)
        {
            area = Casts(renderer) ? area.With(renderer.Bounds.In(turn)) : area;
        }

        if (area == Bounds.Nothing)
        {
            return false;
        }

        var most = new Vector3(reach, reach, float.PositiveInfinity);
        area = new Bounds(Vector3.Max(area.Minimum, -most), Vector3.Min(area.Maximum, most));

        // Seen from the light: x and y across, and -z away from it.
        var view = turn * Matrix4x4.CreateTranslation(-area.Centre.X, -area.Centre.Y, -area.Maximum.Z - Headroom);
        var projection = ViewProjection.Flat(area.Size.X + 1, area.Size.Y + 1, 0, area.Size.Z + Headroom + 1);
        if (commands.Find(Shadowmap)?.Width != resolution)
        {
            commands.GetTemporary(Shadowmap, new TextureDescription(resolution, resolution, TextureFormat.Depth16) { Compares = true });
        }

        commands.SetTarget(Shadowmap);
        commands.Clear(null, depth: true);
        commands.SetGlobal(ShadowWorldToClip, view * projection);
        commands.SetGlobal(ShadowBias, Vector4.Zero);
        foreach (var renderer in meshes)
        {
            if (Casts(renderer))
            {
                foreach (var chunk in renderer.Mesh!.Chunks)
                {
                    commands.Draw(renderer.Mesh, renderer.Transform.LocalToWorld, caster, chunk.Fine.First, chunk.Fine.Count);
                }
            }
        }

        worldToMap = view * projection;
        var texel = (area.Size.X + 1) / resolution;

        // Who reads the map stays clear of surfaces by more than small things can bear: they move towards the light in return.
        movingBias = new Vector4(settings.ShadowDepthBias * texel, -settings.ShadowNormalBias * texel, 0, 0);
        covered.Clear();
        if (settings.OneShadowMap)
        {
            covered.Add(new MapArea(0, 0, 1, 1));   // the shader for it is then ready at once
            Keep(commands);
        }

        var toMap = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);
        commands.SetGlobal(WorldToLevelShadow, view * projection * toMap);
        return true;
    }

    /// <summary>A second map holds what stands still alone.</summary>
    private void Keep(RenderCommands commands)
    {
        var map = commands.Find(Shadowmap)!;
        if (commands.Find(Standing)?.Width != resolution)
        {
            commands.GetTemporary(Standing, map.Description with { Compares = false, IsSmooth = false });
        }

        commands.Device.CopyDepth(map, commands.Find(Standing)!);
    }

    /// <summary>Wipes out what moved in the last frame.</summary>
    private void Restore(RenderCommands commands)
    {
        foreach (var area in covered)
        {
            commands.Device.SetScissor(area.Left, area.Bottom, area.Right - area.Left, area.Top - area.Bottom);
            commands.DrawFullScreen(restore);
        }

        commands.Device.EndScissor();
        covered.Clear();
    }

    private void DrawMoving(RenderCommands commands, FrameData frame)
    {
        commands.SetGlobal(ShadowWorldToClip, worldToMap);
        commands.SetGlobal(ShadowBias, movingBias);
        commands.SetGlobal(LightDirection, frame.Lights.ToMainLight);
        foreach (var renderer in frame.Seen.Casters)
        {
            var area = AreaOf(renderer.ShadowBounds.In(worldToMap));
            if (area.Left >= area.Right || area.Bottom >= area.Top)
            {
                continue;
            }

            Cover(area);
            var mesh = renderer.ShadowMesh ?? renderer.Mesh!;
            foreach (ref readonly var chunk in mesh.Chunks.AsSpan())
            {
                commands.Draw(mesh, renderer.Transform.LocalToWorld, movingCaster, chunk.Rough.First, chunk.Rough.Count);
            }
        }
    }

    /// <summary>The texels of a box in clip space, with a border.</summary>
    private MapArea AreaOf(in Bounds box)
    {
        var low = (box.Minimum + Vector3.One) * (resolution / 2f);
        var high = (box.Maximum + Vector3.One) * (resolution / 2f);
        return new MapArea(
            Math.Max(0, (int)low.X - 2), Math.Max(0, (int)low.Y - 2),
            Math.Min(resolution, (int)high.X + 3), Math.Min(resolution, (int)high.Y + 3));
    }

    /// <summary>The parts of a vehicle overlap: one area for all of them is restored faster.</summary>
    private void Cover(MapArea area)
    {
        for (var i = covered.Count - 1; i >= 0; i--)
        {
            if (covered[i].Touches(area))
            {
                area = area.With(covered[i]);
                covered.RemoveAt(i);
            }
        }

        covered.Add(area);
    }
}
