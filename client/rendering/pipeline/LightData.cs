using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>The lights that a camera sees by.</summary>
public sealed class LightData
{
    /// <summary>More lights at once would not be told apart.</summary>
    public const int MaximumPoints = 4;

    private readonly List<Light> visible = [];

    /// <summary>The place of the main light in <see cref="Visible"/>; -1 if there is none.</summary>
    public int MainLightIndex { get; private set; } = -1;

    public IReadOnlyList<Light> Visible => visible;

    public Light? MainLight => MainLightIndex < 0 ? null : visible[MainLightIndex];

    /// <summary>Where the main light comes from.</summary>
    public Vector3 ToMainLight => MainLight is { } light ? -light.Transform.Forward : Vector3.UnitY;

    internal void Collect(IReadOnlyList<Light> lights)
    {
        visible.Clear();
        MainLightIndex = -1;
        var brightest = 0f;
        for (var i = 0; i < lights.Count; i++)
        {
            var light = lights[i];
            visible.Add(light);
            var brightness = Vector3.Dot(light.FinalColour, new Vector3(0.2126f, 0.7152f, 0.0722f));
            if (light.Kind == LightKind.Directional && brightness > brightest)
            {
                (brightest, MainLightIndex) = (brightness, i);
            }
        }
    }
}
