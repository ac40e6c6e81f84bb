namespace Engine;

/// <summary>Moves numbers smoothly towards a target without overshooting it.</summary>
public static class Smoothing
{
    /// <summary>One step of a critically damped spring that reaches its target after about <paramref name="smoothTime"/> seconds.</summary>
    public static float Damp(float current, float target, ref float speed, float smoothTime, float step)
    {
        var omega = 2 / MathF.Max(0.0001f, smoothTime);
        var x = omega * step;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = current - target;
        var pull = (speed + omega * change) * step;
        speed = (speed - omega * pull) * decay;
        var result = target + (change + pull) * decay;
        if (target - current > 0 != result > target)
            return result;

        speed = 0;
        return target;
    }
}
