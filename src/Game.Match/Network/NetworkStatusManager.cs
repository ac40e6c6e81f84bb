namespace Game.Match.Network;

/// <summary>Grades a client's connection and decides when it is too bad to play on.</summary>
public sealed class NetworkStatusManager
{
    private const int ProblemScore = 60;

    /// <summary>
    /// For each range of round trip times in milliseconds, the highest packet
    /// loss in percent for each level; -1 if the level cannot be reached.
    /// </summary>
    private static readonly (int MaxPing, int Good, int Normal, int Bad)[] Grades =
    [
        (49, 19, 39, 49),
        (99, 9, 29, 39),
        (199, 4, 19, 29),
        (299, -1, 9, 19),
        (399, -1, -1, 9),
        (599, -1, -1, 4),
    ];

    private readonly HashSet<StatusProblemType> _connectionProblems = [];
    private readonly NetworkAverageCounter _averageRTT = new(600);
    private readonly NetworkAverageCounter _averagePacketLossIn = new(75);
    private int _shouldDisconnectCounter;
    private int _networkProblemCounter;

    /// <summary>Whether the connection has been too bad for too long.</summary>
    public bool ShouldDisconnect { get; private set; }

    public bool HasNetworkProblem => _networkProblemCounter >= ProblemScore;

    public int GetCurrentLoss() => (int)_averagePacketLossIn.Average;

    /// <summary>Adds a measured round trip time, and counts how long the connection has been bad.</summary>
    /// <param name="rtt">The round trip time in milliseconds.</param>
    /// <param name="disconnectionCounterThreshold">The number of updates in a row for which a problem may last.</param>
    public void UpdatePing(int rtt, int disconnectionCounterThreshold)
    {
        _averageRTT.Update(rtt);
        Flag(StatusProblemType.HighPing, _averageRTT.HasProblem);
        _networkProblemCounter = GetStatusLevel() == NetworkStatusLevel.VeryBad
            ? _networkProblemCounter + 1
            : Math.Max(0, _networkProblemCounter - 2);
        _shouldDisconnectCounter = HasNetworkProblem ? _shouldDisconnectCounter + 1 : 0;
        ShouldDisconnect |= _shouldDisconnectCounter >= disconnectionCounterThreshold;
    }

    /// <summary>Adds a measured loss of incoming packets, in percent.</summary>
    public void UpdateLoss(int packetLossIn)
    {
        _averagePacketLossIn.Update(packetLossIn);
        Flag(StatusProblemType.PacketLoss, _averagePacketLossIn.HasProblem);
    }

    public NetworkStatusLevel GetStatusLevel()
    {
        var ping = (int)_averageRTT.Average;
        var loss = GetCurrentLoss();
        foreach (var (maxPing, good, normal, bad) in Grades)
        {
            if (ping > maxPing)
                continue;

            return loss <= good ? NetworkStatusLevel.Good
                : loss <= normal ? NetworkStatusLevel.Normal
                : loss <= bad ? NetworkStatusLevel.Bad
                : NetworkStatusLevel.VeryBad;
        }

        return NetworkStatusLevel.VeryBad;
    }

    public override string ToString() =>
        FormattableString.Invariant($"Ping - {_averageRTT.Average} Loss - {_averagePacketLossIn.Average} Status - {GetStatusLevel()}");

    private void Flag(StatusProblemType problem, bool isThere)
    {
        if (isThere)
            _connectionProblems.Add(problem);
        else
            _connectionProblems.Remove(problem);
    }
}
