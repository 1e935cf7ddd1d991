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
}

internal sealed class LevelShadowPass(int resolution, float reach) : RenderPass(RenderEvent.BeforeShadows)
{
    private static readonly TargetHandle Shadowmap = new("_LevelShadowmapTexture");
    private static readonly int WorldToLevelShadow = ShaderProperty.Of("_WorldToLevelShadow");
    private static readonly int ShadowWorldToClip = ShaderProperty.Of("_ShadowWorldToClip");
    private static readonly int ShadowBias = ShaderProperty.Of("_ShadowBias");
    private static readonly ShaderKeyword Keyword = ShaderKeyword.Of("LEVEL_SHADOWS");

    private readonly Material caster = new("shadow-caster")
    {
        State = RenderState.Solid with { Culling = Culling.None, WritesColour = false, SlopeBias = 1.5f, DepthBias = 2 },
    };

    private RenderWorld? drawnWorld;
    private int drawnVersion;
    private Vector3 drawnLight;
    private bool hasShadows;

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        var light = frame.Lights.MainLight is { CastsShadows: true } ? frame.Lights.ToMainLight : Vector3.Zero;
        if (drawnWorld != frame.World || drawnVersion != frame.World.StandingVersion || drawnLight != light)
        {
            (drawnWorld, drawnVersion, drawnLight) = (frame.World, frame.World.StandingVersion, light);
            using var scope = commands.Scope("Level Shadows");
            hasShadows = light != Vector3.Zero && Draw(commands, frame.World.Meshes, light);
        }

        commands.SetKeyword(Keyword, hasShadows);
        commands.SetKeyword(ShadowKeywords.Soft, hasShadows && frame.Settings.SoftShadows);
    }

    private static bool Casts(MeshRenderer renderer) => renderer is { IsStanding: true, CastsShadows: true, Mesh: not null };

    private bool Draw(RenderCommands commands, IReadOnlyList<MeshRenderer> meshes, Vector3 light)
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
        var view = turn * Matrix4x4.CreateTranslation(-area.Centre.X, -area.Centre.Y, -area.Maximum.Z - 1);
        var projection = ViewProjection.Flat(area.Size.X + 1, area.Size.Y + 1, 0, area.Size.Z + 2);
        if (commands.Find(Shadowmap)?.Width != resolution)
        {
            commands.GetTemporary(Shadowmap, new TextureDescription(resolution, resolution, TextureFormat.Depth24) { Compares = true });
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

        var toMap = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);
        commands.SetGlobal(WorldToLevelShadow, view * projection * toMap);
        return true;
    }
}
