using Zell.Debugging;

namespace Zell.Clankers.Rendering;

public enum GeometryViews
{
    Shaded = 0,
    Wireframe = 1,

    /// <summary>The brighter, the more triangles.</summary>
    TriangleDensity = 2,
}

/// <summary>Shows engineers what the main camera's picture is made of.</summary>
public sealed class GeometryViewSelector : AutoRegisterBehaviour
{
    private GeometryViews view;

    /// <summary>For each view the place of its renderer among those of the pipeline.</summary>
    public int[] rendererIndexes { get; set; } = [0, 1, 2];

    [CMDDropdown("Geometry", groupPath: "Panels")]
    public GeometryViews viewType
    {
        get => view;
        set
        {
            if (view != value)
            {
                view = value;
                if (RenderWorld.Current.MainCamera is { } camera)
                {
                    (camera.Renderer, camera.PostProcessing) = (rendererIndexes[(int)value], value == GeometryViews.Shaded);
                }
            }
        }
    }
}
