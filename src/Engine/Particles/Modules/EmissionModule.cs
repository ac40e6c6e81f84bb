namespace Engine.Particles;

/// <summary>When particles are emitted: over time, over the distance that the emitter moves, and in bursts.</summary>
public sealed partial class EmissionModule : ParticleModule
{
    [Field] public MinMaxCurve RateOverDistance { get; set; }
    public float RateOverDistanceMultiplier { get => RateOverDistance.Scalar; set => RateOverDistance = RateOverDistance.WithScalar(value); }
    [Field(Alias = "rate")] public MinMaxCurve RateOverTime { get; set; }
    public float RateOverTimeMultiplier { get => RateOverTime.Scalar; set => RateOverTime = RateOverTime.WithScalar(value); }
    [Field(Alias = "burst")] public List<Burst> Bursts { get; private set; } = [];
    public int BurstCount => Bursts.Count;

    /// <summary>The number of particles that bursts emit between two times of one loop.</summary>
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
