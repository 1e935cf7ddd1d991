/*
 * Holds one number per animated property of a figure: values and channels run in parallel, and
 * Bind hands out the shared index. Within a frame, Reset has to come first, then Lay from the
 * lowest layer up, then Apply, which writes the numbers to the figure. Turns, and places of
 * anything but rectangles, are offsets from a Bone's own pose, while all other properties go
 * straight to a setter.
 */
using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>All that a controller can change on a figure, as numbers that layers lay over each other.</summary>
internal sealed class AnimatorPose(SceneObject figure)
{
    private static readonly string[] Places = ["x", "y", "z"];
    private static readonly string[] Turns = ["turnX", "turnY", "turn"];

    private readonly List<Bone> bones = [];
    private readonly List<Channel> channels = [];
    private float[] values = [];

    /// <summary>The number of the channel that a track changes; below zero if the figure has no such part, which is told once.</summary>
    public int Bind(ClipTrack track)
    {
        // Tracks of several clips or layers with the same path and property share one channel,
        // which is what lets them blend.
        var index = channels.FindIndex(channel => channel.Path == track.Path && channel.Property == track.Property);
        if (index >= 0)
        {
            return index;
        }

        try
        {
            // When Open throws, neither the list nor the array has grown, so their lengths still
            // match.
            channels.Add(Open(track));
            Array.Resize(ref values, channels.Count);
            return channels.Count - 1;
        }
        catch (InvalidOperationException exception)
        {
            EngineLog.Warning(exception.Message);
            return -1;
        }
    }

    /// <summary>Puts that bone back to its own pose in each frame, before anybody moves it.</summary>
    public Bone Keep(Transform transform)
    {
        var bone = bones.Find(bone => bone.Transform == transform);
        if (bone is null)
        {
            bones.Add(bone = new Bone(transform));
        }

        return bone;
    }

    public void Reset()
    {
        for (var i = 0; i < values.Length; i++)
        {
            values[i] = channels[i].Rest;
        }
    }

    /// <summary>
    /// Without adds, the value is pulled towards the new one: from 2 towards 6 at weight 0.5 gives
    /// 4, where adding gives 5.
    /// </summary>
    public void Lay(int channel, float value, float weight, bool adds) =>
        values[channel] += adds ? value * weight : (value - values[channel]) * weight;

    public void Apply()
    {
        // Axes without a channel have to count as zero, so that the bone falls back to its own
        // pose there.
        foreach (var bone in bones)
        {
            (bone.Move, bone.Turn) = (Vector3.Zero, Vector3.Zero);
        }

        for (var i = 0; i < values.Length; i++)
        {
            var channel = channels[i];
            if (channel.Bone is null)
            {
                channel.Set!(values[i]);
            }
            else if (channel.Axis < 3)
            {
                channel.Bone.Move[channel.Axis] = values[i];
            }
            else
            {
                channel.Bone.Turn[channel.Axis - 3] = values[i];
            }
        }

        foreach (var bone in bones)
        {
            // A rectangle's places went through setters above; writing its position here would
            // undo a z set there.
            if (bone.Transform is not RectTransform)
            {
                bone.Transform.LocalPosition = bone.Position + bone.Move;
            }

            bone.Transform.LocalRotation = bone.Turn == Vector3.Zero ? bone.Rotation : bone.Rotation * Quaternion.FromEuler(bone.Turn);
        }
    }

    /// <summary>
    /// Axis 0 to 2 is a move and 3 to 5 a turn, so "turn", at index 2, gets 5. Set is null exactly
    /// when there is a Bone.
    /// </summary>
    private sealed record Channel(string Path, string Property, float Rest, Action<float>? Set, Bone? Bone, int Axis);

    private Channel Open(ClipTrack track)
    {
        var target = ClipBinding.Find(figure, track);
        var (place, turn) = (Array.IndexOf(Places, track.Property), Array.IndexOf(Turns, track.Property));
        // Offsets rest at 0; other channels rest at what is read here, so binding has to come
        // before anything animates the figure.
        return turn >= 0 || (place >= 0 && target is not RectTransform)
            ? new Channel(track.Path, track.Property, 0, null, Keep(target), place >= 0 ? place : 3 + turn)
            : new Channel(track.Path, track.Property, ClipBinding.Read(target, track.Property), ClipBinding.Bind(figure, track), null, 0);
    }

    /// <summary>A part of the figure with its own pose.</summary>
    internal sealed class Bone(Transform transform)
    {
        public readonly Transform Transform = transform;
        public readonly Vector3 Position = transform.LocalPosition;
        public readonly Quaternion Rotation = transform.LocalRotation;
        public Vector3 Move;
        public Vector3 Turn;
    }
}
