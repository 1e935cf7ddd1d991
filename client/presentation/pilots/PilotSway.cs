using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A pilot sits on a spring: it leans into bends, and is thrown about by what it meets.</summary>
public sealed class PilotSway : Behaviour
{
    /// <summary>Springs back so hard, a second and a second, for each metre or degree.</summary>
    private const float Stiffness = 160;

    private const float Dampening = 14;

    /// <summary>The share of its leaning that is left to a pilot who balances.</summary>
    private const float Balance = 0.35f;

    /// <summary>In degrees, for steering to the limit and for a force of 1.</summary>
    public float leaning = 9;

    private Vector3 seat;
    private Quaternion upright = Quaternion.Identity;
    private Vector3 lean;
    private Vector3 leanSpeed;
    private float height;
    private float heightSpeed;

    /// <summary>Carries something on the head, and keeps it upright.</summary>
    public bool Balances { get; set; }

    public float Steering { get; set; }

    /// <summary>To the side, and along the vehicle.</summary>
    public Vector2 GForce { get; set; }

    /// <summary>From here it sways.</summary>
    public void Sit() => (seat, upright) = (Transform.LocalPosition, Transform.LocalRotation);

    /// <param name="degrees">A second, forward.</param>
    public void Nod(float degrees) => leanSpeed.X += degrees;

    /// <param name="speed">Up, in metres a second.</param>
    public void Bounce(float speed) => heightSpeed += speed;

    protected override void OnAwake() => Sit();

    protected override void OnUpdate()
    {
        // A long frame would set the spring off.
        var deltaTime = MathF.Min(Runtime.Current.Time.DeltaTime, 0.05f);
        var goal = new Vector3(GForce.Y, 0, -Steering - GForce.X) * (Balances ? leaning * Balance : leaning);
        leanSpeed += (((goal - lean) * Stiffness) - (leanSpeed * Dampening)) * deltaTime;
        lean += leanSpeed * deltaTime;
        heightSpeed -= ((height * Stiffness) + (heightSpeed * Dampening)) * deltaTime;
        height += heightSpeed * deltaTime;
        Transform.LocalPosition = seat + new Vector3(0, height, 0);
        Transform.LocalRotation = upright * Quaternion.FromEuler(lean);
    }
}
