using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Tells the shaders of the sun, the sky and the nearest points of light.</summary>
internal sealed class ForwardLights
{
    private static readonly int Direction = ShaderProperty.Of("_MainLightDirection");
    private static readonly int Colour = ShaderProperty.Of("_MainLightColour");
    private static readonly int Zenith = ShaderProperty.Of("_SkyZenith");
    private static readonly int Sky = ShaderProperty.Of("_SkyMiddle");
    private static readonly int Horizon = ShaderProperty.Of("_SkyHorizon");
    private static readonly int Depth = ShaderProperty.Of("_SkyDepth");
    private static readonly int SunHaze = ShaderProperty.Of("_SunHaze");
    private static readonly int SkyLight = ShaderProperty.Of("_SkyLight");
    private static readonly int GroundLight = ShaderProperty.Of("_GroundLight");
    private static readonly int Exposure = ShaderProperty.Of("_Exposure");
    private static readonly int PointPlaces = ShaderProperty.Of("_PointLightPlaces");
    private static readonly int PointColours = ShaderProperty.Of("_PointLightColours");
    private static readonly int VolumeCount = ShaderProperty.Of("_AONumSphereVolumes");
    private static readonly int VolumePlaces = ShaderProperty.Of("_AOSphereVolumePositions");
    private static readonly int VolumeExtents = ShaderProperty.Of("_AOSphereVolumeExtents");
    private static readonly ShaderKeyword HasVolumes = ShaderKeyword.Of("AO_VOLUMES");
    private static readonly ShaderKeyword HasPoints = ShaderKeyword.Of("POINT_LIGHTS");

    private readonly Vector4[] places = new Vector4[LightData.MaximumPoints];
    private readonly Vector4[] colours = new Vector4[LightData.MaximumPoints];
    private readonly float[] distances = new float[LightData.MaximumPoints];

    public void Setup(RenderCommands commands, FrameData frame)
    {
        commands.SetGlobal(Direction, frame.Lights.ToMainLight);
        commands.SetGlobal(Colour, frame.Lights.MainLight?.FinalColour ?? Vector3.Zero);
        var around = frame.World.Surroundings;
        commands.SetGlobal(Zenith, around.Zenith);
        commands.SetGlobal(Sky, around.Sky);
        commands.SetGlobal(Horizon, around.Horizon);
        commands.SetGlobal(Depth, around.Depth);
        commands.SetGlobal(SunHaze, around.SunHaze);
        commands.SetGlobal(SkyLight, around.SkyLight);
        commands.SetGlobal(GroundLight, around.GroundLight);
        commands.SetGlobal(Exposure, around.Exposure * MathF.Pow(2, frame.Volumes.Find<ColorAdjustments>()?.postExposure.Value ?? 0));
        SetPoints(commands, frame);
        var volumes = frame.World.AmbientVolumes;
        commands.SetKeyword(HasVolumes, volumes.Count > 0);
        if (volumes.Count > 0)
        {
            commands.SetGlobal(VolumeCount, volumes.Count);
            commands.SetGlobal(VolumePlaces, volumes.Positions);
            commands.SetGlobal(VolumeExtents, volumes.Extents);
        }
    }

    private void SetPoints(RenderCommands commands, FrameData frame)
    {
        var count = 0;
        Array.Clear(places);
        Array.Clear(colours);
        for (var i = 0; i < frame.Lights.Visible.Count; i++)
        {
            var light = frame.Lights.Visible[i];
            if (light is { Kind: LightKind.Point, Range: > 0 })
            {
                count = Insert(light, Vector3.Distance(light.Transform.Position, frame.Position) - light.Range, count);
            }
        }

        commands.SetKeyword(HasPoints, count > 0);
        if (count > 0)
        {
            commands.SetGlobal(PointPlaces, places);
            commands.SetGlobal(PointColours, colours);
        }
    }

    /// <summary>Keeps the nearest ones, the nearest first.</summary>
    private int Insert(Light light, float distance, int count)
    {
        var at = count;
        while (at > 0 && distances[at - 1] > distance)
        {
            at--;
        }

        if (at == LightData.MaximumPoints)
        {
            return count;
        }

        count = Math.Min(count + 1, LightData.MaximumPoints);
        for (var i = count - 1; i > at; i--)
        {
            (places[i], colours[i], distances[i]) = (places[i - 1], colours[i - 1], distances[i - 1]);
        }

        places[at] = new Vector4(light.Transform.Position, 1 / (light.Range * light.Range));
        colours[at] = new Vector4(light.FinalColour, 0);
        distances[at] = distance;
        return count;
    }
}
