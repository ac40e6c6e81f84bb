namespace Engine.Network;

/// <summary>Flood protection: tells a client that plays, also one that catches up after a stall, from one that sends to hold the server up.</summary>
internal struct MessageAllowance
{
    /// <summary>What a refused message costs beside itself: to throw it away takes longer than to obey it.</summary>
    private const int Refusal = 20;

    private const int BytesPerUnit = 1024;
    private const double MostSpent = 4000;
    private const double RegainedPerSecond = 1000;

    private double _spent;
    private double _countedAt;

    /// <summary>Counts a message; false when the client has sent more than anyone who plays.</summary>
    public bool Count(int size, double now)
    {
        _spent = Math.Max(0, _spent - (now - _countedAt) * RegainedPerSecond) + 1 + size / BytesPerUnit;
        _countedAt = now;
        return _spent <= MostSpent;
    }

    /// <summary>Counts what a message caused as so many messages more.</summary>
    public void Charge(int messages) => _spent += messages;

    public void CountRefusal() => Charge(Refusal);
}
