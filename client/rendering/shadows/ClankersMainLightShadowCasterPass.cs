using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Draws the shadow map of the sun, in up to four slices of the camera's view. Each slice may be drawn only every few frames;
/// the map then stays from frame to frame.
/// </summary>
public sealed class ClankersMainLightShadowCasterPass(RenderEvent when, Material clearShadowMaterial) : RenderPass(when)
{
    internal const int MaxCascades = 4;

    private const string ProfilerTag = "Render Main Shadowmap";

    /// <summary>Left as it is when a slice is cleared, as drawing the slice fills it.</summary>
    private const int ClearBorder = 4;

    private static readonly TargetHandle Shadowmap = new("_MainLightShadowmapTexture");
    private static readonly int WorldToShadow = ShaderProperty.Of("_MainLightWorldToShadow");
    private static readonly int ShadowParams = ShaderProperty.Of("_MainLightShadowParams");
    private static readonly int ShadowFade = ShaderProperty.Of("_MainLightShadowFade");
    private static readonly int SplitSphereRadii = ShaderProperty.Of("_CascadeShadowSplitSphereRadii");
    private static readonly int ShadowmapSize = ShaderProperty.Of("_MainLightShadowmapSize");
    private static readonly int[] SplitSpheres =
        [.. Enumerable.Range(0, MaxCascades).Select(i => ShaderProperty.Of($"_CascadeShadowSplitSpheres{i}"))];

    private static readonly int ShadowWorldToClip = ShaderProperty.Of("_ShadowWorldToClip");
    private static readonly int ShadowBias = ShaderProperty.Of("_ShadowBias");
    private static readonly int LightDirection = ShaderProperty.Of("_LightDirection");

    /// <summary>From this part of the shadow distance on shadows fade, so that none ends at a line or appears at once.</summary>
    private const float FadeStart = 0.8f;

    private readonly FrameSection section = Runtime.Current.Sections.Add("Shadows.Draw");
    private readonly Material caster = new("shadow-caster")
    {
        State = RenderState.Solid with { Culling = Culling.None, WritesColour = false },
    };

    private readonly int[] framesPerCascade = new int[MaxCascades];
    private readonly int[] refreshRate = new int[MaxCascades];
    private readonly bool[] mustRefresh = new bool[MaxCascades];
    private readonly ShadowSlice[] slices = new ShadowSlice[MaxCascades];
    private readonly Matrix4x4[] matrices = new Matrix4x4[MaxCascades + 1];
    private Texture? map;
    private int mapWidth;
    private int mapHeight;
    private int cascadeCount;
    private bool isInterleaved;
    private bool rendersAll = true;
    private bool isSoft = true;
    private bool isHighQuality;

    /// <summary>The slices that this frame draws, for those who watch the pass.</summary>
    internal ReadOnlySpan<bool> Refreshed => mustRefresh.AsSpan(0, cascadeCount);

    internal ReadOnlySpan<ShadowSlice> Slices => slices.AsSpan(0, cascadeCount);

    internal (int Width, int Height) MapSize => (mapWidth, mapHeight);

    /// <summary>Finds out what is to be drawn in this frame; false if there are no shadows.</summary>
    public bool Setup(FrameData frame, bool soft, bool highQuality, bool interleaved, ReadOnlySpan<int> refreshRates)
    {
        if (!frame.Settings.MainLightShadows || refreshRates.Length != MaxCascades)
        {
            return false;
        }

        Clear();
        if (frame.Lights.MainLight is not { CastsShadows: true } || frame.Seen.CasterBounds == Bounds.Nothing)
        {
            return false;
        }

        (isSoft, isHighQuality) = (soft, highQuality);
        cascadeCount = frame.Settings.CascadeCount;
        var resolution = frame.Settings.ShadowResolution;
        var tile = ShadowUtility.LargestTile(resolution, resolution, cascadeCount);
        (mapWidth, mapHeight) = (resolution, cascadeCount == 2 ? resolution >> 1 : resolution);
        if (interleaved)
        {
            refreshRates.CopyTo(refreshRate);
        }

        ChooseCascades(interleaved);
        isInterleaved = interleaved;
        for (var i = 0; i < cascadeCount; i++)
        {
            if (!ShadowUtility.TryExtract(frame, i, cascadeCount, mapWidth, mapHeight, tile, out var slice))
            {
                return false;
            }

            // What is not drawn again keeps the place that it was drawn for.
            slices[i] = mustRefresh[i] ? slice : slices[i];
        }

        return true;
    }

    public override void Configure(RenderCommands commands, in TextureDescription description)
    {
        if (!IsMapUsable || !isInterleaved)
        {
            commands.GetTemporary(Shadowmap, new TextureDescription(mapWidth, mapHeight, TextureFormat.Depth16) { Compares = true });
            map = commands.Find(Shadowmap);
        }

        ConfigureTarget(Shadowmap);
    }

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var measurement = section.Measure();
        using var scope = commands.Scope(ProfilerTag);
        if (rendersAll)
        {
            commands.Clear(null, depth: true);
        }

        commands.SetGlobal(LightDirection, frame.Lights.ToMainLight);
        for (var i = 0; i < cascadeCount; i++)
        {
            if (mustRefresh[i])
            {
                if (!rendersAll)
                {
                    ClearShadowSlice(commands, slices[i]);
                }

                Draw(commands, frame, slices[i]);
            }
        }

        var soft = isSoft && frame.Settings.SoftShadows;
        commands.SetKeyword(ShadowKeywords.MainLight, true);
        commands.SetKeyword(ShadowKeywords.Cascades, cascadeCount > 1);
        commands.SetKeyword(ShadowKeywords.FourCascades, cascadeCount > 2);
        commands.SetKeyword(ShadowKeywords.Soft, soft);
        commands.SetKeyword(ShadowKeywords.HighQuality, isHighQuality && frame.Settings.SoftShadows);
        SetupMainLightShadowReceiverConstants(commands, frame.Lights.MainLight!, soft);
        var (end, start) = (frame.Culling.ShadowDistance, frame.Culling.ShadowDistance * FadeStart);
        commands.SetGlobal(ShadowFade, new Vector4(end * end, 1, 0, 0) / ((end * end) - (start * start)));
    }

    public override void FrameCleanup(RenderCommands commands)
    {
        if (!isInterleaved)
        {
            Cleanup(commands);
        }
    }

    /// <summary>Lets go of the map, also of one that would have stayed.</summary>
    public void Cleanup(RenderCommands commands)
    {
        if (map is not null)
        {
            commands.ReleaseTemporary(Shadowmap);
            map = null;
        }
    }

    private bool IsMapUsable => map is { IsDisposed: false } && map.Width == mapWidth && map.Height == mapHeight;

    private void Clear()
    {
        if (!isInterleaved)
        {
            map = null;
            Array.Clear(slices);
            Array.Fill(matrices, Matrix4x4.Identity);
        }
    }

    private void ChooseCascades(bool interleaved)
    {
        var isNew = !IsMapUsable || !isInterleaved;   // a new map holds nothing that could be kept
        rendersAll = true;
        for (var i = 0; i < cascadeCount; i++)
        {
            var rate = Math.Abs(refreshRate[i]);
            mustRefresh[i] = !interleaved || isNew || (rate == 0 ? framesPerCascade[i] == 0 : framesPerCascade[i] % rate == 0);
            rendersAll &= mustRefresh[i];
            if (interleaved)
            {
                framesPerCascade[i] = rate == 0 ? framesPerCascade[i] + 1 : (framesPerCascade[i] + 1) % rate;
            }
        }
    }

    private void Draw(RenderCommands commands, FrameData frame, in ShadowSlice slice)
    {
        commands.SetViewport(slice.OffsetX, slice.OffsetY, slice.Resolution, slice.Resolution);
        commands.SetGlobal(ShadowWorldToClip, slice.View * slice.Projection);
        commands.SetGlobal(ShadowBias, ShadowUtility.Bias(frame.Settings, slice));
        var reach = 1 / slice.Projection.M11;
        foreach (var renderer in frame.Seen.Casters)
        {
            var bounds = renderer.ShadowBounds;
            var centre = Vector3.Transform(bounds.Centre, slice.View);
            if (MathF.Max(MathF.Abs(centre.X), MathF.Abs(centre.Y)) > reach + bounds.Radius)
            {
                continue;
            }

            var mesh = renderer.ShadowMesh ?? renderer.Mesh!;
            foreach (ref readonly var chunk in mesh.Chunks.AsSpan())
            {
                commands.Draw(mesh, renderer.Transform.LocalToWorld, caster, chunk.Rough.First, chunk.Rough.Count);
            }
        }
    }

    /// <summary>Empties one slice and leaves the others: a clear of the target would take all.</summary>
    private void ClearShadowSlice(RenderCommands commands, in ShadowSlice slice)
    {
        commands.SetViewport(slice.OffsetX, slice.OffsetY, slice.Resolution, slice.Resolution);
        var size = slice.Resolution - (ClearBorder * 2);
        commands.Device.SetScissor(slice.OffsetX + ClearBorder, slice.OffsetY + ClearBorder, size, size);
        commands.DrawFullScreen(clearShadowMaterial);
        commands.Device.EndScissor();
    }

    private void SetupMainLightShadowReceiverConstants(RenderCommands commands, Light light, bool soft)
    {
        for (var i = 0; i < matrices.Length; i++)
        {
            matrices[i] = i < cascadeCount ? slices[i].WorldToShadow : default;   // all zero: beyond the last slice it is light
        }

        commands.SetGlobal(Shadowmap.Id, Shadowmap);
        commands.SetGlobal(WorldToShadow, matrices);
        commands.SetGlobal(ShadowParams, new Vector4(light.ShadowStrength, soft ? 1 : 0, 0, 0));
        if (cascadeCount > 1)
        {
            for (var i = 0; i < MaxCascades; i++)
            {
                commands.SetGlobal(SplitSpheres[i], slices[i].Sphere);
            }

            Vector4 radii = new(slices[0].Sphere.W, slices[1].Sphere.W, slices[2].Sphere.W, slices[3].Sphere.W);
            commands.SetGlobal(SplitSphereRadii, radii * radii);
        }

        if (soft)
        {
            commands.SetGlobal(ShadowmapSize, new Vector4(1f / mapWidth, 1f / mapHeight, mapWidth, mapHeight));
        }
    }
}
