using Game.Account.Modes;
using Protos;

namespace Backend.Matches;

/// <summary>A match server's room, and whom it is for.</summary>
internal sealed class Room(RoomSession session, DataMatchInfo info)
{
    private readonly List<Party> _parties = [];
    private readonly HashSet<string> _left = [];

    public RoomSession Session => session;

    public DataMatchInfo Info => info;

    public string MatchId => info.MatchId;

    /// <summary>None while the room is free for any.</summary>
    public DataGameMode? Mode { get; private set; }

    /// <summary>The match has begun, and takes nobody else.</summary>
    public bool HasStarted { get; set; }

    /// <summary>Somebody has come.</summary>
    public bool IsEntered { get; set; }

    public IReadOnlyList<Party> Parties => _parties;

    private double AverageScore => _parties.Average(static party => party.Score);

    /// <summary>How badly a party fits in; none when it does not at all. A free room fits everybody, but worse than company.</summary>
    public double? Judge(Party party)
    {
        if (HasStarted)
            return null;

        if (Mode == null)
            return double.MaxValue;

        var places = Mode.GetMaxPlayers() - _parties.Sum(static other => other.PlayerIds.Count);
        return Mode.Equals(party.Mode) && party.PlayerIds.Count <= places ? Math.Abs(AverageScore - party.Score) : null;
    }

    public void Add(Party party)
    {
        Mode = party.Mode;
        _parties.Add(party);
    }

    /// <summary>The party with which a player belongs here; none when he has not come, or has left for good.</summary>
    public Party? Find(string playerId) => _left.Contains(playerId) ? null : _parties.Find(party => party.PlayerIds.Contains(playerId));

    public void Leave(string playerId) => _left.Add(playerId);

    /// <summary>Makes the room free for others when nobody has come of those it was for.</summary>
    public void GiveUpWaiting()
    {
        if (IsEntered)
            return;

        Mode = null;
        _parties.Clear();
    }
}
