/*
 * Keeps the running shakes and turns them into one offset and one turn of the picture. Add records
 * a blow together with the decay and start time settled for it; Advance samples each entry, weighs
 * it by its age and its distance from the eye, sums them up and drops those that have run out.
 * Since Advance also moves their time on, it is to be called once a frame.
 */
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>All shakes that are going on. The picture feels their sum, and never more than is good for the eyes.</summary>
internal sealed class CameraShakes
{
    public const float MostMetres = 0.2f;
    public const float MostDegrees = 1.5f;

    private readonly List<Shake> shakes = new(16);

    public void Add(ImpulseDefinition definition, Vector3 position, Vector3 velocity)
    {
        // Sampling relies on this check, as it uses rawSignal without asking for null again.
        if (!definition.IsFelt)
        {
            return;
        }

        // The decay is fixed per blow: with scaleWithImpact, 0.3 s at 4 m/s becomes 0.3 * 2 = 0.6
        // s. Only a randomized signal without an end gets a start offset, between -1000 and 1000
        // s.
        var envelope = definition.timeEnvelope;
        shakes.Add(new Shake
        {
            Definition = definition,
            Position = position,
            Velocity = velocity,
            Decay = envelope.decay * (envelope.scaleWithImpact ? MathF.Sqrt(velocity.Length()) : 1),
            StartOffset = definition.randomize && definition.rawSignal!.duration <= 0 ? (Random.Shared.NextSingle() * 2000) - 1000 : 0,
        });
    }

    /// <summary>Lets time pass and tells by how much the picture is off.</summary>
    public (Vector3 Move, Quaternion Turn) Advance(Vector3 eye, float deltaTime)
    {
        var (move, turn) = (Vector3.Zero, Quaternion.Identity);
        // Backwards, so that RemoveAt does not make the loop skip an entry.
        for (var i = shakes.Count - 1; i >= 0; i--)
        {
            var shake = shakes[i];
            var definition = shake.Definition;
            var strength = definition.timeEnvelope.ValueAt(shake.Age, shake.Decay) * definition.StrengthAt(Vector3.Distance(eye, shake.Position));
            var (position, rotation) = shake.Sample();
            move += position * strength;
            turn *= Quaternion.Between(Quaternion.Identity, rotation, strength);
            shake.Age += deltaTime;
            // Shake is a struct, so the aged copy has to be written back.
            shakes[i] = shake;
            if (shake.Age > definition.timeEnvelope.attack + definition.timeEnvelope.sustain + shake.Decay)
            {
                shakes.RemoveAt(i);
            }
        }

        return (Vectors.ClampMagnitude(move, MostMetres), Quaternion.RotateTowards(Quaternion.Identity, turn, MostDegrees));
    }

    private struct Shake
    {
        public ImpulseDefinition Definition;
        public Vector3 Position;
        public Vector3 Velocity;
        public float Decay;
        public float StartOffset;
        public float Age;

        /// <summary>The signal aimed along the blow, as strong as that was.</summary>
        public readonly (Vector3 Position, Quaternion Rotation) Sample()
        {
            var (position, rotation) = Definition.rawSignal!.Sample(Definition.SignalTime(Age, StartOffset));
            var gain = Velocity.Length() * Definition.amplitudeGain;
            position = Vector3.Transform(position * gain, Quaternion.FromTo(Vector3.UnitZ, Velocity));
            // The sign of W moves to the axis, which picks the shorter of two equal turns. Its
            // angle is then scaled by the gain: 2 degrees at a gain of 3 become 6.
            var half = MathF.Acos(Math.Clamp(MathF.Abs(rotation.W), 0, 1));
            var axis = Vectors.Normalize(new Vector3(rotation.X, rotation.Y, rotation.Z) * (rotation.W < 0 ? -1 : 1));
            return (position, axis == Vector3.Zero ? Quaternion.Identity : Quaternion.AboutAxis(axis, 2 * half * gain * Scalar.RadiansToDegrees));
        }
    }
}
