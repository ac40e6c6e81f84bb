using Backend.Hosting;
using Backend.Matches;
using Backend.Players;
using Backend.Storage;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Subscriptions;
using Game.Account.Teams;
using Protos;

namespace Backend.Teams;

/// <summary>Moves players between teams, and sends the changes to all players concerned.</summary>
internal sealed class TeamDesk(Transaction transaction)
{
    /// <summary>As many as clients make for a player without a team.</summary>
    private const int TriesToFind = 3;

    private readonly Presence _presence = transaction.Shared<Presence>();

    public Lineups Lineups { get; } = transaction.Shared<Lineups>();

    /// <summary>The player's team, which is created if there is none.</summary>
    /// <returns>Null if no game mode is available.</returns>
    public Lineup? GetOrBegin(Participant player)
    {
        if (Lineups.Find(player.Id) is { } own)
            return own;

        return FindOwnMode(player) is { } mode ? Begin(player.Id, mode, player.Account.GetGameSlotsAbGroup()) : null;
    }

    public Lineup Begin(string playerId, DataGameMode mode, string slotsGroup)
    {
        var lineup = new Lineup(playerId, mode, slotsGroup);
        Lineups.Add(lineup);
        return lineup;
    }

    /// <summary>Changes a team's mode, which friends and clan members see.</summary>
    /// <exception cref="RequestException">The team is too big for this mode.</exception>
    public void Choose(Lineup lineup, DataGameMode mode, string slotsGroup)
    {
        var before = lineup.Mode.Key;
        lineup.Choose(mode, slotsGroup);
        if (mode.Key != before)
            Show(lineup.Members);
    }

    public void Join(string playerId, Lineup lineup)
    {
        Quit(playerId);
        StopSearch(lineup);
        var invitation = Lineups.FindInvitation(playerId);
        Lineups.Join(playerId, lineup);
        if (invitation != null && invitation != lineup)
        {
            TellOfEnd(playerId, invitation);
            Resume(invitation);
        }

        Tell(lineup);
        Show(lineup.Members);

        // The members now have company, so their own requests to join other teams are dropped.
        foreach (var member in lineup.Members)
            WithdrawWishes(member);
    }

    /// <summary>Adds a player's request to join a team. One request too many withdraws the oldest one.</summary>
    public void Wish(string playerId, Wish wish)
    {
        if (Lineups.Wish(playerId, wish) is { } oldest)
            TellOfEnd(playerId, oldest);
    }

    /// <summary>Withdraws a player's requests to join other teams, and tells those who were asked.</summary>
    public void WithdrawWishes(string playerId)
    {
        // The members of the player's own team see that the player is there.
        var own = Lineups.Find(playerId);
        foreach (var wish in Lineups.ForgetWishes(playerId).Where(wish => own?.Members.Contains(wish.Asked) != true))
            TellOfEnd(playerId, wish);
    }

    /// <summary>Removes a player from the team, and tells the remaining members.</summary>
    public void Quit(string playerId)
    {
        var isLeader = Lineups.Find(playerId)?.Leader == playerId;
        if (Lineups.Leave(playerId) is not { } lineup)
            return;

        StopSearch(lineup);

        // Invitations come from the leader. The next one may not even know the invited players.
        if (isLeader)
        {
            foreach (var invited in lineup.Invited.ToArray())
                Uninvite(invited);
        }

        if (lineup.Members.Count == 0)
            return;

        Show([playerId, .. lineup.Members]);
        Resume(lineup);
    }

    /// <summary>Withdraws an invitation, and sends the invited player the player's own team again.</summary>
    public void Uninvite(string playerId)
    {
        var invitation = Lineups.FindInvitation(playerId);
        Lineups.Uninvite(playerId);

        // A player who seems to be offline may log in at this moment. Messages to players who are really offline are dropped.
        if (transaction.Find(playerId) is not { } player || GetOrBegin(player) is not { } own)
            return;

        if (invitation != null)
            TellOfEnd(playerId, invitation);

        player.Send(ITeams.Updated, Describe(own));
    }

    /// <summary>Sends the team's present state to its members and invited players.</summary>
    public void Tell(Lineup lineup)
    {
        var team = Describe(lineup);
        foreach (var playerId in lineup.Members.Concat(lineup.Invited))
            transaction.Send(playerId, ITeams.Updated, team);
    }

    /// <summary>Starts the search for a match when all members are ready and none is still in a match.</summary>
    public void SearchIfReady(Lineup lineup)
    {
        if (lineup.Search != null || !lineup.IsEverybodyReady || lineup.Members.Any(member => _presence.Find(member) != OnlineStatus.Online))
            return;

        string[] players = [.. lineup.Members];
        var score = (int)players.Average(playerId => transaction.Find(playerId)!.Account.Player.Data.Trophies);
        var world = transaction.World;
        Party? search = null;

        // Not the transaction's address: the search may also begin when the last member comes home.
        var origin = world.Sessions.Find(lineup.Leader)?.Origin;
        var level = players.Max(playerId => Party.LevelOf(transaction.Find(playerId)!.Account));
        search = new Party(lineup.PublicId, players, lineup.Mode, score, IMatchmaking.FoundForTeam) { Level = level, Origin = origin, Tries = TriesToFind, Ended = End };
        lineup.Search = search;
        transaction.Afterwards(() => world.Get<Matchmaking>().Search(search));

        void End()
        {
            if (lineup.Search != search)
                return;

            lineup.Search = null;
            lineup.SetNobodyReady();
            world.Soon(later => new TeamDesk(later).Tell(lineup));
        }
    }

    /// <summary>Called when members or invitations have gone. Starts the search if all
    /// remaining members are ready; a player left alone has to get ready again.</summary>
    public void Resume(Lineup lineup)
    {
        if (lineup.Members.Count + lineup.Invited.Count == 1)
        {
            lineup.SetNobodyReady();

            // An invitation or an earlier leader may have changed the mode. The player's next match would be one with strangers.
            if (transaction.Find(lineup.Leader) is { } alone && FindOwnMode(alone) is { } mode)
                Choose(lineup, mode, alone.Account.GetGameSlotsAbGroup());
        }

        Tell(lineup);
        if (lineup.Members.Count > 1)
            SearchIfReady(lineup);
    }

    public void StopSearch(Lineup lineup)
    {
        if (lineup.Search is not { } search)
            return;

        lineup.Search = null;
        transaction.Afterwards(() => transaction.Shared<Matchmaking>().Cancel(search));
    }

    /// <summary>The team with its code, for members and invited players only.</summary>
    public Team Describe(Lineup lineup) => new()
    {
        Id = lineup.Code,
        OwnerId = lineup.Leader,
        GameMode = lineup.Mode.Key,
        GameModeSlotsGroup = lineup.SlotsGroup,
        ConfigHash = transaction.World.ConfigHash,
        Members = { lineup.Members.Concat(lineup.Invited).Select(transaction.Find).OfType<Participant>().Select(member => Describe(member, lineup.GetStatus(member.Id))) },
    };

    /// <summary>Updates the players' status for friends and clan members, who see the size and mode of the team.</summary>
    public void Show(IReadOnlyList<string> players)
    {
        string[] now = [.. players];
        transaction.Afterwards(() => Array.ForEach(now, _presence.Show));
    }

    /// <summary>Tells an invited player that the invitation is over, by an empty team. News of the player's present team alone would not.</summary>
    private void TellOfEnd(string playerId, Lineup invitation) => transaction.Send(playerId, ITeams.Updated, new Team { Id = invitation.Code });

    /// <summary>Tells a player who was asked that the other one no longer waits for an answer.</summary>
    private void TellOfEnd(string playerId, Wish wish) => transaction.Send(wish.Asked, ITeams.AskedNoMore, new DefaultArgs { Parameter = playerId });

    /// <summary>The mode that the player last chose, if it is still available, else the first one.</summary>
    private DataGameMode? FindOwnMode(Participant player) =>
        GameModeRules.FindOpen(player.Account, player.Account.Get<PlayerRecord>().Data.GameMode, transaction.Now)
        ?? player.Account.Config.GameModeConfig.FallbackGameModeSlot(player.Account.GetGameSlotsAbGroup())?.GetActiveOrNextGameMode(transaction.Now).Spec;

    private TeamMember Describe(Participant member, TeamMemberStatus status)
    {
        var account = member.Account;
        var charId = account.Inventory.Data.SelectedCharId;
        var (character, upgrade) = (CharacterRules.Find(account, charId) ?? new DataCharacter(), UpgradeRules.Find(account, charId));
        return new TeamMember
        {
            Id = member.Id,
            Name = account.Player.Data.Name,
            Score = (int)account.Player.Data.Trophies,
            ActiveChar = charId,
            ActiveCharScore = (int)character.Trophies,
            ActiveCharLevel = (int)character.Level,
            ActiveCharSkin = character.ActiveSkin,
            ActiveCharLoadout = LoadoutRules.Find(account, charId),
            PrestigeTitle = character.PrestigeTitle,
            PrimalInstinctUnlocked = upgrade?.PrimalInstinctUnlocked ?? false,
            AchievedPrimalInstincts = upgrade?.AchievedPrimalInstincts,
            Status = status,
            OnlineStatus = _presence.Find(member.Id),
            IsSubscriber = SubscriptionRules.IsSubscriber(account, transaction.Now),
        };
    }
}
