using System.Diagnostics.CodeAnalysis;
using Game.Account.Modes;
using Protos;

namespace Backend.Matches;

/// <summary>A match server's room, and whom it is for.</summary>
internal sealed class Room(RoomSession session, DataMatchInfo info, TimeProvider clock)
{
    /// <summary>For so many seconds a place is kept for a player on his way. After that he gets one only if nobody else has taken it.</summary>
    private const double LongestWay = 8;

    /// <summary>Somebody so many levels above the others would win several times as often as they do.</summary>
    private const int UnfairLevels = 3;

    private readonly List<Party> _parties = [];

    /// <summary>When players were sent here for whom a place is kept.</summary>
    private readonly Dictionary<string, long> _sentAt = [];

    private readonly HashSet<string> _left = [];
    private readonly HashSet<string> _gone = [];
    private readonly HashSet<string> _withdrawn = [];
    private readonly Dictionary<string, string> _guests = [];
    private HashSet<string> _present = [];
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

    /// <summary>The address of those who were the first to get the room.</summary>
    public string? Origin { get; private set; }

    /// <summary>How often the room was free and somebody got it.</summary>
    public int Turn { get; private set; }

    private double AverageScore => _parties.Select(static party => party.Score).DefaultIfEmpty().Average();

    /// <summary>How badly a party fits in; none when it does not at all. A free room fits everybody, worse than company, and better than players of quite another level.</summary>
    public double? Judge(Party party)
    {
        if (HasStarted || Session.IsSilent || party.PlayerIds.Any(player => _left.Contains(player) || _gone.Contains(player)))
            return null;

        if (IsFree)
            return double.MaxValue;

        var places = Mode.GetMaxPlayers() - _parties.Sum(other => other.PlayerIds.Count(IsExpected));
        return !Mode.Equals(party.Mode) || party.PlayerIds.Count > places ? null
            : _parties.Exists(other => Math.Abs(other.Level - party.Level) >= UnfairLevels) ? double.PositiveInfinity
            : Math.Abs(AverageScore - party.Score);
    }

    /// <param name="isExpected">Says of whom places are kept.</param>
    /// <returns>Those who had a place here and did not come.</returns>
    public IReadOnlyList<Party> Add(Party party, Func<string, bool> isExpected)
    {
        Party[] missing = [];
        if (IsFree)
        {
            missing = [.. _parties];
            _parties.Clear();
            _sentAt.Clear();
            Origin = party.Origin;
            Turn++;
        }

        foreach (var playerId in party.PlayerIds.Where(isExpected))
            _sentAt[playerId] = clock.GetTimestamp();

        (Mode, _hasWaited) = (party.Mode, false);
        _parties.Add(party);
        _withdrawn.ExceptWith(party.PlayerIds);
        return missing;
    }

    /// <summary>Keeps no place for somebody who wants none before the match begins; those he came with stay.</summary>
    /// <returns>Whether he had one.</returns>
    public bool Withdraw(string playerId)
    {
        if (HasStarted || _parties.FindIndex(party => party.PlayerIds.Contains(playerId)) is not (>= 0 and var place))
            return false;

        _sentAt.Remove(playerId);
        string[] others = [.. _parties[place].PlayerIds.Where(other => other != playerId)];
        if (others.Length > 0)
            _parties[place] = _parties[place] with { PlayerIds = others };
        else
            _parties.RemoveAt(place);

        // Nobody else is on his way.
        if (_parties.Count == 0 && !IsEntered)
            Mode = null;

        return _withdrawn.Add(playerId);
    }

    /// <summary>A player has given up his place, whatever his program does in the lobby.</summary>
    public bool HasWithdrawn(string playerId) => _withdrawn.Contains(playerId);

    /// <summary>Lets the match server send away a player whose match has begun.</summary>
    public void Expel(string playerId)
    {
        if (IsFor(playerId))
            _withdrawn.Add(playerId);
    }

    /// <summary>A player has a place here, or is there.</summary>
    public bool IsFor(string playerId) => !_gone.Contains(playerId) && Find(playerId) != null;

    /// <summary>A player is there, or a place is kept for him.</summary>
    public bool IsExpected(string playerId) => _present.Contains(playerId) || (_sentAt.TryGetValue(playerId, out var sentAt) && clock.GetElapsedTime(sentAt).TotalSeconds < LongestWay);

    /// <summary>A player is in the match, which has begun, or could come back to it.</summary>
    public bool Holds(string playerId) => HasStarted && IsFor(playerId) && _present.Contains(playerId);

    /// <summary>The party with which a player belongs here; none when he has not come, or has left for good.</summary>
    public Party? Find(string playerId) => _left.Contains(playerId) ? null : _parties.Find(party => party.PlayerIds.Contains(playerId));

    /// <summary>Takes in a guest; false when too many who are there come from the same network.</summary>
    public bool MakeRoomForGuest(string playerId, string origin, int most)
    {
        if (_guests.Count(other => other.Key != playerId && other.Value == origin && IsFor(other.Key)) >= most)
            return false;

        _guests[playerId] = origin;
        return true;
    }

    public void Leave(string playerId) => _left.Add(playerId);

    /// <summary>Takes in who is there now, or may come back.</summary>
    /// <returns>Those who have gone since the last time. They do not get in any more.</returns>
    public IReadOnlyList<string> Follow(HashSet<string> present)
    {
        string[] gone = [.. _present.Except(present)];
        _gone.UnionWith(gone);
        _present = present;
        return gone;
    }

    /// <summary>Lets others have the room if nobody has come of those it was for. Until then, they still can.</summary>
    /// <param name="turn">See <see cref="Turn"/>.</param>
    public void GiveUpWaiting(int turn) => _hasWaited |= turn == Turn;
}
