/*
 * Turns a track's path and property name into a setter that takes the value for a moment. Find
 * resolves the path, the private Bind picks the setter by property, and names it does not know are
 * looked up as float members of a behaviour. Binding does the searching once, and the setters keep
 * the object they found, so a later change of the hierarchy does not redirect them. Whatever
 * cannot be found throws InvalidOperationException, which AnimatorPose turns into a warning.
 */
using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>Connects the track of a clip with what it changes.</summary>
internal static class ClipBinding
{
    public static Action<float>[] Bind(SceneObject player, AnimationClip clip)
    {
        // Shared by all tracks of the clip, so that turnX, turnY and turn of one transform add up
        // to one rotation.
        var turns = new Dictionary<Transform, Vector3>();
        return [.. clip.Tracks.Select(track => Bind(player, track, turns))];
    }

    /// <summary>
    /// Gets its own empty store of angles, so a turn bound this way would set the other two axes to
    /// zero. AnimatorPose handles turns itself and uses this for the other properties.
    /// </summary>
    public static Action<float> Bind(SceneObject player, ClipTrack track) => Bind(player, track, []);

    /// <summary>What a track changes.</summary>
    public static Transform Find(SceneObject player, ClipTrack track) =>
        (track.Path.Length == 0 ? player.Transform : player.Transform.Find(track.Path))
        ?? throw new InvalidOperationException($"'{player.Path}' has nothing at '{track.Path}' to animate.");

    /// <summary>The number as it is now, of all but turns.</summary>
    public static float Read(Transform target, string property) => property switch
    {
        "x" or "y" when target is RectTransform rect => rect.AnchoredPosition[property == "x" ? 0 : 1],
        "x" => target.LocalPosition.X,
        "y" => target.LocalPosition.Y,
        "z" => target.LocalPosition.Z,
        "scale" or "scaleX" => target.LocalScale.X,
        "scaleY" => target.LocalScale.Y,
        "active" => target.Owner.IsActive ? 1 : 0,
        "alpha" => target.Owner.Get<CanvasGroup>()?.Alpha ?? 1,
        _ => (float)FindMember(target.Owner, property).Member.Get(FindMember(target.Owner, property).Behaviour)!,
    };

    private static Action<float> Bind(SceneObject player, ClipTrack track, Dictionary<Transform, Vector3> turns)
    {
        var target = Find(player, track);
        // The name is examined here once, not at each value. A misspelt one ends in the last case
        // and throws while binding.
        return track.Property switch
        {
            "x" => value => Move(target, value, 0),
            "y" => value => Move(target, value, 1),
            "z" => value => Move(target, value, 2),
            "turnX" => value => Turn(target, value, 0, turns),
            "turnY" => value => Turn(target, value, 1, turns),
            "turn" => value => Turn(target, value, 2, turns),
            "scale" => value => target.LocalScale = new Vector3(value),
            "scaleX" => value => target.LocalScale = target.LocalScale with { X = value },
            "scaleY" => value => target.LocalScale = target.LocalScale with { Y = value },
            "active" => value => target.Owner.SetActive(value > 0.5f),
            "alpha" => BindAlpha(target.Owner),
            _ => BindMember(target.Owner, track.Property),
        };
    }

    private static void Move(Transform target, float value, int axis)
    {
        // A rectangle's x and y count from its anchors, but its z is an ordinary local position.
        if (target is RectTransform rect && axis < 2)
        {
            // The property hands out a copy of the vector, so the changed copy has to be written
            // back; the other axis keeps what it has at that moment.
            var place = rect.AnchoredPosition;
            place[axis] = value;
            rect.AnchoredPosition = place;
        }
        else
        {
            var place = target.LocalPosition;
            place[axis] = value;
            target.LocalPosition = place;
        }
    }

    /// <summary>Each axis has a track of its own, so the others' angles are kept.</summary>
    private static void Turn(Transform target, float value, int axis, Dictionary<Transform, Vector3> turns)
    {
        // Starts from zero and not from the object's present rotation: turnX 30 followed by turn
        // 90 gives (30, 0, 90), and an axis without a track stays 0.
        var degrees = turns.GetValueOrDefault(target);
        degrees[axis] = value;
        turns[target] = degrees;
        target.LocalRotation = Quaternion.FromEuler(degrees);
    }

    private static Action<float> BindAlpha(SceneObject target)
    {
        // Binding alone already adds a group where none is, even if no value is ever set.
        var group = target.Get<CanvasGroup>() ?? target.Add<CanvasGroup>();
        return value => group.Alpha = value;
    }

    private static Action<float> BindMember(SceneObject target, string property)
    {
        var (behaviour, member) = FindMember(target, property);
        return member.BindNumber(behaviour);
    }

    private static (Behaviour Behaviour, AuthoredMember Member) FindMember(SceneObject target, string property)
    {
        // "Image.FillAmount" becomes the type's name and the member's name. A name without a dot,
        // or with more than one, matches nothing.
        var names = property.Split('.');
        foreach (var behaviour in target.Behaviours)
        {
            var members = AuthoredMember.Of(behaviour.GetType());
            var member = Array.Find(members, member => member.Name == names[^1] && member.Type == typeof(float));
            // The type's own name has to match, not that of a base class, and the first such
            // behaviour with a float of that name wins.
            if (names.Length == 2 && behaviour.GetType().Name == names[0] && member is not null)
            {
                return (behaviour, member);
            }
        }

        throw new InvalidOperationException($"'{target.Path}' has no number '{property}' to animate.");
    }
}
