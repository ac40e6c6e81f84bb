using Game.Account.Matches;

namespace Backend.Rooms;

/// <summary>The scheduler's knowledge of a match server's room.</summary>
internal sealed class ScheduledRoom(string id, string machine, DateTimeOffset now)
{
    private static readonly TimeSpan LongestStart = TimeSpan.FromMinutes(1);

    /// <summary>The number of missed reports after which a room counts as silent. One or two reports may get lost.</summary>
    private const int IntervalsOfSilence = 3;

    /// <summary>A silent room counts as lost after this time. On a busy machine, a match may go on while its server sends no reports.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromMinutes(1);

    /// <summary>A reserved room is free again after this time if its match server has reported no change.</summary>
    private static readonly TimeSpan LongestWay = TimeSpan.FromSeconds(40);

    private DateTimeOffset _silentFrom = now + LongestStart;
    private DateTimeOffset _takenUntil;

    public string Id => id;

    public string Machine => machine;

    public string Address { get; private set; } = "";

    public RoomMetadata Metadata { get; private set; } = new("", "");

    public RoomStatus Status { get; private set; }

    /// <summary>When the status or the match last changed.</summary>
    public DateTimeOffset Since { get; private set; } = now;

    /// <summary>True once the machine has started the process.</summary>
    public bool IsRunning { get; set; }

    /// <summary>True if a machine will report the end of the process. No machine does so for match servers started by hand.</summary>
    public bool IsWatched { get; set; }

    /// <summary>True if the match server has ever finished its start.</summary>
    public bool WasReady { get; private set; }

    /// <summary>True if the match server has to exit after its present match.</summary>
    public bool MustEnd { get; set; }

    public RoomPlace Place => new(Id, Machine, Address, Metadata);

    public void Hear(RoomReport report, DateTimeOffset now)
    {
        if (Status != report.Status || Metadata.MatchId != report.Metadata.MatchId)
            (Since, _takenUntil) = (now, default);

        (Status, Address, Metadata, IsRunning) = (report.Status, report.Address, report.Metadata, true);
        WasReady |= report.Status == RoomStatus.Ready;
        _silentFrom = now + (IntervalsOfSilence * TimeSpan.FromSeconds(Math.Clamp(report.PingInterval, 1, 3600)));
    }

    /// <summary>True if reports are overdue, so that no players should be sent there.</summary>
    public bool IsSilent(DateTimeOffset now) => now > _silentFrom;

    /// <summary>True if no more reports are expected.</summary>
    public bool IsLost(DateTimeOffset now) => now > _silentFrom + LongestSilence;

    /// <summary>True if the room can be reserved, now or once its match server has started.</summary>
    public bool IsFree(DateTimeOffset now) => Status is RoomStatus.Starting or RoomStatus.Ready && !MustEnd && now >= _takenUntil && !IsSilent(now);

    public void Take(DateTimeOffset now) => _takenUntil = now + LongestWay;
}
