namespace Backend.Teams;

/// <summary>The teams of all online players, with invitations and requests to join.</summary>
internal sealed class Lineups
{
    /// <summary>The most players whom one player can ask at the same time.</summary>
    private const int MostWishes = 10;

    private readonly Dictionary<string, Lineup> _byCode = [];
    private readonly Dictionary<string, Lineup> _byMember = [];
    private readonly Dictionary<string, (Lineup Lineup, long SentAt)> _invitations = [];
    private readonly Dictionary<string, List<Wish>> _wishes = [];

    public Lineup? FindByCode(string code) => _byCode.GetValueOrDefault(code);

    public Lineup? Find(string playerId) => _byMember.GetValueOrDefault(playerId);

    /// <summary>The team that has invited a player; null without one.</summary>
    public Lineup? FindInvitation(string playerId) => _invitations.GetValueOrDefault(playerId).Lineup;

    /// <summary>True if this invitation is still open and was not replaced by a later one.</summary>
    public bool IsWaiting(string playerId, Lineup lineup, long sentAt) => _invitations.GetValueOrDefault(playerId) == (lineup, sentAt);

    /// <summary>The player's request to the given member of a team; null without one.</summary>
    public Wish? FindWish(string playerId, string asked) => _wishes.GetValueOrDefault(playerId)?.Find(wish => wish.Asked == asked);

    /// <summary>The players who ask this one whether they may join the present team.</summary>
    public IEnumerable<string> FindWhoAsks(string asked) => _wishes.Keys.Where(playerId => FindWish(playerId, asked) is { } wish && wish.Lineup == Find(asked));

    public void Add(Lineup lineup) => _byCode[lineup.Code] = _byMember[lineup.Leader] = lineup;

    public void Invite(string playerId, Lineup lineup, long now)
    {
        Uninvite(playerId);
        lineup.Invited.Add(playerId);
        lineup.SentAway.Remove(playerId);
        _invitations[playerId] = (lineup, now);
    }

    public void Uninvite(string playerId)
    {
        if (_invitations.Remove(playerId, out var invitation))
            invitation.Lineup.Invited.Remove(playerId);
    }

    /// <summary>Adds a request to join a team. Earlier requests to other players stay open.</summary>
    /// <returns>The oldest request, if it had to make room for the new one.</returns>
    public Wish? Wish(string playerId, Wish wish)
    {
        ForgetWish(playerId, wish.Asked);
        if (!_wishes.TryGetValue(playerId, out var wishes))
            _wishes.Add(playerId, wishes = []);

        wishes.Add(wish);
        if (wishes.Count <= MostWishes)
            return null;

        var oldest = wishes[0];
        wishes.RemoveAt(0);
        return oldest;
    }

    public void ForgetWish(string playerId, string asked) => _wishes.GetValueOrDefault(playerId)?.RemoveAll(wish => wish.Asked == asked);

    /// <returns>The requests that the player has withdrawn.</returns>
    public IReadOnlyList<Wish> ForgetWishes(string playerId) => _wishes.Remove(playerId, out var wishes) ? wishes : [];

    /// <summary>Adds a player to a team. The player must have left the previous one.</summary>
    public void Join(string playerId, Lineup lineup)
    {
        Uninvite(playerId);
        lineup.SentAway.Remove(playerId);
        lineup.Add(playerId);
        _byMember[playerId] = lineup;
    }

    /// <returns>The team that the player has left, which may be empty now; null if there was none.</returns>
    public Lineup? Leave(string playerId)
    {
        if (!_byMember.Remove(playerId, out var lineup))
            return null;

        lineup.Remove(playerId);
        lineup.SetNotReady(playerId);
        if (lineup.Members.Count == 0)
            _byCode.Remove(lineup.Code);

        return lineup;
    }
}

/// <summary>A player's request to join a team.</summary>
/// <param name="Asked">The member who can accept it.</param>
internal sealed record Wish(Lineup Lineup, string Asked);
