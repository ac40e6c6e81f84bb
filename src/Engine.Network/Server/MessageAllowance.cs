namespace Engine.Network;

/// <summary>
/// Flood protection: a rate limit that allows normal play, even when a client catches up after a stall, but not messages sent to overload
/// the server.
/// </summary>
internal struct MessageAllowance
{
    /// <summary>The additional cost of a refused message, in messages, because refusing takes longer than handling.</summary>
    private const int RefusalCost = 20;

    private const int BytesPerUnit = 1024;
    private const double MostSpent = 4000;
    private const double RegainedPerSecond = 1000;

    private double _spent;
    private double _countedAt;

    /// <summary>Counts a message; false when the client has sent more than any normal player would.</summary>
    public bool Count(int size, double now)
    {
        _spent = Math.Max(0, _spent - (now - _countedAt) * RegainedPerSecond) + 1 + size / BytesPerUnit;
        _countedAt = now;
        return _spent <= MostSpent;
    }

    /// <summary>Counts the work that a message has caused, as a number of messages.</summary>
    public void Charge(int messages) => _spent += messages;

    public void CountRefusal() => Charge(RefusalCost);
}
