using System.Numerics;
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

    /// <summary>Puts together what hangs below an object; what does not move is shown on the object itself.</summary>
    public static void Assemble(SceneObject owner, ModelData model)
    {
        var colours = new PaintColours(model.BodyColour, model.AccentColour, model.BodyColour);
        Show(owner, model.Meshes.GetValueOrDefault(ModelData.Fixed) ?? model.Meshes[ModelData.Body], colours);
        AddBelow(owner.Transform, owner.Transform, model, colours);
    }

    protected override void OnAwake() => Assemble(Owner, Models.Load(Model));

    private static void AddBelow(Transform root, Transform at, ModelData model, PaintColours colours)
    {
        foreach (var child in at.Children)
        {
            if (model.Pivots.TryGetValue(child.Owner.Name, out var pivot))
            {
                child.Position = Vector3.Transform(pivot, root.LocalToWorld);
                Show(child.Owner, model.Meshes[child.Owner.Name], colours);
            }

            AddBelow(root, child, model, colours);
        }
    }

    private static void Show(SceneObject owner, MeshData mesh, PaintColours colours)
    {
        if (mesh.Indices.Length > 0)
        {
            var renderer = owner.Get<MeshRenderer>() ?? owner.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Colours) = (mesh, colours);
        }
    }
}
