/*
 * Counts the active scene's objects anew on each Update, by walking from its roots down through
 * their children.
 */
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Performance.PerformanceModule;

/// <summary>How many objects the active scene has.</summary>
public sealed class SceneObjectCounterRecorder : IMetricRecorder
{
    public float Update()
    {
        var roots = Runtime.Current.Scenes.ActiveScene.Roots;
        var count = 0;
        for (var i = 0; i < roots.Count; i++)
        {
            count += Count(roots[i].Transform);
        }

        return count;
    }

    private static int Count(Transform parent)
    {
        // Begins with the parent itself: a leaf gives 1, a parent with two leaves 3.
        var count = 1;
        for (var i = 0; i < parent.ChildCount; i++)
        {
            count += Count(parent.GetChild(i));
        }

        return count;
    }
}
