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

/// <summary>Moves players between teams, and tells everybody whom it concerns.</summary>
internal sealed class TeamDesk(Transaction transaction)
{
    private readonly Presence _presence = transaction.Shared<Presence>();

    public Lineups Lineups { get; } = transaction.Shared<Lineups>();

    /// <summary>The player's team; a new one of his own when he has none.</summary>
    /// <returns>None where there is nothing to play.</returns>
    public Lineup? GetOrBegin(Participant player)
    {
        if (Lineups.Find(player.Id) is { } own)
            return own;

        // He goes on with what he has played last, if that is still to be had.
        var group = player.Account.GetGameSlotsAbGroup();
        var last = GameModeRules.FindOpen(player.Account, player.Account.Get<PlayerRecord>().Data.GameMode, transaction.Now);
        return (last ?? player.Account.Config.GameModeConfig.FallbackGameModeSlot(group)?.GetActiveOrNextGameMode(transaction.Now).Spec) is { } mode ? Begin(player.Id, mode, group) : null;
    }

    public Lineup Begin(string playerId, DataGameMode mode, string slotsGroup)
    {
        var lineup = new Lineup(playerId, mode, slotsGroup);
        Lineups.Add(lineup);
        return lineup;
    }

    public void Join(string playerId, Lineup lineup)
    {
        Quit(playerId);
        StopSearch(lineup);
        var invitation = Lineups.FindInvitation(playerId);
        Lineups.Join(playerId, lineup);
        if (invitation != null && invitation != lineup)
            Resume(invitation);

        Tell(lineup);
        Show(lineup.Members);
    }

    /// <summary>Takes a player out of his team; those who stay hear of it.</summary>
    public void Quit(string playerId)
    {
        if (Lineups.Leave(playerId) is not { } lineup)
            return;

        StopSearch(lineup);
        if (lineup.Members.Count > 0)
        {
            Show([playerId, .. lineup.Members]);
            Resume(lineup);
            return;
        }

        foreach (var invited in lineup.Invited.ToArray())
            Uninvite(invited);
    }

    /// <summary>Takes back an invitation, and shows whoever had it his own team again.</summary>
    public void Uninvite(string playerId)
    {
        var invitation = Lineups.FindInvitation(playerId);
        Lineups.Uninvite(playerId);
        if (transaction.Find(playerId) is not { IsOnline: true } player || GetOrBegin(player) is not { } own)
            return;

        // News of his own team says nothing of the other one, which may go on waiting for him.
        if (invitation != null)
            player.Send(ITeams.Updated, new Team { Id = invitation.Code });

        player.Send(ITeams.Updated, Describe(own));
    }

    /// <summary>Tells the members and the invited how their team is now.</summary>
    public void Tell(Lineup lineup)
    {
        var team = Describe(lineup);
        foreach (var playerId in lineup.Members.Concat(lineup.Invited))
            transaction.Send(playerId, ITeams.Updated, team);
    }

    /// <summary>Looks for a match once everybody is ready, and back from the last one.</summary>
    public void SearchIfReady(Lineup lineup)
    {
        if (lineup.Search != null || !lineup.IsEverybodyReady || lineup.Members.Any(member => _presence.Find(member) != OnlineStatus.Online))
            return;

        string[] players = [.. lineup.Members];
        var score = (int)players.Average(playerId => transaction.Find(playerId)!.Account.Player.Data.Trophies);
        var world = transaction.World;
        Party? search = null;
        search = new Party(lineup.PublicId, players, lineup.Mode, score, IMatchmaking.FoundForTeam) { Level = players.Max(playerId => Party.LevelOf(transaction.Find(playerId)!.Account)), Origin = transaction.Origin, Ended = End };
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

    /// <summary>Tells how a team has changed. If those who remain are ready, they wait for nothing but a match; a player who is left alone is asked again.</summary>
    public void Resume(Lineup lineup)
    {
        if (lineup.Members.Count + lineup.Invited.Count == 1)
            lineup.SetNobodyReady();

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

    /// <summary>For its members and those whom it has invited, who may join by the code.</summary>
    public Team Describe(Lineup lineup) => new()
    {
        Id = lineup.Code,
        OwnerId = lineup.Leader,
        GameMode = lineup.Mode.Key,
        GameModeSlotsGroup = lineup.SlotsGroup,
        ConfigHash = transaction.World.ConfigHash,
        Members = { lineup.Members.Concat(lineup.Invited).Select(transaction.Find).OfType<Participant>().Select(member => Describe(member, lineup.GetStatus(member.Id))) },
    };

    /// <summary>Friends and clans see how big a player's team is, and what it plays.</summary>
    public void Show(IReadOnlyList<string> players)
    {
        string[] now = [.. players];
        transaction.Afterwards(() => Array.ForEach(now, _presence.Show));
    }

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
