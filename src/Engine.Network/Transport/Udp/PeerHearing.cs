namespace Engine.Network;

/// <summary>
/// Tracks whether a client still receives packets, so that the server stops sending to an address that has disappeared or never asked for
/// them.
/// </summary>
/// <remarks>Several threads update the counts without a lock; small errors do not matter. Times are in milliseconds.</remarks>
internal sealed class PeerHearing(long now)
{
    /// <summary>
    /// Packets up to this size in bytes are always sent: pings and the like, by which a client that was away for a moment reconnects.
    /// </summary>
    private const int SmallPacket = 16;

    private const int MostBeforeFirstAnswer = 4 * 1024;
    private const int MostUnanswered = 128 * 1024;

    /// <summary>The number of unreliable bytes that count as received with each pong, because nothing else confirms them.</summary>
    private const int AnsweredByPong = 4 * 1024;

    private const int LongestSilenceMilliseconds = 2000;

    private long _heardAt = now;
    private int _most = MostBeforeFirstAnswer;
    private int _unanswered;

    /// <summary>Milliseconds since the client's last answer.</summary>
    public long GetSilence(long now) => now - Volatile.Read(ref _heardAt);

    /// <summary>Evaluates a packet from the client for confirmations.</summary>
    public void Note(UdpAnswer answer, long now)
    {
        if (answer == UdpAnswer.None)
            return;

        Volatile.Write(ref _heardAt, now);
        _most = MostUnanswered;
        _unanswered = answer == UdpAnswer.Acknowledgement ? 0 : Math.Max(0, _unanswered - AnsweredByPong);
    }

    /// <summary>Counts a packet to the client; false if it must not be sent.</summary>
    public bool Allows(int size, long now)
    {
        if (size <= SmallPacket)
            return true;

        if (_unanswered + size > _most || GetSilence(now) > LongestSilenceMilliseconds)
            return false;

        _unanswered += size;
        return true;
    }
}
