namespace Engine;

/// <summary>The easing curves as functions from a time of 0 to 1 to a share of the change.</summary>
public static class Easing
{
    /// <summary>The strength of "back" curves, with which they overshoot by a tenth of the change.</summary>
    public const float DefaultOvershoot = 1.70158f;

    private const float ElasticPeriod = 0.3f;

    public static float Evaluate(Ease ease, float t, float overshoot = DefaultOvershoot)
    {
        if (ease == Ease.Linear || t is <= 0 or >= 1)
            return Math.Clamp(t, 0, 1);

        // After Linear, the enum members come in groups of three: In, Out, InOut.
        var family = ((int)ease - 1) / 3;
        return (((int)ease - 1) % 3) switch
        {
            0 => In(family, t, overshoot),
            1 => 1 - In(family, 1 - t, overshoot),
            _ => InOut(family, t, overshoot),
        };
    }

    private static float InOut(int family, float t, float overshoot)
    {
        // InOut curves overshoot within half the change only, so they need a higher strength for the same effect.
        if (family == Family(Ease.InBack))
            overshoot *= 1.525f;

        return t < 0.5f ? In(family, t * 2, overshoot) / 2 : 1 - In(family, 2 - t * 2, overshoot) / 2;
    }

    private static int Family(Ease member) => ((int)member - 1) / 3;

    private static float In(int family, float t, float overshoot) =>
        (Ease)(family * 3 + 1) switch
        {
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.InQuad => t * t,
            Ease.InCubic => t * t * t,
            Ease.InQuart => t * t * t * t,
            Ease.InQuint => t * t * t * t * t,
            Ease.InExpo => MathF.Pow(2, 10 * (t - 1)),
            Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
            Ease.InElastic => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1 - ElasticPeriod / 4) * 2 * MathF.PI / ElasticPeriod),
            Ease.InBack => t * t * ((overshoot + 1) * t - overshoot),
            _ => 1 - Bounce(1 - t),
        };

    private static float Bounce(float t)
    {
        const float height = 7.5625f;
        const float width = 2.75f;
        return t switch
        {
            < 1 / width => height * t * t,
            < 2 / width => height * (t - 1.5f / width) * (t - 1.5f / width) + 0.75f,
            < 2.5f / width => height * (t - 2.25f / width) * (t - 2.25f / width) + 0.9375f,
            _ => height * (t - 2.625f / width) * (t - 2.625f / width) + 0.984375f,
        };
    }
}
