namespace Engine.Network;

/// <summary>One direction of a simulated connection: decides whether and when packets arrive.</summary>
/// <remarks>
/// All messages that are sent at the same moment share a packet, which is lost or late as a whole. As with UDP, it contains first the
/// messages of the reliable channel that was used first, then those of the other one, and the unreliable ones last.
/// </remarks>
internal sealed class SimulatedLane(SimulatedNetwork network, int seed)
{
    private const double ShortestResendDelay = 0.05;
    private const int MostResends = 20;

    /// <summary>Seconds between the three groups of messages in a packet, short enough that all arrive in the same frame.</summary>
    private const double BetweenGroups = 1e-6;

    private readonly Random _random = new(seed);
    private readonly double[] _latestArrivals = [.. Enumerable.Repeat(double.NegativeInfinity, NetworkChannels.Count)];
    private double _sentAt = double.NaN;
    private double _arrival;
    private double _resendTime;
    private int? _firstChannel;

    /// <summary>The arrival time of a reliable message: never before an earlier one of its channel.</summary>
    public double ArriveInOrder(int channelId)
    {
        FillPacket();
        _firstChannel ??= channelId;
        var place = channelId == _firstChannel ? 0 : BetweenGroups;
        return _latestArrivals[channelId] = Math.Max(_latestArrivals[channelId], _arrival + _resendTime + place);
    }

    /// <summary>
    /// The arrival time of a message that opens or ends the connection: after all earlier and before all later reliable messages.
    /// </summary>
    public double ArriveBetweenAll()
    {
        FillPacket();
        var arrival = _arrival + _resendTime + 2 * BetweenGroups;
        foreach (var latest in _latestArrivals)
            arrival = Math.Max(arrival, latest);

        Array.Fill(_latestArrivals, arrival);
        return arrival;
    }

    /// <summary>The number of copies of an unreliable message that arrive.</summary>
    public int DrawCopies()
    {
        FillPacket();
        return _resendTime > 0 ? 0 : Happens(network.Conditions.Duplication) ? 2 : 1;
    }

    /// <summary>The arrival time of one copy of an unreliable message.</summary>
    public double ArriveAnyhow() => _arrival + 2 * BetweenGroups + (Happens(network.Conditions.Reordering) ? TravelTime() : 0);

    private void FillPacket()
    {
        if (_sentAt == network.Now)
            return;

        _sentAt = network.Now;
        _arrival = _sentAt + TravelTime() - 3 * BetweenGroups;
        _firstChannel = null;
        _resendTime = 0;
        for (var resend = 0; resend < MostResends && Happens(network.Conditions.Loss); resend++)
            _resendTime += Math.Max(ShortestResendDelay, network.Conditions.Delay * 2);
    }

    private double TravelTime() =>
        Math.Max(0, network.Conditions.Delay + network.Conditions.Jitter * (_random.NextDouble() * 2 - 1));

    private bool Happens(double chance) => chance > 0 && _random.NextDouble() < chance;
}
