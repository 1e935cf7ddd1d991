using System.Numerics;

namespace Zell.Engine.Maths;

/// <summary>
/// Rotations by angles in degrees, in a frame with x to the right, y up and z forward. All of them may be called through
/// <see cref="Quaternion"/> as well, and all give the same bits on every machine.
/// </summary>
public static class Rotation
{
    private const float NoLength = 1e-12f;

    extension(Quaternion)
    {
        /// <summary>Looks along a direction of any length, upright as far as that allows. Without a direction it turns nothing.</summary>
        public static Quaternion LookRotation(Vector3 forward, Vector3 up)
        {
            forward = Vectors.Normalize(forward);
            var right = Vector3.Cross(Vectors.Normalize(up), forward);
            return right.LengthSquared() > NoLength ? FromAxes(Vectors.Normalize(right), forward) : FromTo(Vector3.UnitZ, forward);
        }

        /// <inheritdoc cref="LookRotation(Vector3, Vector3)"/>
        public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.UnitY);

        /// <summary>Looks along a direction, or turns nothing when that or up is zero or both are parallel.</summary>
        public static Quaternion LookRotationSafe(Vector3 forward, Vector3 up)
        {
            forward = Vectors.Normalize(forward);
            var right = Vector3.Cross(Vectors.Normalize(up), forward);
            return right.LengthSquared() > NoLength ? FromAxes(Vectors.Normalize(right), forward) : Quaternion.Identity;
        }

        /// <summary>The shortest turn from one direction to another.</summary>
        public static Quaternion FromTo(Vector3 from, Vector3 to)
        {
            from = Vectors.Normalize(from);
            to = Vectors.Normalize(to);
            if (from == Vector3.Zero || to == Vector3.Zero)
            {
                return Quaternion.Identity;
            }

            var cosine = Vector3.Dot(from, to);
            if (cosine > -0.999999f)
            {
                return Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine), Quaternion.Identity);
            }

            // Half a turn: any axis across the direction will do.
            var across = Vector3.Cross(MathF.Abs(from.X) < 0.7f ? Vector3.UnitX : Vector3.UnitY, from);
            return new Quaternion(Vectors.Normalize(across), 0);
        }

        /// <summary>Turns about an axis of length 1, from y to z about x.</summary>
        public static Quaternion AboutAxis(Vector3 axis, float degrees)
        {
            var (sin, cos) = Trig.SinCos(degrees * Scalar.DegreesToRadians * 0.5f);
            return new Quaternion(axis * sin, cos);
        }

        /// <summary>Turns about z first, then x, then y.</summary>
        public static Quaternion FromEuler(Vector3 degrees) =>
            AboutAxis(Vector3.UnitY, degrees.Y) * AboutAxis(Vector3.UnitX, degrees.X) * AboutAxis(Vector3.UnitZ, degrees.Z);

        /// <inheritdoc cref="FromEuler(Vector3)"/>
        public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

        /// <summary>The angles that <see cref="FromEuler(Vector3)"/> takes, each from 0 (included) to 360 (excluded).</summary>
        public static Vector3 ToEuler(Quaternion rotation)
        {
            var forward = Vector3.Transform(Vector3.UnitZ, rotation);
            var right = Vector3.Transform(Vector3.UnitX, rotation);
            var up = Vector3.Transform(Vector3.UnitY, rotation);
            var pitch = Trig.Asin(Scalar.Clamp(-forward.Y, -1, 1));

            // Straight up or down the other two turn about the same axis: all of it counts as y.
            var isSteep = MathF.Abs(forward.Y) > 0.999999f;
            var yaw = isSteep ? Trig.Atan2(-right.Z, right.X) : Trig.Atan2(forward.X, forward.Z);
            var roll = isSteep ? 0 : Trig.Atan2(right.Y, up.Y);
            return new Vector3(Degrees(pitch), Degrees(yaw), Degrees(roll));
        }

        /// <summary>The degrees between two rotations, from 0 to 180.</summary>
        public static float Angle(Quaternion a, Quaternion b)
        {
            var turn = Quaternion.Conjugate(a) * b;
            return 2 * Trig.Atan2(new Vector3(turn.X, turn.Y, turn.Z).Length(), MathF.Abs(turn.W)) * Scalar.RadiansToDegrees;
        }

        /// <summary>Turns towards a goal by no more than so many degrees.</summary>
        public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees)
        {
            var angle = Angle(from, to);
            return angle <= maxDegrees ? to : Between(from, to, maxDegrees / angle);
        }

        /// <summary>The rotation between two others along the shorter way, at an even speed; a NaN counts as all the way.</summary>
        public static Quaternion Between(Quaternion from, Quaternion to, float amount)
        {
            amount = Scalar.Saturate(amount);
            var cosine = Quaternion.Dot(from, to);
            if (cosine < 0)
            {
                (to, cosine) = (-to, -cosine);
            }

            var (before, after) = (1 - amount, amount);
            if (cosine < 0.9995f)
            {
                var angle = Trig.Acos(cosine);
                (before, after) = (Trig.Sin(before * angle), Trig.Sin(after * angle));
            }

            return Normalize((from * before) + (to * after), to);
        }

        /// <summary>The rotation with length 1, or the fallback when it has none.</summary>
        public static Quaternion Normalize(Quaternion rotation, Quaternion fallback)
        {
            var squared = rotation.LengthSquared();
            return squared > 1.17549435e-38f ? rotation * (1 / MathF.Sqrt(squared)) : fallback;
        }
    }

    private static float Degrees(float radians) => Scalar.Wrap(radians * Scalar.RadiansToDegrees, 360);

    private static Quaternion FromAxes(Vector3 right, Vector3 forward)
    {
        var up = Vector3.Cross(forward, right);
        var trace = right.X + up.Y + forward.Z;
        var rotation = trace > 0 ? new Quaternion(up.Z - forward.Y, forward.X - right.Z, right.Y - up.X, 1 + trace)
            : right.X > up.Y && right.X > forward.Z
                ? new Quaternion(1 + right.X - up.Y - forward.Z, right.Y + up.X, forward.X + right.Z, up.Z - forward.Y)
            : up.Y > forward.Z
                ? new Quaternion(right.Y + up.X, 1 + up.Y - right.X - forward.Z, up.Z + forward.Y, forward.X - right.Z)
            : new Quaternion(forward.X + right.Z, up.Z + forward.Y, 1 + forward.Z - right.X - up.Y, right.Y - up.X);
        return Normalize(rotation, Quaternion.Identity);
    }
}
