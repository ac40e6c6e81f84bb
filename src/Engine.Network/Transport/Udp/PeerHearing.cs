namespace Engine.Network;

/// <summary>Notices whether a client still hears what it is sent, so that a server does not go on sending to somebody who is gone or never asked.</summary>
/// <remarks>Several threads count here; what they miss of each other does not matter. Times are in milliseconds.</remarks>
internal sealed class PeerHearing(long now)
{
    /// <summary>Pings and the like, by which a client that was gone for a moment finds back.</summary>
    private const int SmallPacket = 16;

    private const int MostBeforeFirstAnswer = 4 * 1024;
    private const int MostUnanswered = 128 * 1024;

    /// <summary>What a match sends unreliably until the next pong, since nothing else answers that.</summary>
    private const int AnsweredByPong = 4 * 1024;

    private const int Patience = 2000;

    private long _heardAt = now;
    private int _most = MostBeforeFirstAnswer;
    private int _unanswered;

    /// <summary>How long ago the client answered.</summary>
    public long GetSilence(long now) => now - Volatile.Read(ref _heardAt);

    /// <summary>Notes what a packet of the client says about those that it got.</summary>
    public void Note(UdpAnswer answer, long now)
    {
        if (answer == UdpAnswer.None)
            return;

        Volatile.Write(ref _heardAt, now);
        _most = MostUnanswered;
        _unanswered = answer == UdpAnswer.Acknowledgement ? 0 : Math.Max(0, _unanswered - AnsweredByPong);
    }

    /// <summary>Counts a packet for the client; false for one that must not leave.</summary>
    public bool Allows(int size, long now)
    {
        if (size <= SmallPacket)
            return true;

        if (_unanswered + size > _most || GetSilence(now) > Patience)
            return false;

        _unanswered += size;
        return true;
    }
}
