namespace Engine.Particles;

/// <summary>When particles come: over time, over the way of the emitter, and in bursts.</summary>
public sealed partial class EmissionModule : ParticleModule
{
    [Field] public MinMaxCurve RateOverDistance { get; set; }
    public float RateOverDistanceMultiplier { get => RateOverDistance.Scalar; set => RateOverDistance = RateOverDistance.WithScalar(value); }
    [Field(Alias = "rate")] public MinMaxCurve RateOverTime { get; set; }
    public float RateOverTimeMultiplier { get => RateOverTime.Scalar; set => RateOverTime = RateOverTime.WithScalar(value); }
    [Field(Alias = "burst")] public List<Burst> Bursts { get; private set; } = [];
    public int BurstCount => Bursts.Count;

    /// <summary>How many particles the bursts give between two moments of one round.</summary>
    internal int BurstBetween(float from, float to, float progress, ref ParticleRandom random)
    {
        var sum = 0;
        foreach (var burst in Bursts)
        {
            for (var repeats = burst.RepeatsBetween(from, to); repeats > 0; repeats--)
            {
                if (burst.InverseProbability <= 0 || random.Next() >= burst.InverseProbability)
                    sum += (int)MathF.Round(burst.Count.Evaluate(progress, random.Next()));
            }
        }

        return sum;
    }
}
