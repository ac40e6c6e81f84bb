namespace Backend.Teams;

/// <summary>The teams of all players who are there.</summary>
internal sealed class Lineups
{
    private readonly Dictionary<string, Lineup> _byCode = [];
    private readonly Dictionary<string, Lineup> _byMember = [];
    private readonly Dictionary<string, (Lineup Lineup, long SentAt)> _invitations = [];
    private readonly Dictionary<string, Wish> _wishes = [];

    public Lineup? FindByCode(string code) => _byCode.GetValueOrDefault(code);

    public Lineup? Find(string playerId) => _byMember.GetValueOrDefault(playerId);

    /// <summary>The team to which a player is invited.</summary>
    public Lineup? FindInvitation(string playerId) => _invitations.GetValueOrDefault(playerId).Lineup;

    /// <summary>Whether an invitation was neither answered nor sent again since then.</summary>
    public bool IsWaiting(string playerId, Lineup lineup, long sentAt) => _invitations.GetValueOrDefault(playerId) == (lineup, sentAt);

    /// <summary>Whom a player has asked to be let into the team, and which; the last time counts.</summary>
    public Wish? FindWish(string playerId) => _wishes.GetValueOrDefault(playerId);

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

    public void Wish(string playerId, Wish wish) => _wishes[playerId] = wish;

    public void ForgetWish(string playerId) => _wishes.Remove(playerId);

    /// <summary>Brings a player, who is in no other team any more, into one.</summary>
    public void Join(string playerId, Lineup lineup)
    {
        Uninvite(playerId);
        ForgetWish(playerId);

        // They have found company since they asked for some elsewhere.
        foreach (var member in lineup.Members)
            ForgetWish(member);

        lineup.SentAway.Remove(playerId);
        lineup.Add(playerId);
        _byMember[playerId] = lineup;
    }

    /// <returns>The team that he has left, in which others may remain.</returns>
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

/// <summary>A player wants to be let into a team.</summary>
/// <param name="Asked">The member who may let him in.</param>
internal sealed record Wish(Lineup Lineup, string Asked);
