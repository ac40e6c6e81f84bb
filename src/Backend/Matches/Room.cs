using System.Diagnostics.CodeAnalysis;
using Game.Account.Modes;
using Protos;

namespace Backend.Matches;

/// <summary>A match server's room, and whom it is for.</summary>
internal sealed class Room(RoomSession session, DataMatchInfo info)
{
    private readonly List<Party> _parties = [];
    private readonly HashSet<string> _left = [];
    private bool _hasWaited;

    /// <summary>The match server as it can be reached now.</summary>
    public RoomSession Session { get; set; } = session;

    public DataMatchInfo Info => info;

    public string MatchId => info.MatchId;

    /// <summary>None while nobody has been sent there.</summary>
    public DataGameMode? Mode { get; private set; }

    /// <summary>Anybody can have the room; those it was for have not come.</summary>
    [MemberNotNullWhen(false, nameof(Mode))]
    public bool IsFree => Mode == null || (_hasWaited && !IsEntered);

    /// <summary>The match has begun, and takes nobody else.</summary>
    public bool HasStarted { get; set; }

    /// <summary>Somebody has come.</summary>
    public bool IsEntered { get; set; }

    public IReadOnlyList<Party> Parties => _parties;

    private double AverageScore => _parties.Select(static party => party.Score).DefaultIfEmpty().Average();

    /// <summary>How badly a party fits in; none when it does not at all. A free room fits everybody, but worse than company.</summary>
    public double? Judge(Party party)
    {
        if (HasStarted || Session.IsSilent || party.PlayerIds.Any(_left.Contains))
            return null;

        if (IsFree)
            return double.MaxValue;

        var places = Mode.GetMaxPlayers() - _parties.Sum(static other => other.PlayerIds.Count);
        return Mode.Equals(party.Mode) && party.PlayerIds.Count <= places ? Math.Abs(AverageScore - party.Score) : null;
    }

    public void Add(Party party)
    {
        if (IsFree)
            _parties.Clear();

        (Mode, _hasWaited) = (party.Mode, false);
        _parties.Add(party);
    }

    /// <summary>Keeps no place for a party that looks for another match before this one begins.</summary>
    public void Withdraw(Party party)
    {
        if (!HasStarted)
            _parties.RemoveAll(other => other.PlayerIds.SequenceEqual(party.PlayerIds));
    }

    /// <summary>The party with which a player belongs here; none when he has not come, or has left for good.</summary>
    public Party? Find(string playerId) => _left.Contains(playerId) ? null : _parties.Find(party => party.PlayerIds.Contains(playerId));

    public void Leave(string playerId) => _left.Add(playerId);

    /// <summary>Lets others have the room if nobody has come of those it was for. Until then, they still can.</summary>
    public void GiveUpWaiting() => _hasWaited = true;
}
