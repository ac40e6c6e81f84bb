namespace Backend.Hosting;

/// <summary>Counts what players and addresses do too often, each for itself: a token bucket for every name.</summary>
/// <remarks>What failed counts as well, and who comes again goes on where he was. One thread uses it at a time.</remarks>
internal sealed class RateLimiter(TimeProvider clock)
{
    private const int FewBuckets = 1000;

    /// <summary>For what was rounded, in seconds.</summary>
    private const double Tolerance = 1e-3;

    /// <summary>When each bucket will be full again, in seconds of the clock.</summary>
    private readonly Dictionary<string, double> _full = [];

    private int _mostBuckets = FewBuckets;

    private double Now => clock.GetTimestamp() / (double)clock.TimestampFrequency;

    /// <summary>Whether something may be done now.</summary>
    /// <param name="name">Who does what: "chat:" + player.</param>
    /// <param name="amount">What is more than the limit can ever give waits until the bucket is full.</param>
    public bool Allows(string name, RateLimit limit, double amount = 1) =>
        _full.GetValueOrDefault(name) - Now <= limit.Seconds - Math.Min(amount, limit.Most) * limit.Seconds / limit.Most + Tolerance;

    /// <summary>Counts something; false when it was too much.</summary>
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
