/*
 * Answers a player's clan requests: founding, changing, joining, leaving, ranking and searching
 * clans. A typical change loads the clan through ClanBook, checks the rank or the rules, alters
 * the record in memory, saves it and then posts a system message in the clan's chat. Membership is
 * held twice, in the clan's member list and in the player's account, and Join and Leave change
 * both sides together. Saving comes before the chat message, because ClanChat reads the clan again
 * from the database to decide who hears it. Besides requests, the class reports removals at login,
 * adds clan data to match profiles, spreads presence to members and wipes an erased player.
 */
using Backend.Bans;
using Backend.Hosting;
using Backend.Matches;
using Backend.Players;
using Backend.Storage;
using Backend.Teams;
using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Backend.Clans;

/// <summary>Founds clans, and manages their members and applications.</summary>
internal sealed class ClanHandler(Visit visit) : IClans, IArrival, IMatchPart, IPresencePart, IErasure
{
    /// <summary>
    /// In seconds, 86,400, the unit in which visit.Now is compared with SentAt.
    /// </summary>
    private const int Day = 24 * 60 * 60;
    /// <summary>
    /// ApplyForClan makes room at this number. If 30 of 50 applications share one Crowd, the first
    /// of those 30 in the list goes, and the new one brings the count back to 50.
    /// </summary>
    private const int MostApplications = 50;
    private const int LongestMessage = 100;
    private const int LongestPage = 100;

    /// <summary>The most languages in a search, more than any player speaks.</summary>
    private const int MostLanguages = 10;

    /// <summary>Each entry posts a chat message, so joining and leaving all the time would push out the other messages.</summary>
    private static readonly RateLimit Entries = new(2, 60 * 60);

    private readonly ClanBook _book = new(visit.Transaction);

    private string Me => visit.Player.Id;

    /// <inheritdoc cref="ModerationRules.IsMuted"/>
    private bool IsMuted => ModerationRules.IsMuted(visit.Account, visit.Now);

    private MetagameClanConfig Config => visit.Account.Config.ClanConfig;

    /// <summary>
    /// Each access reads and parses the clan anew, so two uses give two separate copies. Take it
    /// once per request into a local variable, and save that same copy, or changes are lost.
    /// </summary>
    private ClanRecord Own => _book.FindOf(visit.Player) ?? throw Refuse("The player has no clan.");

    /// <summary>Tells a player who was removed while offline. A client that knows of no clan ignores it.</summary>
    public void Complete(AuthenticatePlayerAnswer answer)
    {
        // While an older version of the server ran, the player may have entered another clan without this being noted.
        if (!ClanRules.HasClan(visit.Account) && visit.Account.Get<PlayerRecord>().Data.WasRemovedFromClan)
            visit.Send(IClans.RemovedFromClan, new DefaultArgs());
    }

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode)
    {
        if (_book.FindOf(visit.Player) is { } clan)
            (profile.ClanName, profile.ClanBadge) = (clan.Name, clan.Badge);
    }

    public async Task<GetClanAnswer> GetClan(DefaultArgs clanId)
    {
        var clan = _book.Find(clanId.Parameter) ?? throw new RequestException(QuenzaCodes.NotFound, "no such clan");
        // A clan without members gets ranking 0. For others, FindPlace counts the higher scores
        // and adds one, so scores of 900, 700 and 700 give places 1, 2 and 2.
        var answer = new GetClanAnswer
        {
            Name = clan.Name,
            Description = clan.Description,
            AllowApplication = clan.AllowApplication,
            AutoApprove = clan.AutoApprove,
            RequiredScore = clan.RequiredScore,
            Badge = clan.Badge,
            Language = clan.Language,
            Score = clan.Score,
            Ranking = clan.Members.Count > 0 ? _book.FindPlace(clan.Score) : 0,
        };
        foreach (var member in clan.Members)
        {
            // Members whose account is not found are left out, so the answer can list fewer
            // members than the record holds.
            if (visit.Find(member.PlayerId) is { } player)
                answer.Members.Add(Describe(player, member));
        }

        // Only a member whose rank may approve applications sees them. Everyone else gets an empty
        // list, not an error.
        if (clan.FindMember(Me) is { } self && Config.GetPermissions(self.Rank).Approve)
            answer.Applications.Add(FindApplicants(clan));

        return answer;
    }

    public async Task<ClanCreationAnswer> CreateClan(ClanCreationArgs args)
    {
        // The name is checked only here because it is fixed from now on: UpdateClan shares the
        // other check and Set, and neither touches the name.
        if (!ClanRules.IsProperName(args.Name) || !ClanRules.IsProper(visit.Account, args))
            throw new RequestException(QuenzaCodes.BadRequest, "The clan cannot be like this.");

        var clan = new ClanRecord { Id = Guid.NewGuid().ToString(), Name = args.Name.Trim(), Members = { CreateMember(visit.Player, MetagameClanConfig.Owner) } };
        Set(clan, args);
        ClanRules.Found(visit.Account, clan.Summarize());
        NoteEntry(visit.Player);
        _book.Save(clan);
        // The score is valid only after Save, which sums the members' trophies. Here that is the
        // founder's trophies alone.
        return new ClanCreationAnswer { ClanId = clan.Id, ClanScore = clan.Score };
    }

    public async Task<DefaultAnswer> UpdateClan(ClanCreationArgs args)
    {
        var clan = Own;
        Require(clan.GetRank(Me) == MetagameClanConfig.Owner);
        if (!ClanRules.IsProper(visit.Account, args))
            throw new RequestException(QuenzaCodes.BadRequest, "The clan cannot be like this.");

        Set(clan, args);
        _book.Save(clan);
        // Accounts carry clan data of their own, so the new summary is passed to each member's
        // account that is found. Saving the clan alone would leave them with the old one.
        foreach (var member in clan.Members)
        {
            if (visit.Find(member.PlayerId) is { } player)
                ClanRules.Join(player.Account, clan.Summarize());
        }

        return new DefaultAnswer();
    }

    public async Task<ClanApplicationAnswer> ApplyForClan(ClanApplicationArgs args)
    {
        var clan = _book.Find(args.ClanId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such clan");
        if (!ClanRules.CanApply(visit.Account) || !clan.AllowApplication || !ClanRules.HasEnoughTrophies((int)visit.Account.Player.Data.Trophies, clan.RequiredScore))
            throw Refuse("The player cannot join this clan.");

        RequireRoom(clan);
        // Clears denied applications of all players and the player's own ones once they are a day
        // old. A denial thus blocks a new attempt until a day after the application was sent, not
        // after it was denied: sent at 1,000,000, it blocks until 1,086,400. The array is a copy,
        // since removing from a list while enumerating it fails.
        foreach (var old in clan.Applications.Where(application => application.SentAt <= visit.Now - Day && (application.IsDenied || application.PlayerId == Me)).ToArray())
            clan.Applications.Remove(old);

        // An application from before the player last entered a clan is void and must not count as
        // a pending one below. A denied one is kept on purpose, so that passing through another
        // clan does not lift the wait.
        if (clan.Applications.FirstOrDefault(application => application.PlayerId == Me && !application.IsDenied && !Holds(application, visit.Player)) is { } past)
            clan.Applications.Remove(past);

        // What is left of the player's own by now is less than a day old: a pending application
        // that still holds, or a denial.
        if (clan.Applications.Any(application => application.PlayerId == Me))
            throw new RequestException(QuenzaCodes.Conflict, "The player has asked already.");

        // Comes after the checks, so that refused requests do not use up the limit. The clan's id
        // in the key keeps entries to different clans apart.
        visit.Limit($"entry to {clan.Id}", Entries);
        // Join saves the clan, and with it the removals made above. The other branch saves them
        // with the new application.
        if (clan.AutoApprove)
        {
            Join(clan, visit.Player, ChatMessageType.SystemMessageJoinedClan);
            return new ClanApplicationAnswer { Approved = true };
        }

        // The list is full. Drop an application from the address with most of them, so that mass-made accounts displace each other.
        if (clan.Applications.Count >= MostApplications)
            clan.Applications.Remove(clan.Applications.GroupBy(static application => application.Crowd).MaxBy(static crowd => crowd.Count())!.First());

        // A muted player can still apply, but without words. Crowd is stored now because it comes
        // from the origin of this request and is needed later to choose whom to drop from a full
        // list.
        clan.Applications.Add(new ApplicationRecord { PlayerId = Me, Message = IsMuted ? "" : args.Message.Shorten(LongestMessage), SentAt = visit.Now, Crowd = Origin.GetCrowd(visit.Transaction.Origin) });
        _book.Save(clan);
        Say(clan, ChatMessageType.SystemMessageAskedToJoin, requestor: visit.Player);
        return new ClanApplicationAnswer();
    }

    public async Task<DefaultAnswer> ApproveApplication(DefaultArgs playerId)
    {
        var clan = Own;
        Require(Config.GetPermissions(clan.GetRank(Me)).Approve);
        var application = FindApplication(clan, playerId.Parameter);
        var applicant = visit.Find(playerId.Parameter) ?? throw new RequestException(QuenzaCodes.NotFound, "no such player");
        // Applications to several clans can be pending at once, so another clan may have taken the
        // applicant in the meantime.
        if (ClanRules.HasClan(applicant.Account))
            throw Refuse("player is already in a clan");

        // Catches an applicant who has entered another clan and left it again since applying. Sent
        // at 1,000 with an entry at 2,000, the application no longer holds.
        if (!Holds(application, applicant))
            throw new RequestException(QuenzaCodes.NotFound, "no such application");

        RequireRoom(clan);
        Join(clan, applicant, ChatMessageType.SystemMessageApplicationAccepted);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> DenyApplication(DefaultArgs playerId)
    {
        var clan = Own;
        Require(Config.GetPermissions(clan.GetRank(Me)).Approve);
        // The application is marked, not removed, because ApplyForClan needs to find it to make
        // the player wait.
        FindApplication(clan, playerId.Parameter).IsDenied = true;
        _book.Save(clan);
        Say(clan, ChatMessageType.SystemMessageApplicationDenied, visit.Player, visit.Find(playerId.Parameter));
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> PromoteMember(DefaultArgs playerId)
    {
        var (clan, member) = FindMember(playerId.Parameter);
        // The permission is a list of the ranks that the caller's rank may promote, so it is
        // checked against the member's rank before the promotion.
        Require(Config.GetPermissions(clan.GetRank(Me)).Promote.Contains(member.Rank));
        clan.SetRank(member, MetagameClanConfig.GetNextRank(member.Rank));
        _book.Save(clan);
        Say(clan, ChatMessageType.SystemMessagePromoted, visit.Player, visit.Find(member.PlayerId));
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> DemoteMember(DefaultArgs playerId)
    {
        var (clan, member) = FindMember(playerId.Parameter);
        Require(Config.GetPermissions(clan.GetRank(Me)).Demote.Contains(member.Rank));
        clan.SetRank(member, MetagameClanConfig.GetPreviousRank(member.Rank));
        _book.Save(clan);
        Say(clan, ChatMessageType.SystemMessageDemoted, visit.Player, visit.Find(member.PlayerId));
        return new DefaultAnswer();
    }

    public async Task<RemoveMemberAnswer> RemoveMember(DefaultArgs playerId)
    {
        var (clan, member) = FindMember(playerId.Parameter);
        // Leaving by oneself needs no permission; removing another member does.
        if (member.PlayerId == Me)
        {
            Leave(clan, visit.Player, ChatMessageType.SystemMessageLeftClan);
        }
        else
        {
            Require(Config.GetPermissions(clan.GetRank(Me)).Remove.Contains(member.Rank));
            var removed = visit.Find(member.PlayerId)!;
            Leave(clan, removed, ChatMessageType.SystemMessageKickedOut);
            var record = removed.Account.Get<PlayerRecord>();
            // Remembered for a player who is offline now: Complete reports it at each login until
            // NoteEntry clears the flag on the next entry. The message sent below is for a player
            // who is connected.
            record.Data.WasRemovedFromClan = true;
            record.Touch();
            removed.Send(IClans.RemovedFromClan, new DefaultArgs());
        }

        // Leave may have passed on the ownership, so this is the owner afterwards, or empty if
        // nobody is left.
        return new RemoveMemberAnswer { Owner = clan.Owner?.PlayerId ?? "" };
    }

    public async Task<SearchClansAnswer> SearchClans(DefaultArgs name) => new() { Clans = { Summarize(_book.Search(name.Parameter.Trim())) } };

    public async Task<SearchClansAnswer> RecommendClans(RecommendClansArgs args)
    {
        // The list comes from the client, so duplicates are dropped and the length is limited
        // before it goes into the query. An empty list means any language.
        string[] languages = [.. args.Languages.Distinct().Take(MostLanguages)];
        OpenClans.Found(visit, languages);
        return new SearchClansAnswer { Clans = { Summarize(_book.Recommend(languages, (int)visit.Account.Player.Data.Trophies, Config.ClanCapacity)) } };
    }

    public async Task<GetClanRankingsAnswer> GetClanRankings(GetClanRankingsArgs args)
    {
        var size = Math.Clamp(args.PageSize, 1, LongestPage);
        // Pages count from 1, so page 3 of size 20 skips 40 clans. Both values are clamped to 1 to
        // 100, which keeps the offset between 0 and 9,900.
        var answer = new GetClanRankingsAnswer { TopClans = { Summarize(_book.FindBest((Math.Clamp(args.Page, 1, LongestPage) - 1) * size, size)) } };
        if (_book.FindOf(visit.Player) is { } own)
            answer.PlayerClan = new ClanRanking { Score = own.Score, Rank = _book.FindPlace(own.Score) };

        return answer;
    }

    public async Task<DefaultAnswer> AuthorizeInChat()
    {
        // Read only for its exception: a player without a clan is refused.
        _ = Own;
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> ChatMessagesSent(DefaultInt32Args count) => new();

    /// <summary>
    /// Brings the player's trophies in the clan up to date and tells the members, the player
    /// included, about the player's status and team. Without a team, the size is 1 and the mode
    /// empty.
    /// </summary>
    public void Show()
    {
        if (_book.FindOf(visit.Player) is not { } clan || clan.FindMember(Me) is not { } self)
            return;

        var trophies = (int)visit.Account.Player.Data.Trophies;
        // The clan's score is the sum of these stored copies, so a stale one would distort the
        // ranking. Unchanged trophies cost no write.
        if (self.Trophies != trophies)
        {
            self.Trophies = trophies;
            _book.Save(clan);
        }

        var team = visit.Shared<Lineups>().Find(Me);
        var news = new ClanMemberStatusPush { PlayerId = Me, Status = visit.Shared<Presence>().Find(Me), TeamSize = team?.Members.Count ?? 1, GameMode = team?.Mode.Key ?? "" };
        foreach (var member in clan.Members)
            visit.Transaction.Send(member.PlayerId, IClans.MemberStatusUpdated, news);
    }

    /// <summary>
    /// The order matters. Leave posts chat messages that name the player, so the chat is purged
    /// last. The search for traces runs after leaving, so it also covers what the former clan still
    /// holds about the player.
    /// </summary>
    public void Erase()
    {
        if (_book.FindOf(visit.Player) is { } clan)
            Leave(clan, visit.Player, ChatMessageType.SystemMessageLeftClan);

        foreach (var other in _book.FindTraces(Me))
        {
            other.Forget(Me);
            // Add, unlike Save, keeps a clan that has no members instead of deleting it.
            _book.Add(other);
        }

        new ClanChat(visit.Transaction).Forget(Me);
    }

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers can use it in a throw
    /// expression after ??.
    /// </summary>
    private static RequestException Refuse(string reason) => new(QuenzaCodes.PreconditionFailed, reason);

    private static void Require(bool isAllowed)
    {
        if (!isAllowed)
            throw new RequestException(QuenzaCodes.Forbidden, "The player's rank is too low.");
    }

    /// <summary>
    /// Copies the settings that an owner may change. For a muted player the description stays as it
    /// was, which for a new clan means empty, while the other settings still apply.
    /// </summary>
    private void Set(ClanRecord clan, ClanCreationArgs args)
    {
        (clan.Description, clan.AllowApplication, clan.AutoApprove) = (IsMuted ? clan.Description : args.Description, args.AllowApplication, args.AutoApprove);
        (clan.RequiredScore, clan.Badge, clan.Language) = (args.RequiredScore, args.Badge ?? new ClanBadge(), args.Language);
    }

    private static MemberRecord CreateMember(Participant player, string rank) => new() { PlayerId = player.Id, Rank = rank, Trophies = (int)player.Account.Player.Data.Trophies };

    /// <summary>
    /// Skips denied applications, so a denial can be neither approved nor repeated.
    /// </summary>
    private static ApplicationRecord FindApplication(ClanRecord clan, string playerId) =>
        clan.Applications.FirstOrDefault(application => application.PlayerId == playerId && !application.IsDenied) ?? throw new RequestException(QuenzaCodes.NotFound, "no such application");

    /// <summary>
    /// Returns the clan along with the member because the member belongs to this copy: a change to
    /// it is stored only by saving this very clan.
    /// </summary>
    private (ClanRecord Clan, MemberRecord Member) FindMember(string playerId)
    {
        var clan = Own;
        return (clan, clan.FindMember(playerId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such member"));
    }

    /// <summary>True if the application still stands: entering a clan cancels all earlier applications.</summary>
    private static bool Holds(ApplicationRecord application, Participant player) => application.SentAt >= player.Account.Get<PlayerRecord>().Data.EnteredClanAt;

    /// <summary>
    /// Setting the time of entry voids all earlier applications at once, through Holds, without a
    /// search through other clans. Clearing the flag stops Complete from reporting an old removal.
    /// </summary>
    private void NoteEntry(Participant player)
    {
        var record = player.Account.Get<PlayerRecord>();
        (record.Data.EnteredClanAt, record.Data.WasRemovedFromClan) = (visit.Now, false);
        record.Touch();
    }

    private void RequireRoom(ClanRecord clan)
    {
        if (clan.Members.Count >= Config.ClanCapacity)
            throw Refuse(ClanRules.NoRoom);
    }

    private void Join(ClanRecord clan, Participant player, ChatMessageType news)
    {
        foreach (var application in clan.Applications.Where(application => application.PlayerId == player.Id).ToArray())
            clan.Applications.Remove(application);

        // ClanBook.Add can store a clan without members, so the first to enter such a clan becomes
        // its owner.
        clan.Members.Add(CreateMember(player, clan.Members.Count == 0 ? MetagameClanConfig.Owner : MetagameClanConfig.Member));
        ClanRules.Enter(player.Account, clan.Summarize(), visit.Now);
        NoteEntry(player);
        // Must precede the messages: it updates the score that they contain, and the chat then
        // finds the new member in the stored clan.
        _book.Save(clan);
        player.Send(IClans.ApplicationApproved, clan.Summarize());
        Say(clan, news, visit.Player, player);
    }

    private void Leave(ClanRecord clan, Participant player, ChatMessageType news)
    {
        // Read before the member is removed, as the rank is gone with the member.
        var hasOwned = clan.GetRank(player.Id) == MetagameClanConfig.Owner;
        clan.Members.Remove(clan.FindMember(player.Id));
        new ChestHelpHandler(visit).Leave(clan, player);
        // False sorts before true, so officers come first, and the stable sort keeps the list's
        // order among equals. From member A, officer B and officer C, B inherits; without
        // officers, the first member does.
        var heir = hasOwned ? clan.Members.OrderBy(static member => member.Rank != MetagameClanConfig.Officer).FirstOrDefault() : null;
        if (heir != null)
            clan.SetRank(heir, MetagameClanConfig.Owner);

        ClanRules.Leave(player.Account);
        _book.Save(clan);
        // Save has just deleted the empty clan and its chat, so a message now would leave a row
        // for a clan that no longer exists.
        if (clan.Members.Count == 0)
            return;

        var isOwnWish = news == ChatMessageType.SystemMessageLeftClan;
        // Someone who leaves is the requestor, without a target. On a removal, the visitor is the
        // requestor and the removed player the target.
        Say(clan, news, isOwnWish ? player : visit.Player, isOwnWish ? null : player);
        if (heir != null)
            Say(clan, ChatMessageType.SystemMessageChangedLeader, target: visit.Find(heir.PlayerId));
    }

    private void Say(ClanRecord clan, ChatMessageType type, Participant? requestor = null, Participant? target = null) => new ClanChat(visit.Transaction).Say(clan.Id, new ChatMessage
    {
        Type = type,
        Timestamp = visit.Now,
        ClanScore = clan.Score,
        Requestor = requestor == null ? null : ClanChat.Describe(requestor),
        Target = target == null ? null : ClanChat.Describe(target),
    });

    /// <summary>
    /// Hides applications that can no longer be approved, by the same tests as ApproveApplication.
    /// They stay in the record.
    /// </summary>
    private IEnumerable<ClanApplication> FindApplicants(ClanRecord clan) =>
        from application in clan.Applications
        where !application.IsDenied
        let player = visit.Find(application.PlayerId)
        where player != null && !ClanRules.HasClan(player.Account) && Holds(application, player)
        select new ClanApplication { ApplicantId = player.Id, ApplicantName = player.Account.Player.Data.Name, Message = application.Message };

    /// <summary>
    /// Each clan costs a query of its own for the rank, so the length of the list matters.
    /// </summary>
    private IEnumerable<ClanSearchResult> Summarize(IEnumerable<ClanRecord> clans) => clans.Select(clan => new ClanSearchResult
    {
        Id = clan.Id,
        Name = clan.Name,
        Description = clan.Description,
        Language = clan.Language,
        RequiredScore = clan.RequiredScore,
        AutoApprove = clan.AutoApprove,
        AllowApplication = clan.AllowApplication,
        Badge = clan.Badge,
        MemberCount = clan.Members.Count,
        Score = clan.Score,
        Rank = _book.FindPlace(clan.Score),
    });

    private ClanMember Describe(Participant player, MemberRecord member)
    {
        var (account, team) = (player.Account, visit.Shared<Lineups>().Find(player.Id));
        // Has to run before the weekly helps are read, so that they fit the current week. GetClan
        // does not save the clan, so this changes only the answer.
        member.BeginWeek(visit.Now);
        return new ClanMember
        {
            Id = player.Id,
            Name = account.Player.Data.Name,
            Rank = member.Rank,
            Score = (int)account.Player.Data.Trophies,
            MaxScore = (int)account.Player.Data.MaxTrophies,
            Helps = member.Helps,
            CurrentWeekHelps = member.HelpsInWeek,
            LastWeekHelps = member.HelpsInLastWeek,
            Subscriber = SubscriptionRules.IsSubscriber(account, visit.Now),
            Status = visit.Shared<Presence>().Find(player.Id),
            LastLogin = (ulong)account.Get<PlayerRecord>().Data.LastLogin,
            TeamSize = team?.Members.Count ?? 1,
            GameMode = team?.Mode.Key ?? "",
            CharsScore = { PlayerSummary.GetCharScores(account) },
            UnlockedFeatures = { account.UnlockedFeatures.Data.Features },
        };
    }
}
