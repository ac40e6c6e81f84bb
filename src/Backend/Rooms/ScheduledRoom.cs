using Game.Account.Matches;

namespace Backend.Rooms;

/// <summary>A match server's room as far as the scheduler has heard of it.</summary>
internal sealed class ScheduledRoom(string id, string machine, DateTimeOffset now)
{
    private static readonly TimeSpan LongestStart = TimeSpan.FromMinutes(1);

    /// <summary>A word or two may get lost.</summary>
    private const int IntervalsOfSilence = 3;

    /// <summary>A busy machine may keep a server from speaking while its match goes on.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromMinutes(1);

    /// <summary>Whoever was given a room is there by then.</summary>
    private static readonly TimeSpan LongestWay = TimeSpan.FromSeconds(40);

    private DateTimeOffset _silentFrom = now + LongestStart;
    private DateTimeOffset _takenUntil;

    public string Id => id;

    public string Machine => machine;

    public string Address { get; private set; } = "";

    public RoomMetadata Metadata { get; private set; } = new("", "");

    public RoomStatus Status { get; private set; }

    /// <summary>Since when the room is as far as it is.</summary>
    public DateTimeOffset Since { get; private set; } = now;

    /// <summary>The machine has started its process.</summary>
    public bool IsRunning { get; set; }

    /// <summary>The machine will say when the process has ended. Whoever has started a server by hand has no such machine.</summary>
    public bool IsWatched { get; set; }

    /// <summary>Its server got through its start.</summary>
    public bool WasReady { get; private set; }

    /// <summary>Nobody is to come any more.</summary>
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

    /// <summary>The server has not kept its word, and nobody should be sent there.</summary>
    public bool IsSilent(DateTimeOffset now) => now > _silentFrom;

    /// <summary>It will not speak again.</summary>
    public bool IsLost(DateTimeOffset now) => now > _silentFrom + LongestSilence;

    /// <summary>Somebody can have the room, or will as soon as its server has started.</summary>
    public bool IsFree(DateTimeOffset now) => Status is RoomStatus.Starting or RoomStatus.Ready && !MustEnd && now >= _takenUntil && !IsSilent(now);

    public void Take(DateTimeOffset now) => _takenUntil = now + LongestWay;
}
