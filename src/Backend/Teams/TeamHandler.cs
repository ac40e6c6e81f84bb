using Backend.Friends;
using Backend.Hosting;
using Backend.Matches;
using Backend.Players;
using Backend.Storage;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Protos;

namespace Backend.Teams;

/// <summary>Manages players' teams. A player who loses the connection for a moment, or for the time of a match, stays in the team.</summary>
internal sealed class TeamHandler(Visit visit) : ITeams, IPresence, IArrival, IPresencePart, IErasure
{
    private const double SecondsToReturn = 30;

    /// <summary>Seconds between two looks whether the mates of a player who is missed in a match have come home.</summary>
    private const double SecondsBetweenLooks = 3;

    /// <summary>Seconds after which unanswered invitations are withdrawn, so that they do not keep a team from playing.</summary>
    private const double SecondsToAnswerInvitation = 60;

    private static readonly RateLimit Invitations = new(20, 60);
    private static readonly RateLimit Wishes = new(20, 60);

    /// <summary>Limits how often a player's request is shown to the same other player. The client itself waits longer between two requests.</summary>
    private static readonly RateLimit SameWish = new(1, 10);

    private readonly TeamDesk _desk = new(visit.Transaction);

    private string Me => visit.Player.Id;

    private Lineup Own => _desk.GetOrBegin(visit.Player) ?? throw Refuse("There is nothing to play.");

    private Presence Presence => visit.Shared<Presence>();

    public async Task<TeamStatusResponse> Create(CreateTeamArgs args)
    {
        var mode = GameModeRules.Find(visit.Account, args.GameMode, visit.Now);
        _desk.Quit(Me);
        Choose(args.GameMode);
        var own = _desk.Begin(Me, mode, visit.Account.GetGameSlotsAbGroup());
        _desk.Show(own.Members);
        return new TeamStatusResponse { Team = _desk.Describe(own) };
    }

    public async Task<DefaultAnswer> Leave(DefaultArgs args)
    {
        _desk.Quit(Me);
        _desk.Tell(Own);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> SetStatusReady(SetStatusReadyArgs args)
    {
        // The client shows the ready button in teams only. So the last team mate
        // has just left, or the player means a team that has sent an invitation.
        if (Own is { Members.Count: 1, Invited.Count: 0 } alone)
        {
            if (visit.Account.IsTeamUpSidebarEnabled)
            {
                // The last other member left just before the tap. The player neither joins an open invitation, which is answered elsewhere, nor
                // enters a match alone.
                _desk.Tell(alone);
                return new DefaultAnswer();
            }

            if (_desk.Lineups.FindInvitation(Me) is { } invitation)
                _desk.Join(Me, invitation);
        }

        var own = Own;
        if (own.Search != null)
            return new DefaultAnswer();

        own.SetReady(Me);
        _desk.Tell(own);
        _desk.SearchIfReady(own);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> SetStatusNotReady(DefaultArgs args)
    {
        var own = Own;
        own.SetNotReady(Me);
        _desk.StopSearch(own);
        _desk.Tell(own);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> SetGameMode(SetGameModeArgs args)
    {
        var own = Lead();
        _desk.Choose(own, GameModeRules.Find(visit.Account, args.GameMode, visit.Now), visit.Account.GetGameSlotsAbGroup());
        Choose(args.GameMode);
        _desk.StopSearch(own);
        _desk.Resume(own);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> InviteFriend(InviteFriendToTeamArgs args)
    {
        var own = Lead();
        if (args.FriendId == Me || visit.Find(args.FriendId) is not { } friend)
            throw new RequestException(QuenzaCodes.NotFound, "no such player");

        // The friend has just come without an invitation.
        if (own.Members.Contains(friend.Id))
            return new DefaultAnswer();

        // The two players have invited each other, so they form a team at once.
        if (own.Members.Count == 1 && _desk.Lineups.FindInvitation(Me) is { } theirs && theirs.Leader == friend.Id)
        {
            _desk.Join(Me, theirs);
            return new DefaultAnswer();
        }

        // The team's match may have been found just before the leader's tap. The friend would wait until its end.
        if (Presence.Find(Me) == OnlineStatus.Battle)
            throw Refuse("The leader is in a match.");

        if (Presence.Find(friend.Id) != OnlineStatus.Online || _desk.Lineups.Find(friend.Id) is { Members.Count: > 1 })
            throw Refuse("The player is not free.");

        var earlier = _desk.Lineups.FindInvitation(friend.Id);
        if (earlier != null && earlier != own && (IsClose(friend, earlier.Leader) || !IsClose(friend, Me)))
            throw Refuse("Somebody else waits for the player.");

        visit.Limit("invitation", Invitations);
        if (!own.Invited.Contains(friend.Id))
            MakeRoom(own);

        _desk.StopSearch(own);
        _desk.Lineups.Invite(friend.Id, own, visit.Now);
        Expect(friend.Id, own);
        if (earlier != null && earlier != own)
            _desk.Resume(earlier);

        _desk.Tell(own);
        return new DefaultAnswer();
    }

    public async Task<TeamStatusResponse> AcceptInvite(DefaultArgs teamId)
    {
        var lineup = _desk.Lineups.FindInvitation(Me);
        if (lineup == null || (teamId.Parameter.Length > 0 && teamId.Parameter != lineup.Code))
            throw new RequestException(QuenzaCodes.NotFound, "no such invitation");

        _desk.Join(Me, lineup);
        return new TeamStatusResponse { Team = _desk.Describe(lineup) };
    }

    public async Task<DefaultAnswer> RejectInvite(DefaultArgs teamId)
    {
        if (_desk.Lineups.FindInvitation(Me) is not { } lineup || (teamId.Parameter.Length > 0 && teamId.Parameter != lineup.Code))
            return new DefaultAnswer();

        _desk.Uninvite(Me);
        _desk.Resume(lineup);
        return new DefaultAnswer();
    }

    public async Task<TeamStatusResponse> CancelInvite(CancelFriendInvite args)
    {
        var own = Own;
        if (_desk.Lineups.FindWish(args.FriendId, Me)?.Lineup == own)
            _desk.Lineups.ForgetWish(args.FriendId, Me);
        else if (own.Invited.Contains(args.FriendId))
            Withdraw(args.FriendId);

        return new TeamStatusResponse { Team = _desk.Describe(own) };
    }

    public async Task<DefaultAnswer> RemovePartyMember(RemovePartyMemberArgs args)
    {
        var own = Lead();
        if (own.Invited.Contains(args.MemberID))
        {
            Withdraw(args.MemberID);
            return new DefaultAnswer();
        }

        if (args.MemberID == Me || !own.Members.Contains(args.MemberID))
            throw new RequestException(QuenzaCodes.NotFound, "no such member");

        _desk.Quit(args.MemberID);
        own.SentAway.Add(args.MemberID);
        if (visit.Find(args.MemberID) is { IsOnline: true } removed && _desk.GetOrBegin(removed) is { } theirs)
            _desk.Tell(theirs);

        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> Join(JoinTeamArgs args)
    {
        var lineup = _desk.Lineups.FindByCode(args.TeamId.Trim().ToLowerInvariant()) ?? throw new RequestException(QuenzaCodes.NotFound, "team does not exist");
        if (lineup.Members.Contains(Me))
            return new DefaultAnswer();

        if (lineup.SentAway.Contains(Me))
            throw Refuse("The leader of the team has sent the player away.");

        if (!lineup.Invited.Contains(Me))
            MakeRoom(lineup);

        _desk.Join(Me, lineup);
        return new DefaultAnswer();
    }

    /// <remarks>The answer contains nothing by which the player could join without permission.</remarks>
    public async Task<AskToJoinTeamAnswer> AskToJoin(AskToJoinTeam args)
    {
        var asked = args.RequesteePlayerId;
        if (Presence.Find(asked) != OnlineStatus.Online || _desk.Lineups.Find(asked) is not { } lineup || lineup.Members.Contains(Me))
            throw new RequestException(QuenzaCodes.NotFound, "no such team");

        visit.Limit("wish", Wishes);
        _desk.Wish(Me, new Wish(lineup, asked));
        if (visit.Transaction.Count($"wish to {asked}", Me, SameWish))
            visit.Find(asked)?.Send(ITeams.Asked, DescribeWish(visit.Player, asked));

        return new AskToJoinTeamAnswer { TeamId = lineup.PublicId };
    }

    public async Task<DefaultAnswer> AcceptRequest(TeamRequestArgs args)
    {
        var own = Own;
        if (_desk.Lineups.FindWish(args.PlayerId, Me)?.Lineup != own || visit.Find(args.PlayerId) == null || Presence.Find(args.PlayerId) != OnlineStatus.Online)
            throw new RequestException(QuenzaCodes.NotFound, "no such request");

        if (own.Leader != Me && own.SentAway.Contains(args.PlayerId))
            throw Refuse("Only the leader lets somebody in again whom he has sent away.");

        if (!own.Invited.Contains(args.PlayerId))
            MakeRoom(own);

        _desk.Join(args.PlayerId, own);
        return new DefaultAnswer();
    }

    public async Task<TeamStatusResponse> SetPlayerOnline(DefaultArgs args)
    {
        visit.Shared<Matchmaking>().GoHome(Me);
        return new TeamStatusResponse { Team = DescribePresent() };
    }

    /// <remarks>Repeats open questions to the player. The client forgets others, which have ended while it was away.</remarks>
    public void Complete(AuthenticatePlayerAnswer answer)
    {
        answer.Team = DescribePresent();
        foreach (var asking in _desk.Lineups.FindWhoAsks(Me).Select(visit.Find).OfType<Participant>())
            visit.Send(ITeams.Asked, DescribeWish(asking, Me));

        if (visit.Account.IsTeamUpSidebarEnabled && _desk.Lineups.FindInvitation(Me) is { } invitation)
            visit.Send(ITeams.Updated, _desk.Describe(invitation));
    }

    public void Move()
    {
        if (_desk.Lineups.Find(Me) is not { } own)
            return;

        if (!visit.Player.IsOnline)
            BeAbsent(own);
        else if (Presence.Find(Me) == OnlineStatus.Battle)
            EndQuestions();

        if (own.Members.Count + own.Invited.Count > 1)
            _desk.Tell(own);

        _desk.SearchIfReady(own);
    }

    public void Erase()
    {
        EndQuestions();
        _desk.Quit(Me);
    }

    /// <summary>Tells friends and team members the player's new name.</summary>
    public void ShowName()
    {
        ShowMember();
        _desk.Show([Me]);
    }

    /// <summary>Tells the team that the player has selected another character.</summary>
    public void ShowChoice()
    {
        if (_desk.Lineups.Find(Me) is not { Members.Count: > 1 } own)
            return;

        var charId = visit.Account.Inventory.Data.SelectedCharId;
        var news = new ChangeCharPush { PlayerId = Me, NewChar = CharacterRules.Find(visit.Account, charId), NewCharLoadout = LoadoutRules.Find(visit.Account, charId) };
        foreach (var member in own.Members)
            visit.Transaction.Send(member, ITeams.CharacterChanged, news);

        _desk.Tell(own);
    }

    /// <summary>Tells the team that the player's data or character has changed.</summary>
    public void ShowMember()
    {
        if (_desk.Lineups.Find(Me) is { Members.Count: > 1 } own)
            _desk.Tell(own);
    }

    /// <summary>Withdraws the player's requests to join other teams, and the open invitation. Nobody waits for a player who is gone, in a match or looking for one.</summary>
    public void EndQuestions()
    {
        _desk.WithdrawWishes(Me);
        if (_desk.Lineups.FindInvitation(Me) is not { } invitation)
            return;

        _desk.Uninvite(Me);
        _desk.Resume(invitation);
    }

    /// <summary>The player's team. Clients without the side bar for teams keep an open invitation in its place.</summary>
    private Team? DescribePresent() =>
        _desk.GetOrBegin(visit.Player) is not { } own ? null
        : _desk.Describe(visit.Account.IsTeamUpSidebarEnabled ? own : _desk.Lineups.FindInvitation(Me) ?? own);

    /// <summary>Remembers the mode for the next time when the player is alone.</summary>
    private void Choose(string gameMode)
    {
        var record = visit.Account.Get<PlayerRecord>();
        record.Data.GameMode = gameMode;
        record.Touch();
    }

    /// <summary>Withdraws the invitation after a timeout.</summary>
    private void Expect(string playerId, Lineup own)
    {
        var sentAt = visit.Now;
        visit.Transaction.World.Later(SecondsToAnswerInvitation, later =>
        {
            var desk = new TeamDesk(later);
            if (!desk.Lineups.IsWaiting(playerId, own, sentAt))
                return;

            desk.Uninvite(playerId);
            desk.Resume(own);
        });
    }

    /// <summary>True for friends and members of the same clan. Their invitation may replace an earlier invitation from a stranger.</summary>
    private bool IsClose(Participant player, string other) =>
        new FriendBook(visit.Transaction).AreFriends(player.Id, other) || (player.Account.Clan.Data.Id is { Length: > 0 } clan && visit.Find(other)?.Account.Clan.Data.Id == clan);

    private static AskToJoinTeam DescribeWish(Participant asking, string asked)
    {
        var player = asking.Account.Player.Data;
        return new AskToJoinTeam { RequesteePlayerId = asked, RequesterPlayerId = asking.Id, RequesterPlayerName = player.Name, Trophies = player.Trophies };
    }

    private static RequestException Refuse(string reason) => new(QuenzaCodes.PreconditionFailed, reason);

    /// <remarks>Clients compare this text.</remarks>
    private static RequestException Full() => Refuse("team already is full");

    private Lineup Lead() => Own is { } own && own.Leader == Me ? own : throw new RequestException(QuenzaCodes.Forbidden, "Only the leader may do that.");

    /// <summary>Makes room for another player. A team in a mode for single players changes to a team mode that its leader or this player has unlocked.</summary>
    private void MakeRoom(Lineup lineup)
    {
        if (lineup.Mode.TeamSize == 1 && visit.Account.Config.GameModeConfig.FallbackTeamGameModeSlot(lineup.SlotsGroup) is { } slot
            && (GameModeRules.IsOpen(visit.Account, slot) || (visit.Find(lineup.Leader) is { } leader && GameModeRules.IsOpen(leader.Account, slot)))
            && slot.GetActiveGameMode(visit.Now)?.Spec is { } mode)
            _desk.Choose(lineup, mode, lineup.SlotsGroup);

        if (lineup.IsFull)
            throw Full();
    }

    private void Withdraw(string playerId)
    {
        var own = Lead();
        _desk.Uninvite(playerId);
        own.SentAway.Add(playerId);
        _desk.Resume(own);
    }

    /// <summary>Called when the player has lost the connection: the team no longer
    /// waits for this player, and the place becomes free after a while.</summary>
    private void BeAbsent(Lineup own)
    {
        own.SetNotReady(Me);
        _desk.StopSearch(own);
        EndQuestions();
        var (playerId, world, name) = (Me, visit.Transaction.World, $"absence: {Me}");
        world.Later(SecondsToReturn, GiveUp, name);

        void GiveUp(Storage.Transaction later)
        {
            if (world.Sessions.Find(playerId) != null)
                return;

            // Nobody waits for the place of a player without a team, but friends may have the team's code.
            if (!IsAwaitedAtHome() && world.Get<Matchmaking>().IsMissed(playerId))
                world.Later(own.Members.Count > 1 ? SecondsBetweenLooks : SecondsToReturn, GiveUp, name);
            else
                new TeamDesk(later).Quit(playerId);
        }

        // While another member is in the match, those at home have to wait anyway.
        bool IsAwaitedAtHome()
        {
            var members = own.Members.Select(world.Get<Presence>().Find).ToArray();
            return members.Contains(OnlineStatus.Online) && !members.Contains(OnlineStatus.Battle);
        }
    }
}
