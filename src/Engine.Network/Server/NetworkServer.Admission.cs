namespace Engine.Network;

/// <remarks>Anybody can connect. Whoever has not proved who he is gets no objects, has little time, and gives way to others.</remarks>
public sealed partial class NetworkServer
{
    private const double SecondsToBeAdmitted = 5;

    /// <summary>Lets newcomers in until it is clear who gives way to them.</summary>
    private const int PlacesForNewcomers = 40;

    /// <summary>The clients who have yet to be admitted, oldest first.</summary>
    private readonly List<NetworkConnection> _strangers = [];

    private int _maxConnections;

    /// <summary>Shows objects only to clients that were admitted, since anybody can connect.</summary>
    public bool RequiresAdmission { get; set; }

    /// <summary>Lets a client observe objects that has proved whose it is.</summary>
    public void Admit(NetworkConnection connection)
    {
        connection.IsAdmitted = true;
        _strangers.Remove(connection);
        if (connection.IsWaiting)
            SetReady(connection);
    }

    /// <summary>Lets a client stay that was not admitted, as long as nobody else needs its place.</summary>
    public void LetWait(NetworkConnection connection, double seconds = double.PositiveInfinity) => connection.PatienceEnds = _runtime.Time.Now + seconds;

    private void Expect(NetworkConnection newcomer)
    {
        if (!RequiresAdmission)
            return;

        LetWait(newcomer, SecondsToBeAdmitted);
        _strangers.Add(newcomer);
        var admitted = _connections.Values.Count(static each => each.IsConnected) - _strangers.Count;
        if (Strangers.FindWhoGivesWay(_strangers, _maxConnections - admitted, static each => each.Origin) is { } leaving)
            SendAway(leaving);
    }

    private void SendAwayWhoTookTooLong()
    {
        // On this clock a frame that took long, in which nobody was heard, counts little.
        var now = _runtime.Time.Now;
        for (var i = _strangers.Count - 1; i >= 0; i--)
        {
            if (now > _strangers[i].PatienceEnds)
                SendAway(_strangers[i]);
        }
    }

    private void SendAway(NetworkConnection connection)
    {
        _strangers.Remove(connection);
        connection.IsConnected = false;
        connection.Disconnect();
    }
}
