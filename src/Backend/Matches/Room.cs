using System.Diagnostics.CodeAnalysis;
using Game.Account.Modes;
using Protos;

namespace Backend.Matches;

/// <summary>A match server's room, with the parties assigned to it.</summary>
internal sealed class Room(RoomSession session, DataMatchInfo info, TimeProvider clock)
{
    /// <summary>Seconds for which a place is reserved for a player on the way. Afterwards another player may take it.</summary>
    private const double SecondsToArrive = 8;

    /// <summary>A difference in levels at which the stronger player wins several times as often as the others.</summary>
    private const int UnfairLevels = 3;

    private readonly List<Party> _parties = [];

    /// <summary>When each player with a reserved place was sent here, as a timestamp of the clock.</summary>
    private readonly Dictionary<string, long> _sentAt = [];

    private readonly HashSet<string> _left = [];
    private readonly HashSet<string> _gone = [];
    private readonly HashSet<string> _home = [];
    private readonly HashSet<string> _withdrawn = [];
    private readonly Dictionary<string, string> _guests = [];
    private HashSet<string> _present = [];
    private bool _hasWaited;

    /// <summary>The match server's current session. It changes when the match server reconnects.</summary>
    public RoomSession Session { get; set; } = session;

    public DataMatchInfo Info => info;

    public string MatchId => info.MatchId;

    /// <summary>The game mode; null until players are sent here.</summary>
    public DataGameMode? Mode { get; private set; }

    /// <summary>True if any party can have the room, because it is unused or the assigned players have not come.</summary>
    [MemberNotNullWhen(false, nameof(Mode))]
    public bool IsFree => Mode == null || (_hasWaited && !IsEntered);

    /// <summary>True once the match has begun. Nobody else can join then.</summary>
    public bool HasStarted { get; set; }

    /// <summary>True once a player has entered.</summary>
    public bool IsEntered { get; set; }

    public IReadOnlyList<Party> Parties => _parties;

    /// <summary>The address of the party that got the room while it was free.</summary>
    public string? Origin { get; private set; }

    /// <summary>The number of parties that were sent here, without those who will probably not come.</summary>
    public int Turn { get; private set; }

    /// <summary>True if players can join. Parties may still be too large for the remaining places.</summary>
    public bool HasPlaces => !HasStarted && !Session.IsSilent && (IsFree || Mode.TotalTeams == 0 || _parties.Sum(party => party.PlayerIds.Count(IsExpected)) < Mode.GetMaxPlayers());

    private double AverageScore => _parties.Select(static party => party.Score).DefaultIfEmpty().Average();

    /// <summary>How badly a party fits here, lower is better; null if it cannot join. A free room ranks
    /// behind rooms with other players, but before rooms with players of a very different level.</summary>
    public double? Judge(Party party)
    {
        if (HasStarted || Session.IsSilent || party.PlayerIds.Any(player => _left.Contains(player) || _gone.Contains(player)))
            return null;

        if (IsFree)
            return double.MaxValue;

        return !Mode.Equals(party.Mode) || !HasRoomFor(party) ? null
            : _parties.Exists(other => Math.Abs(other.Level - party.Level) >= UnfairLevels) ? double.PositiveInfinity
            : Math.Abs(AverageScore - party.Score);
    }

    /// <summary>True if the teams have room for a party beside all players who are here or on their way.</summary>
    /// <remarks>The accounts do not know the teams of a festival's mode, which only guests choose. The match server itself turns away players for whom there is no place.</remarks>
    public bool HasRoomFor(Party party) => IsFree || Mode.TotalTeams == 0 || Mode.HasRoomFor([.. _parties.Select(other => other.PlayerIds.Count(IsExpected)), party.PlayerIds.Count]);

    /// <param name="isExpected">Tells for which players places are reserved.</param>
    /// <returns>Earlier parties that were assigned here and did not come.</returns>
    public IReadOnlyList<Party> Add(Party party, Func<string, bool> isExpected)
    {
        Party[] missing = [];
        if (IsFree || party.PlayerIds.Any(isExpected))
            Turn++;

        if (IsFree)
        {
            missing = [.. _parties];
            _parties.Clear();
            _sentAt.Clear();
            Origin = party.Origin;
        }

        foreach (var playerId in party.PlayerIds.Where(isExpected))
            _sentAt[playerId] = clock.GetTimestamp();

        (Mode, _hasWaited) = (party.Mode, false);
        _parties.Add(party);
        _withdrawn.ExceptWith(party.PlayerIds);
        return missing;
    }

    /// <summary>Frees a player's place before the match begins. The other members of the party keep theirs.</summary>
    /// <returns>True if the player had a place.</returns>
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

        // Nobody is left on the way here, so the room is free for any mode.
        if (_parties.Count == 0 && !IsEntered)
            Mode = null;

        return _withdrawn.Add(playerId);
    }

    /// <summary>True if the player has given up the place or was expelled, and has to leave even if the client is still connected.</summary>
    public bool HasWithdrawn(string playerId) => _withdrawn.Contains(playerId);

    /// <summary>Notes that the match server is told to remove a player. It lets nobody in again whom it has removed.</summary>
    public void Dismiss(string playerId) => _gone.Add(playerId);

    /// <summary>Marks a player for removal by the match server, also from a running match.</summary>
    public void Expel(string playerId)
    {
        if (IsFor(playerId))
            _withdrawn.Add(playerId);
    }

    /// <summary>True if the player is assigned here and has not left.</summary>
    public bool IsFor(string playerId) => !_gone.Contains(playerId) && Find(playerId) != null;

    /// <summary>True if the match has not begun, and has a place for this player, who has not entered it yet.</summary>
    public bool Awaits(string playerId) =>
        !HasStarted && IsFor(playerId) && !_present.Contains(playerId)

        // Others may have taken the place of a player who is late.
        && (Mode is not { TotalTeams: > 0 } mode || mode.HasRoomFor([.. _parties.Select(party => party.PlayerIds.Count(other => other == playerId || IsExpected(other)))]));

    /// <summary>True if the player can still return. A match that has begun without a player is over for that player, and so is one to which nobody has come.</summary>
    public bool IsOpenTo(string playerId) => IsFor(playerId) && (HasStarted ? IsExpected(playerId) : !IsFree);

    /// <summary>True if the player is in the room or has a reserved place.</summary>
    public bool IsExpected(string playerId) => _present.Contains(playerId) || (_sentAt.TryGetValue(playerId, out var sentAt) && clock.GetElapsedTime(sentAt).TotalSeconds < SecondsToArrive);

    /// <summary>True if the player's match here is running and the player is in it, or could reconnect.</summary>
    public bool Holds(string playerId) => HasStarted && _present.Contains(playerId) && IsFor(playerId);

    /// <summary>
    /// True if the player's result is in, but the client has not left the running match. It may have lost the connection, and can come back to
    /// watch the others.
    /// </summary>
    [MemberNotNullWhen(true, nameof(Mode))]
    public bool IsWatchedBy(string playerId) => Mode != null && HasStarted && _left.Contains(playerId) && _present.Contains(playerId) && !_home.Contains(playerId);

    /// <summary>The party to which a player belongs here; null if the player was not assigned here or has left for good.</summary>
    public Party? Find(string playerId) => _left.Contains(playerId) ? null : _parties.Find(party => party.PlayerIds.Contains(playerId));

    /// <summary>Admits a guest; false if too many guests from the same network are present.</summary>
    public bool MakeRoomForGuest(string playerId, string origin, int most)
    {
        if (_guests.Count(other => other.Key != playerId && other.Value == origin && IsFor(other.Key)) >= most)
            return false;

        _guests[playerId] = origin;
        return true;
    }

    public void Leave(string playerId) => _left.Add(playerId);

    /// <summary>Notes that the player has gone home.</summary>
    public void GoHome(string playerId)
    {
        if (HasStarted && (IsFor(playerId) || _left.Contains(playerId)))
            _home.Add(playerId);

        // The match server lets nobody in again who has left its lobby, but its report of that may arrive after the next search.
        if (!HasStarted && _present.Contains(playerId))
            _gone.Add(playerId);
    }

    /// <summary>True if the player's client was in the match to the end, so that it has received the result.</summary>
    public bool HasToldResult(string playerId) => Find(playerId) != null && !_home.Contains(playerId);

    /// <summary>Updates the list of players who are in the room or may reconnect.</summary>
    /// <returns>Players who have left since the last update. They cannot enter again.</returns>
    public IReadOnlyList<string> Follow(HashSet<string> present)
    {
        string[] gone = [.. _present.Except(present)];
        _gone.UnionWith(gone);
        _present = present;
        return gone;
    }

    /// <summary>Makes the room free again if none of the assigned players has come. They can still enter until others get it.</summary>
    /// <param name="turn">The <see cref="Turn"/> of the party to which the timeout belongs. Later parties have their own.</param>
    public void GiveUpWaiting(int turn) => _hasWaited |= turn == Turn;
}
