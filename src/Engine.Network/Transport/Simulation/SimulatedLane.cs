namespace Engine.Network;

/// <summary>One direction of a simulated connection: decides whether and when packets arrive.</summary>
internal sealed class SimulatedLane(SimulatedNetwork network, int seed)
{
    private const double ShortestResendDelay = 0.05;
    private const int MostResends = 20;

    private readonly Random _random = new(seed);
    private readonly double[] _latestArrivals = new double[NetworkChannels.Count];
    private double _sentAt = double.NaN;
    private bool _isLost;

    /// <summary>The arrival time of a reliable message: never before an earlier one of its channel.</summary>
    public double ArriveInOrder(int channelId) =>
        _latestArrivals[channelId] = Math.Max(_latestArrivals[channelId], network.Now + TravelTimeWithResends());

    /// <summary>
    /// The arrival time of a message that opens or ends the connection: after all earlier and before all later reliable messages.
    /// </summary>
    public double ArriveBetweenAll()
    {
        var arrival = network.Now + TravelTimeWithResends();
        foreach (var latest in _latestArrivals)
            arrival = Math.Max(arrival, latest);

        Array.Fill(_latestArrivals, arrival);
        return arrival;
    }

    /// <summary>The number of copies of an unreliable message that arrive.</summary>
    public int DrawCopies() =>
        IsLost() ? 0 : Happens(network.Conditions.Duplication) ? 2 : 1;

    /// <summary>The arrival time of one copy of an unreliable message.</summary>
    public double ArriveAnyhow() =>
        network.Now + TravelTime() + (Happens(network.Conditions.Reordering) ? TravelTime() : 0);

    private double TravelTimeWithResends()
    {
        var time = TravelTime();
        var isLost = IsLost();
        for (var resend = 0; resend < MostResends && isLost; resend++)
        {
            time += Math.Max(ShortestResendDelay, network.Conditions.Delay * 2);
            isLost = Happens(network.Conditions.Loss);
        }

        return time;
    }

    /// <summary>Whether a packet is lost. Messages sent at the same moment share one packet, and are lost together.</summary>
    private bool IsLost()
    {
        if (_sentAt != network.Now)
            (_sentAt, _isLost) = (network.Now, Happens(network.Conditions.Loss));

        return _isLost;
    }

    private double TravelTime() =>
        Math.Max(0, network.Conditions.Delay + network.Conditions.Jitter * (_random.NextDouble() * 2 - 1));

    private bool Happens(double chance) => chance > 0 && _random.NextDouble() < chance;
}
