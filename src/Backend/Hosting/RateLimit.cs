namespace Backend.Hosting;

/// <summary>The parameters of a token bucket: a burst of <paramref name="Most"/>
/// uses, which are restored over <paramref name="Seconds"/> seconds.</summary>
public readonly record struct RateLimit(int Most, double Seconds);
