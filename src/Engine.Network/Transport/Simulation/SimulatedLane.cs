namespace Engine.Network;

/// <summary>One direction of a connection: decides when packets arrive, and whether.</summary>
internal sealed class SimulatedLane(SimulatedNetwork network, int seed)
{
    private const double ShortestResendDelay = 0.05;
    private const int MostResends = 20;

    private readonly Random _random = new(seed);
    private readonly double[] _latestArrivals = new double[NetworkChannels.Count];
    private double _sentAt = double.NaN;
    private bool _isLost;

    /// <summary>Arrival of a reliable message: never before an earlier one of its channel.</summary>
    public double ArriveInOrder(int channelId) =>
        _latestArrivals[channelId] = Math.Max(_latestArrivals[channelId], network.Now + TravelTimeWithResends());

    /// <summary>Arrival of what opens or ends the connection: after all reliable messages sent before, before all sent later.</summary>
    public double ArriveBetweenAll()
    {
        var arrival = network.Now + TravelTimeWithResends();
        foreach (var latest in _latestArrivals)
            arrival = Math.Max(arrival, latest);

        Array.Fill(_latestArrivals, arrival);
        return arrival;
    }

    /// <summary>How many copies of an unreliable message arrive.</summary>
    public int DrawCopies() =>
        IsLost() ? 0 : Happens(network.Conditions.Duplication) ? 2 : 1;

    /// <summary>Arrival of one copy of an unreliable message.</summary>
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

    /// <summary>What is sent at the same moment travels in one packet, and gets lost together.</summary>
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
