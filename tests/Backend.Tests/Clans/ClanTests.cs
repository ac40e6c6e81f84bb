/*
 * Checks the rules of clans by what players can do over their routes: founding, applying, ranks,
 * leaving, searching and ranking. The constructor sets small limits so that each rule can be
 * reached with few players: three places, founding from league 2 for 500 gold, and three ranks
 * with growing rights. Most tests log in several players, let one found a clan with Found and
 * bring in others with Apply; whether isOpen was set decides if they enter at once or wait for
 * approval. Where players cannot bring about a state easily, the test writes it into the account
 * or the ClanBook.
 */
using Backend.Clans;
using Backend.Players;
using Game.Account.Clans;
using Game.Account.Missions;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Backend.Tests.Clans;

public sealed class ClanTests : ServerTest
{
    public ClanTests()
    {
        // Three leagues, so that index 2, which founding asks for, exists.
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague()]);
        // A clan may only require one of the listed trophy counts, 0 or 100. Remove, Promote and
        // Demote name the ranks a holder may do this to: an officer can act on members only, and
        // the owner on officers too.
        Config.ConfigClan = new ConfigClan
        {
            Capacity = 3,
            MinPlayerLeague = 1,
            MinLeagueToCreate = 2,
            CreateClanPrice = new BuyInfo { Price = 500 },
            MinimumTrophiesToJoin = { 0, 100 },
            Rank = new ConfigClanRank
            {
                Permissions =
                {
                    ["member"] = new ConfigClanPermissions(),
                    ["officer"] = new ConfigClanPermissions { Approve = true, Remove = { "member" }, Promote = { "member" } },
                    ["owner"] = new ConfigClanPermissions { Approve = true, Remove = { "member", "officer" }, Promote = { "member", "officer" }, Demote = { "officer" } },
                },
            },
        };
    }

    [Fact]
    public async Task Founding_costs_gold_and_asks_for_a_league()
    {
        // Ann has gold enough, so the league is what stops her.
        var ann = await Login(league: 1, gold: 900);
        await Refuses(QuenzaCodes.PreconditionFailed, () => Found(ann));
        await ann.Change(static account =>
        {
            account.Player.Data.League = 2;
            account.Player.Touch();
        });
        // Each description breaks one rule: a name too short, two made of characters that show as
        // nothing, one with a forbidden sign, a trophy count that is not on offer, a negative
        // colour, abuse with a digit for a letter, and abuse in the text.
        foreach (var clan in new[] { Describe("x"), Describe("\u200b\u200b"), Describe("\u2800\u2800"), Describe("Cat's"), Describe("Otters", requiredScore: 50), Describe("Otters", color: -1), Describe("Sh1t Otters"), Describe("Otters", text: "No bastards!") })
            await Refuses(QuenzaCodes.BadRequest, () => IClans.Over(ann).CreateClan(clan));

        await Found(ann);
        // 900 less 500. The refused attempts have cost nothing.
        Assert.Equal(400u, await ann.Look(static account => account.Player.Data.Gold));
        await Refuses(QuenzaCodes.PreconditionFailed, () => Found(ann));
        Assert.Equal("owner", (await IPlayers.Over(ann).GetMetagamePlayerProfile(new DefaultArgs { Parameter = ann.Id })).MetagamePlayerProfile.ClanRank);
    }

    [Fact]
    public async Task Matches_know_of_a_players_clan_and_subscription()
    {
        // A mode for two single players, the smallest in which a match can be found.
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } } } };
        var ann = await Login(league: 2);
        var stranger = await FindMatch(await Login(league: 2));
        // Without a clan the name is empty but the badge is null.
        Assert.Equal(("", null, false), (stranger.ClanName, stranger.ClanBadge, stranger.IsSubscriber));

        await Found(ann);
        await ann.Change(account => SubscriptionRules.Extend(account, days: 1, Now));
        var member = await FindMatch(ann);
        // The colour 1 is what Describe sets unless told otherwise.
        Assert.Equal(("Otters", 1, true), (member.ClanName, member.ClanBadge.LeftColor, member.IsSubscriber));
    }

    [Fact]
    public async Task The_last_place_goes_to_one_of_two()
    {
        var ann = await Login(league: 2);
        var clanId = await Found(ann, isOpen: true);
        // Ann and this player take two of the three places, which leaves one.
        await Apply(await Login(league: 2), clanId);
        var (bob, cid) = (await Login(league: 2), await Login(league: 2));
        // Both apply at the same time. Either may win, so only the number of winners is checked,
        // and that the clan did not grow beyond three.
        var ends = await Task.WhenAll(Try(bob), Try(cid));
        Assert.Single(ends, static hasJoined => hasJoined);
        Assert.Equal(3, (await Look(ann, clanId)).Members.Count);

        async Task<bool> Try(TestPlayer player)
        {
            try
            {
                return await Apply(player, clanId);
            }
            catch (RequestException)
            {
                // The loser is refused with an exception rather than left waiting.
                return false;
            }
        }
    }

    [Fact]
    public async Task An_officer_lets_players_in_who_have_not_found_another_clan()
    {
        var (ann, bob, cid) = (await Login(league: 2), await Login(league: 2), await Login(league: 2));
        // Not open, so each application waits for somebody who may approve.
        var clanId = await Found(ann);
        foreach (var player in new[] { bob, cid })
            Assert.False(await Apply(player, clanId));

        // A second application to the same clan is refused while the first is pending.
        await Refuses(QuenzaCodes.Conflict, () => Apply(bob, clanId));
        // The owner sees the applications in the order they came; Bob, who is not a member, sees
        // none.
        Assert.Equal([bob.Id, cid.Id], (await Look(ann, clanId)).Applications.Select(static application => application.ApplicantId));
        Assert.Empty((await Look(bob, clanId)).Applications);
        // Cid founds his own clan while his application is pending, so approving it must fail.
        await Found(cid);
        var refusal = await Assert.ThrowsAsync<RequestException>(() => IClans.Over(ann).ApproveApplication(Args(cid)));
        Assert.Equal("player is already in a clan", refusal.Message);
        await IClans.Over(ann).ApproveApplication(Args(bob));
        Assert.Equal(clanId, Assert.Single(await bob.Hear(IClans.ApplicationApproved)).Id);

        var dan = await Login(league: 2);
        await Apply(dan, clanId);
        // Bob is now a member, but that rank has no right to approve or deny.
        await Refuses(QuenzaCodes.Forbidden, () => IClans.Over(bob).DenyApplication(Args(dan)));
        await IClans.Over(ann).DenyApplication(Args(dan));
        // After a denial the player has to wait a day before he can apply there again.
        await Refuses(QuenzaCodes.Conflict, () => Apply(dan, clanId));
        Wait(seconds: 24 * 60 * 60);
        await Apply(dan, clanId);
        // Latest first: Dan's second application, his denial, his first application, and before
        // these Bob's acceptance at index 3.
        Assert.Equal(["SystemMessageAskedToJoin", "SystemMessageApplicationDenied", "SystemMessageAskedToJoin", "SystemMessageApplicationAccepted"], (await Chat(clanId)).Take(4).Select(static message => $"{message.Type}"));
        var news = (await Chat(clanId))[3];
        // The message names who approved as requestor and who was let in as target.
        Assert.Equal((ann.Id, bob.Id), (news.Requestor?.PublicId, news.Target?.PublicId));
    }

    [Fact]
    public async Task Only_who_is_let_in_gets_on_with_the_mission_to_join_a_clan()
    {
        Config.ConfigMissions = new ConfigMissions { Missions = { new ConfigMission { Type = MetagameMissionsType.JoinClan, TargetScores = { 3 } } } };
        var (ann, bob, cid) = (await Login(league: 2), await Login(league: 2), await Login(league: 2));
        var clanId = await Found(ann);
        foreach (var player in new[] { bob, cid })
            await Apply(player, clanId);

        // Applying alone does not count.
        Assert.Equal(0, await Count(bob));
        await IClans.Over(ann).ApproveApplication(Args(bob));
        await IClans.Over(ann).DenyApplication(Args(cid));
        // A change to the clan after Bob has joined must not count as joining once more.
        await IClans.Over(ann).UpdateClan(Describe("Otters"));
        Assert.Equal((1, 0), (await Count(bob), await Count(cid)));

        // One mission is configured, so the maximum is its score. Max throws on an empty list, so
        // the test also fails if the player was given no mission.
        static Task<int> Count(TestPlayer player) => player.Look(static account => account.Missions.Data.Missions.Max(static mission => mission.Score));
    }

    [Fact]
    public async Task Who_has_found_a_clan_is_not_taken_into_another_later()
    {
        var (ann, bob, cid) = (await Login(league: 2), await Login(league: 2), await Login(league: 2));
        var (otters, foxes) = (await Found(ann), await Found(bob, "Foxes", isOpen: true));
        // The otters have to approve, so this application stays open while Cid enters the open
        // foxes.
        await Apply(cid, otters);
        Wait(seconds: 10);
        await Apply(cid, foxes);
        // Cid is without a clan again, so the missing application, not a present membership, is
        // what stops Ann from approving.
        await IClans.Over(cid).RemoveMember(Args(cid));
        Assert.Empty((await Look(ann, otters)).Applications);
        await Refuses(QuenzaCodes.NotFound, () => IClans.Over(ann).ApproveApplication(Args(cid)));

        // The player can apply again.
        await Apply(cid, otters);
        await IClans.Over(ann).ApproveApplication(Args(cid));
        Assert.Equal(otters, await cid.Look(static account => account.Clan.Data.Id));
    }

    [Fact]
    public async Task Rank_decides_who_may_do_what_and_leadership_passes_on()
    {
        var (ann, bob, cid) = (await Login(league: 2), await Login(league: 2), await Login(league: 2));
        var clanId = await Found(ann, isOpen: true);
        await Apply(bob, clanId);
        await Apply(cid, clanId);
        // A plain member can neither remove others nor change the clan.
        await Refuses(QuenzaCodes.Forbidden, () => IClans.Over(bob).RemoveMember(Args(ann)));
        await Refuses(QuenzaCodes.Forbidden, () => IClans.Over(bob).UpdateClan(Describe("Foxes")));
        await IClans.Over(ann).PromoteMember(Args(cid));
        // As an officer Cid may promote members but not officers, himself included, and may demote
        // nobody.
        await Refuses(QuenzaCodes.Forbidden, () => IClans.Over(cid).PromoteMember(Args(cid)));
        await Refuses(QuenzaCodes.Forbidden, () => IClans.Over(cid).DemoteMember(Args(ann)));

        // The owner leaves, and the officer follows him although Bob has been a member for longer.
        Assert.Equal(cid.Id, (await IClans.Over(ann).RemoveMember(Args(ann))).Owner);
        // Members keep their order of joining: Bob, then Cid.
        Assert.Equal(["member", "owner"], (await Look(bob, clanId)).Members.Select(static member => member.Rank));
        await IClans.Over(cid).RemoveMember(Args(bob));
        Assert.Single(await bob.Hear(IClans.RemovedFromClan));
        Assert.False(await bob.Look(ClanRules.HasClan));
        // Cid was the last member, so the clan goes with his account.
        await IAccounts.Over(cid).ErasePlayerAccount();
        await Refuses(QuenzaCodes.NotFound, () => Look(bob, clanId));
    }

    [Fact]
    public async Task Who_entered_a_clan_while_an_older_server_ran_does_not_hear_of_an_earlier_removal()
    {
        var ann = await Login(league: 2);
        await Found(ann);
        await ann.Change(static account =>
        {
            // Makes an account that has a clan and yet is marked as removed from one. At the next
            // login the clan must count and the mark must cause no message.
            account.Get<PlayerRecord>().Data.WasRemovedFromClan = true;
            account.Get<PlayerRecord>().Touch();
        });
        ann = await Login(ann.Welcome.Token);
        Assert.Empty(await ann.Hear(IClans.RemovedFromClan));
    }

    [Fact]
    public async Task Clans_are_found_by_name_language_and_rank()
    {
        var (ann, bob, cid) = (await Login(league: 2, trophies: 30), await Login(league: 2, trophies: 70), await Login(league: 2));
        await Found(ann, "Sea Otters", isOpen: true);
        var foxes = await Found(bob, "100 Füchse", isOpen: true);
        // Case is ignored, also for letters outside ASCII, and part of the name is enough.
        Assert.Equal(foxes, Assert.Single((await IClans.Over(cid).SearchClans(new DefaultArgs { Parameter = "FÜCHSE" })).Clans).Id);
        // A percent sign is a wildcard in an SQL pattern. Here it must stand for itself, and
        // neither name contains one.
        Assert.Empty((await IClans.Over(cid).SearchClans(new DefaultArgs { Parameter = "%" })).Clans);
        // Describe gives clans the language "de". One match among the languages asked for is
        // enough.
        Assert.Empty((await IClans.Over(cid).RecommendClans(new RecommendClansArgs { Languages = { "fr" } })).Clans);
        Assert.Equal(2, (await IClans.Over(cid).RecommendClans(new RecommendClansArgs { Languages = { "de", "fr" } })).Clans.Count);
        var rankings = await IClans.Over(ann).GetClanRankings(new GetClanRankingsArgs { Page = 1, PageSize = 1 });
        // The page has room for the best clan only, yet Ann's own clan comes along with its rank.
        // Each clan has one member, so its score is that player's trophies.
        Assert.Equal((foxes, 70, 2, 30), (Assert.Single(rankings.TopClans).Id, rankings.TopClans[0].Score, rankings.PlayerClan.Rank, rankings.PlayerClan.Score));

        // The ranking is updated when other players are told of the new trophies.
        await ann.Change(static account =>
        {
            account.Player.Data.Trophies = 90;
            account.Player.Touch();
        });
        ann = await Login(ann.Welcome.Token);
        Wait(seconds: 1);
        rankings = await IClans.Over(ann).GetClanRankings(new GetClanRankingsArgs { Page = 1, PageSize = 1 });
        // 90 now beats 70, so Ann's clan has moved from second to first.
        Assert.Equal((1, 90), (rankings.PlayerClan.Rank, rankings.PlayerClan.Score));
    }

    [Fact]
    public async Task The_first_in_an_open_clan_leads_it()
    {
        var (ann, bob) = (await Login(league: 2), await Login(league: 2));
        // No player has founded a clan, so those found come from the server, even for a language
        // such as "xx".
        var found = (await IClans.Over(ann).RecommendClans(new RecommendClansArgs { Languages = { "zh-CN", "xx" } })).Clans;
        Assert.All(found, static clan => Assert.True(clan.AutoApprove && ClanRules.IsProperName(clan.Name)));
        // A clan without members has rank 0 and is missing from the ranking.
        Assert.Equal(0, (await Look(ann, found[0].Id)).Ranking);
        Assert.Empty((await IClans.Over(ann).GetClanRankings(new GetClanRankingsArgs { Page = 1, PageSize = 10 })).TopClans);
        foreach (var player in new[] { ann, bob })
            Assert.True(await Apply(player, found[0].Id));

        // Nobody founded the clan as a player, so the first to enter becomes its owner.
        Assert.Equal(["owner", "member"], (await Look(bob, found[0].Id)).Members.Select(static member => member.Rank));
        // The clan still has a free place, so it is recommended again and no other is added for
        // it.
        Assert.Equal(found.Count, (await IClans.Over(bob).RecommendClans(new RecommendClansArgs { Languages = { "zh-CN" } })).Clans.Count);
    }

    [Fact]
    public async Task However_lively_the_server_a_newcomer_finds_clans_that_take_him_at_once()
    {
        var ann = await Login(league: 2, trophies: 50);
        // Many strong clans that need approval, which must not crowd out those that take a player
        // at once.
        for (var i = 0; i < 30; i++)
            await Add(new ClanRecord { Name = $"Famous {i}", AllowApplication = true, Members = { new MemberRecord { PlayerId = $"{i}", Trophies = 9000 } } });

        // Two clans that Ann cannot enter although they are open: one has all three places taken,
        // and the other asks for 100 trophies while she has 50.
        var full = await Add(new ClanRecord { AllowApplication = true, AutoApprove = true, Members = { new MemberRecord(), new MemberRecord(), new MemberRecord() } });
        await Add(new ClanRecord { AllowApplication = true, AutoApprove = true, RequiredScore = 100 });
        var found = await Look();
        // At least three open clans must lead the list, with some of the famous ones among the
        // rest.
        Assert.True(found.TakeWhile(static clan => clan.AutoApprove).Count() >= 3);
        Assert.Contains(found, static clan => clan.Name.StartsWith("Famous", StringComparison.Ordinal));
        Assert.DoesNotContain(found, clan => clan.Id == full || clan.RequiredScore > 50);

        // When the open clans are full, the server founds new ones with other names.
        for (var i = 0; i < 3; i++)
        {
            // Each round fills the open clans that the call to Look has just returned, so the next
            // call has to find others.
            foreach (var open in (await Look()).Where(static clan => clan.AutoApprove))
                await Server.Do(transaction => Fill(new ClanBook(transaction), open.Id));
        }

        found = await Look();
        Assert.True(found.Count(static clan => clan.AutoApprove) >= 3);
        Assert.All(found, static clan => Assert.True(ClanRules.IsProperName(clan.Name)));

        // The language is given twice on purpose of the test: clans must be found as if it stood
        // there once.
        async Task<IReadOnlyList<ClanSearchResult>> Look() => (await IClans.Over(ann).RecommendClans(new RecommendClansArgs { Languages = { "en", "en" } })).Clans;

        async Task<string> Add(ClanRecord clan)
        {
            (clan.Id, clan.Language) = ($"{Guid.NewGuid()}", "en");
            // Written straight to the book, which allows clans with made-up members that no player
            // could set up.
            return await Server.Do(transaction =>
            {
                new ClanBook(transaction).Add(clan);
                return clan.Id;
            });
        }

        static bool Fill(ClanBook book, string clanId)
        {
            var clan = book.Find(clanId)!;
            // Three new members reach the capacity whatever number was there before.
            clan.Members.Add([new MemberRecord(), new MemberRecord(), new MemberRecord()]);
            book.Add(clan);
            return true;
        }
    }

    private static DefaultArgs Args(TestPlayer player) => new() { Parameter = player.Id };

    /// <summary>
    /// The defaults describe a valid clan, so a test names only what it wants to be different.
    /// Applications are always allowed; isOpen decides whether they are approved at once.
    /// </summary>
    private static ClanCreationArgs Describe(string name, bool isOpen = false, int requiredScore = 0, int color = 1, string text = "") =>
        new() { Name = name, Description = text, Language = "de", AllowApplication = true, AutoApprove = isOpen, RequiredScore = requiredScore, Badge = new ClanBadge { LeftColor = color } };

    private static async Task<string> Found(TestPlayer player, string name = "Otters", bool isOpen = false) => (await IClans.Over(player).CreateClan(Describe(name, isOpen))).ClanId;

    /// <summary>
    /// True means that the player is in, false that the application waits. A refusal is thrown as
    /// an exception.
    /// </summary>
    private static async Task<bool> Apply(TestPlayer player, string clanId) => (await IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = clanId })).Approved;

    private static Task<GetClanAnswer> Look(TestPlayer player, string clanId) => IClans.Over(player).GetClan(new DefaultArgs { Parameter = clanId });

    /// <summary>The messages in the clan's chat, the latest first.</summary>
    private Task<ChatMessage[]> Chat(string clanId) => Server.Do(transaction =>
        new ClanChat(transaction).FindLatest(clanId, 20).Select(static text => ChatMessage.Read(System.Text.Encoding.UTF8.GetBytes(text))!).ToArray());
}
