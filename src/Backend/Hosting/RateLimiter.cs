namespace Backend.Hosting;

/// <summary>Limits how often players and addresses do something: one token bucket per name.</summary>
/// <remarks>Failed attempts count too, and reconnecting resets nothing. Not thread-safe.</remarks>
internal sealed class RateLimiter(TimeProvider clock)
{
    private const int FewBuckets = 1000;

    /// <summary>Tolerance for rounding errors, in seconds.</summary>
    private const double Tolerance = 1e-3;

    /// <summary>The time at which each bucket will be full again, in seconds of the clock.</summary>
    private readonly Dictionary<string, double> _full = [];

    private int _mostBuckets = FewBuckets;

    private double Now => clock.GetTimestamp() / (double)clock.TimestampFrequency;

    /// <summary>True if the bucket has room for the amount now.</summary>
    /// <param name="name">The action and the player or address: "chat:" + player.</param>
    /// <param name="amount">An amount larger than the whole bucket is allowed when the bucket is full.</param>
    public bool Allows(string name, RateLimit limit, double amount = 1) =>
        _full.GetValueOrDefault(name) - Now <= limit.Seconds - Math.Min(amount, limit.Most) * limit.Seconds / limit.Most + Tolerance;

    /// <summary>Takes the amount from the bucket; false if it has too little.</summary>
    /// <inheritdoc cref="Allows"/>
    public bool Take(string name, RateLimit limit, double amount = 1)
    {
        if (!Allows(name, limit, amount))
            return false;

        var now = Now;
        _full[name] = Math.Max(now, _full.GetValueOrDefault(name)) + amount * limit.Seconds / limit.Most;
        if (_full.Count > _mostBuckets)
            Forget(now);

        return true;
    }

    private void Forget(double now)
    {
        foreach (var (name, full) in _full)
        {
            if (full <= now)
                _full.Remove(name);
        }

        _mostBuckets = Math.Max(FewBuckets, 2 * _full.Count);
    }
}
