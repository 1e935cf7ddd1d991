using System.Numerics;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Shows a model whose parts move: the objects below this one that are named like a moving part get its mesh, and stand on its pivot.
/// It stands before whatever moves them.
/// </summary>
public sealed class JointedModel : Behaviour
{
    /// <summary>The key of the model in the content.</summary>
    public string Model { get; set; } = "";

    /// <summary>Throws the shadow of the whole model as it is at rest, not one for each part: for what sits on something larger.</summary>
    public bool HasOneShadow { get; set; }

    /// <summary>Puts together what hangs below an object; what does not move is shown on the object itself.</summary>
    public static void Assemble(SceneObject owner, ModelData model, bool hasOneShadow)
    {
        var colours = new PaintColours(model.BodyColour, model.AccentColour, model.BodyColour);
        var whole = model.Meshes[ModelData.Body];
        var still = model.Meshes.GetValueOrDefault(ModelData.Fixed) ?? whole;
        if (hasOneShadow || still.Indices.Length > 0)
        {
            Show(owner, still, colours).ShadowMesh = hasOneShadow ? whole : null;
        }

        AddBelow(owner.Transform, owner.Transform, model, colours, !hasOneShadow);
        foreach (var part in model.Pivots.Keys)
        {
            if (!Has(owner.Transform, part))
            {
                EngineLog.Warning($"'{owner.Name}' has no object for the moving part '{part}' of its model, so nobody sees it.");
            }
        }
    }

    protected override void OnAwake() => Assemble(Owner, Models.Load(Model), HasOneShadow);

    private static bool Has(Transform at, string part) => at.Children.Any(child => child.Owner.Name == part || Has(child, part));

    private static void AddBelow(Transform root, Transform at, ModelData model, PaintColours colours, bool castsShadows)
    {
        foreach (var child in at.Children)
        {
            if (model.Pivots.TryGetValue(child.Owner.Name, out var pivot))
            {
                child.Position = Vector3.Transform(pivot, root.LocalToWorld);
                Show(child.Owner, model.Meshes[child.Owner.Name], colours).CastsShadows = castsShadows;
            }

            AddBelow(root, child, model, colours, castsShadows);
        }
    }

    private static MeshRenderer Show(SceneObject owner, MeshData mesh, PaintColours colours)
    {
        var renderer = owner.Get<MeshRenderer>() ?? owner.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Colours) = (mesh, colours);
        return renderer;
    }
}
