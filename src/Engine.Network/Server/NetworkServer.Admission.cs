namespace Engine.Network;

/// <remarks>
/// Everyone can connect. A client that has not proved its identity receives no objects, is disconnected after some seconds, and is the
/// first to lose its place to others.
/// </remarks>
public sealed partial class NetworkServer
{
    private const double SecondsToBeAdmitted = 5;

    /// <summary>
    /// Additional connections beyond the limit, so that a new client can connect before an unadmitted one is disconnected for it.
    /// </summary>
    private const int PlacesForNewcomers = 40;

    /// <summary>The clients that are not admitted yet, oldest first.</summary>
    private readonly List<NetworkConnection> _strangers = [];

    private int _maxConnections;

    /// <summary>Whether only admitted clients receive objects, because everyone can connect.</summary>
    public bool RequiresAdmission { get; set; }

    /// <summary>Lets a client observe objects after it has proved its identity.</summary>
    public void Admit(NetworkConnection connection)
    {
        connection.IsAdmitted = true;
        _strangers.Remove(connection);
        if (connection.IsWaiting)
            SetReady(connection);
    }

    /// <summary>Allows a client to stay connected without being admitted, unless its place is needed.</summary>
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
        // This clock limits the length of a frame. After a stall, in which no messages were received, clients thus do not lose much of
        // their time.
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
