/*
 * Advances a value and its velocity by one frame. The caller keeps a separate velocity for each
 * value between frames and passes it by reference. The float and Vector3 overloads do the same
 * calculation with the factors from Spring, while the Vector2 and angle versions convert their
 * input and call one of them.
 */
using System.Numerics;

namespace Game.Platform.Interpolation;

/// <summary>One frame of a critically damped spring that pulls a value to its target without overshooting.</summary>
public static class Damping
{
    /// <summary>The smoothing time of everything that follows the match state, in seconds.</summary>
    public const float SmoothTime = 0.07f;

    public static float Step(float current, float target, ref float velocity, float deltaTime, float smoothTime = SmoothTime)
    {
        var (omega, decay) = Spring(deltaTime, smoothTime);
        var change = current - target;
        var push = (velocity + omega * change) * deltaTime;
        // From 0 to 1 at rest, with both times 0.07, push is -2 and decay 0.147, so the output is
        // 1 - 3 * 0.147 = 0.56.
        var output = target + (change + push) * decay;
        velocity = (velocity - omega * push) * decay;
        // A rising value may not end above the target, nor a falling one below it; otherwise it
        // stops there without velocity.
        if (target - current > 0 != output > target)
            return output;

        velocity = 0;
        return target;
    }

    public static Vector3 Step(Vector3 current, Vector3 target, ref Vector3 velocity, float deltaTime, float smoothTime = SmoothTime)
    {
        var (omega, decay) = Spring(deltaTime, smoothTime);
        var change = current - target;
        var push = (velocity + omega * change) * deltaTime;
        var output = target + (change + push) * decay;
        velocity = (velocity - omega * push) * decay;
        // A positive product means that the output lies beyond the target, as seen from the start.
        if (Vector3.Dot(target - current, output - target) <= 0)
            return output;

        velocity = Vector3.Zero;
        return target;
    }

    public static Vector2 Step(Vector2 current, Vector2 target, ref Vector2 velocity, float deltaTime, float smoothTime = SmoothTime)
    {
        var spatialVelocity = new Vector3(velocity, 0);
        var output = Step(new Vector3(current, 0), new Vector3(target, 0), ref spatialVelocity, deltaTime, smoothTime);
        velocity = spatialVelocity.AsVector2();
        return output.AsVector2();
    }

    /// <summary>
    /// Like <see cref="Step(float, float, ref float, float, float)"/> for degrees: takes the shortest turn, without wrapping the value.
    /// </summary>
    public static float StepAngle(float current, float target, ref float velocity, float deltaTime, float smoothTime = SmoothTime)
    {
        var difference = target - current;
        // From 350 to 10, the difference of -340 becomes 20 and the target 370. From 10 to 350 it
        // is 340, more than 180, so the turn is -20 and the target -10.
        var turn = Math.Clamp(difference - MathF.Floor(difference / 360) * 360, 0, 360);
        return Step(current, current + (turn > 180 ? turn - 360 : turn), ref velocity, deltaTime, smoothTime);
    }

    private static (float Omega, float Decay) Spring(float deltaTime, float smoothTime)
    {
        var omega = 2 / Math.Max(smoothTime, 0.0001f);
        var x = omega * deltaTime;
        // The fraction approximates e^-x. It is 1 for a deltaTime of 0, which leaves the value in
        // place.
        return (omega, 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x));
    }
}
