/*
 * Plays clan features with a full client and a server in one process, and checks that the client's
 * caches and the server's account come to the same result. Join founds a clan and brings in a
 * second player, who is a bare connection without caches and is called Bob here. The tests then
 * act through the client, through such connections, or directly on server accounts with Change and
 * Buy. Until lets the client catch up with what others did, whereas Overtake blocks so that it
 * stays behind. Tests usually end with Agree, after the expected values have been checked one by
 * one.
 */
using Backend.Clans;
using Backend.Hosting;
using Backend.Shop;
using Backend.Storage;
using Game.Account;
using Game.Account.Ads;
using Game.Account.Chests;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Tests.Clans;

public sealed partial class ClanPlayTests : BothSidesTest
{
    private const int Hour = 3600;

    /// <summary>
    /// The amounts are small and distinct, so that a balance shows what was paid: 5 gold for a
    /// help, 7 for a claim. A chest takes five hours and each help removes one. Two helps or two
    /// claims use up a request or a package, which lets two rivals shut out a third player.
    /// </summary>
    public ClanPlayTests()
    {
        Config.ConfigChest = new ConfigChest { Groups = { ["default"] = new ConfigChestGroup { Types_ = { ["chest_1"] = new ConfigChestType { SecondsToOpen = 5 * Hour } } } } };
        Config.ConfigMissions = new ConfigMissions { Missions = { new ConfigMission { Type = MetagameMissionsType.JoinClan, TargetScores = { 3 } } } };
        Config.ConfigClan = new ConfigClan
        {
            Capacity = 5,
            CreateClanPrice = new BuyInfo { Price = 20 },
            Rank = new ConfigClanRank { Permissions = { ["owner"] = new ConfigClanPermissions { Approve = true, Remove = { "member" }, Promote = { "member" } } } },
            ChestSpeedUp = new ChestSpeedUpConfig { ChestConfigs = { ["chest_1"] = new ChestTypeSpeedUpConfig { HelpSlots = 2, SecondsReducedPerHelp = Hour, Reward = { Gold(5) } } } },
            Purchase = new ConfigClanPurchase { Schemas = { ["gems"] = new ConfigClanPurchaseSchema { Tickets = 3, Amount = 2, Cost = 2, Expiration = Hour, Rewards = { Gold(7) } } } },
        };
    }

    /// <summary>
    /// Sends requests straight to the server without updating the caches. A test that needs the
    /// client to show the change must make it in Cache as well, as with PromoteClanMember.
    /// </summary>
    [Dependency] private static partial IClans Clans { get; }

    private MetagameClanCache Cache => Caches.ClanCache;

    [Fact]
    public void Members_help_each_other_on_both_sides()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        Change(account =>
        {
            account.Chests.Data.MatchChests[1] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 1, Now);
        });
        Wait(client.RequestChestHelp(1));
        Assert.False(Cache.Helps.CanAsk(1));
        var request = Assert.Single(Wait(IChestHelps.Over(bob).GetRequests()).Requests);
        Wait(IChestHelps.Over(bob).SendHelp(new DefaultArgs { Parameter = request.Id }));
        Until(() => Cache.Helps.Own?.HelpsReceived == 1);
        // One help of an hour takes the chest from five hours to four. The clock has to stand
        // still for the exact comparison.
        Assert.Equal(4 * Hour, Caches.ChestCache.MatchChests[1].GetRemainingTime(Now));

        Change(bobId, account =>
        {
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        });
        Wait(IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        Until(() => Cache.Helps.Eligible.Count == 1);
        var gold = Caches.PlayerCache.Gold;
        // The list is asked for before the help is given, but awaited after it. Its answer
        // therefore arrives when the client has already counted the help, and must not bring Bob's
        // request back as one still to be helped.
        var list = client.GetChestHelps();
        var helping = client.GiveChestHelp(Cache.Helps.Eligible[0].Id);
        // Nothing has been awaited since the help was given, so the 5 gold and the empty list come
        // from the client's own calculation and not from the server's answer.
        Assert.Equal((gold + 5, 0), (Caches.PlayerCache.Gold, Cache.Helps.Eligible.Count));
        Wait(helping);
        Wait(list);
        // The player's own request comes first and does not count as helped by him; Bob's comes
        // second and does.
        Assert.Equal([(true, false), (false, true)], Cache.Helps.All.Select(help => (help.PlayerId == Account.Player.Data.Id, help.Helped)));
        Agree();
    }

    /// <param name="isHeardOf">Whether this client knows of the help when the player leaves.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Helps_of_a_clan_that_was_left_count_once_and_nobody_helps_with_what_an_ad_has_finished(bool isHeardOf)
    {
        // One ad takes off 600 minutes, which is ten hours and more than the five that a chest
        // needs, so a single ad finishes it.
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["ads_speed_up_crate"] = """{"MaxAdsPerCrate": {"AdsDefault": {"BronzeToolbox": 1}}, "Minutes": {"AdsDefault": {"BronzeToolbox": 600}}}""" } };
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        Change(account => Begin(account, 1));
        Wait(client.RequestChestHelp(1));
        // Bob's help is complete on the server while the client has not run a frame. The client
        // hears of it before leaving in one case, and has to learn of it while leaving in the
        // other.
        Overtake(IChestHelps.Over(bob).SendHelpToAll());
        if (isHeardOf)
            Until(() => Cache.Helps.Own?.HelpsReceived == 1);

        var clanId = Cache.ClanId;
        Wait(client.LeaveClan());
        // The hour that Bob gave outlasts the membership: five hours less one, whether or not the
        // client knew of the help in time.
        Until(() => Caches.ChestCache.MatchChests[1].GetRemainingTime(Now) == 4 * Hour);
        Wait(client.ApplyForClan(clanId));
        Wait(client.RequestChestHelp(1));
        Agree();
        // Asking again after the return must not apply the earlier help a second time, which would
        // leave three hours.
        Assert.Equal(4 * Hour, Caches.ChestCache.MatchChests[1].GetRemainingTime(Now));

        Change(bobId, account => Begin(account, 0));
        Wait((Task)IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        Until(() => Cache.Helps.Eligible.Count == 1);
        Wait((Task)IAds.Over(bob).StartWatchingAd());
        Wait((Task)IAds.Over(bob).SpeedUpCrateUsingAds(new AdsSpeedUpCrateArgs { Slot = 0 }));
        // The ad has finished Bob's chest, so his request must vanish from the client's list
        // although nobody helped.
        Until(() => Cache.Helps.Eligible.Count == 0);

        void Begin(PlayerAccount account, int slot)
        {
            account.Chests.Data.MatchChests[slot] = new DataChest { Type = "chest_1", AdsLeft = 1 };
            ChestRules.StartUnlocking(account, slot, Now);
        }
    }

    [Fact]
    public void Members_share_in_purchases_on_both_sides()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        // The purchases are fetched while there are none, so the package awaited below reaches the
        // client without another request from the test.
        Wait(client.GetClanPurchases(0));
        Buy(bobId);
        Until(() => Cache.Packages.All.Count == 1);
        Assert.False(Cache.Packages.CanClaim(Cache.Packages.All[0]));
        Change(static account => account.Wallet.SetClanTickets(3));
        Wait(client.CollectClanPurchase(Cache.Packages.All[0].Id));
        // A claim costs 2 tickets, so 1 of the 3 is left.
        Assert.Equal((1, true), (Caches.PlayerCache.ClanTickets, Cache.Packages.All[0].Claimed));

        Buy(Account.Player.Data.Id);
        Until(() => Cache.Packages.All.Count == 2);
        Change(bobId, static account => account.Wallet.SetClanTickets(2));
        var gold = Caches.PlayerCache.Gold;
        Wait(IClanPackages.Over(bob).ClaimClanPurchase(new DefaultArgs { Parameter = Cache.Packages.All.Single(Cache.Packages.IsOwn).Id }));
        // The player earns 7 gold here as the buyer, because Bob claims from his package.
        // GemsWonRecently is 7 and not 14, so it leaves out what the player got earlier by
        // claiming from Bob's.
        Until(() => Caches.PlayerCache.Gold == gold + 7);
        Assert.Equal(7, Cache.Packages.GemsWonRecently);
        Agree();
    }

    /// <summary>Three players tap at the same moment, but only two can help or claim.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_too_late_gives_back_what_he_has_seen_and_stays(bool helpsAll)
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        (ClientConnection Mate, string Id)[] mates = [JoinToo(), JoinToo()];
        Change(bobId, account =>
        {
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        });
        Wait((Task)IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        Buy(bobId);
        Wait(client.GetClanPurchases(0));
        Wait(client.GetChestHelps());
        Change(static account => account.Wallet.SetClanTickets(5));
        var (help, package, gold) = (Assert.Single(Cache.Helps.Eligible).Id, Assert.Single(Cache.Packages.All).Id, Caches.PlayerCache.Gold);
        foreach (var (mate, id) in mates)
        {
            Change(id, static account => account.Wallet.SetClanTickets(5));
            // The two mates take both help slots and both shares on the server before the client
            // runs another frame, so it still offers the help and the package.
            Overtake(IChestHelps.Over(mate).SendHelp(new DefaultArgs { Parameter = help }), IClanPackages.Over(mate).ClaimClanPurchase(new DefaultArgs { Parameter = package }));
        }

        // With one eligible request, helping everybody and helping with that request earn the same
        // 5 gold, so both cases share the sums below.
        Task[] late = [helpsAll ? client.HelpAllClanmates() : client.GiveChestHelp(help), client.CollectClanPurchase(package)];
        // The client pays out at once, 5 for the help and 7 for the package, before the server has
        // refused either.
        Assert.Equal(gold + 5 + 7, Caches.PlayerCache.Gold);
        foreach (var request in late)
            Until(() => request.IsCompleted);

        Assert.All(late, static request => Assert.True(request.IsFaulted));
        // The refusals take back the 12 gold. The connection must survive them, and the help count
        // and the list of packages must come to zero as well.
        Until(() => Caches.PlayerCache.Gold == gold);
        Assert.True(Runtime.Get<IMetagameClient>().IsConnected);
        Until(() => Cache.PlayerInfo.Helps == 0 && Cache.Packages.All.Count == 0);
        Agree();

        (ClientConnection, string) JoinToo()
        {
            var (mate, welcome) = Meet();
            Wait(IClans.Over(mate).ApplyForClan(new ClanApplicationArgs { ClanId = Cache.ClanId }));
            return (mate, welcome.DataPlayer.Id);
        }
    }

    [Fact]
    public void Who_is_too_late_has_what_he_had_and_sees_what_is_left()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        // Two rivals are enough to use up both the help slots and the shares.
        string[] rivals = [Follow(), Follow()];
        foreach (var rival in rivals)
            Change(rival, static account => account.Wallet.SetClanTickets(2));

        Change(static account => account.Wallet.SetClanTickets(2));
        Wait(client.GetClanPurchases(0));
        Buy(bobId);
        Change(bobId, account =>
        {
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        });
        Wait((Task)IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        Until(() => Cache is { Packages.All.Count: 1, Helps.Eligible.Count: 1 });
        var (share, help) = (new DefaultArgs { Parameter = Cache.Packages.All[0].Id }, new DefaultArgs { Parameter = Cache.Helps.Eligible[0].Id });
        var gold = Caches.PlayerCache.Gold;

        // The client has not heard yet that the rivals were faster.
        foreach (var rival in rivals)
        {
            Act(rival, visit => new ClanPackageHandler(visit).ClaimClanPurchase(share));
            Act(rival, visit => new ChestHelpHandler(visit).SendHelp(help));
        }

        Task[] late = [client.CollectClanPurchase(share.Parameter), client.GiveChestHelp(help.Parameter)];
        // The client has counted 7 and 5 gold and spent its 2 tickets without waiting. After the
        // refusals it must have the old gold and the 2 tickets again.
        Assert.Equal((gold + 7 + 5, 0), (Caches.PlayerCache.Gold, Caches.PlayerCache.ClanTickets));
        Until(() => Array.TrueForAll(late, static request => request.IsFaulted));
        Until(() => (Caches.PlayerCache.Gold, Caches.PlayerCache.ClanTickets) == (gold, 2) && Cache is { Packages.All.Count: 0, Helps.Eligible.Count: 0 });
        Agree();

        string Follow()
        {
            var (player, welcome) = Meet();
            Wait(IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = Cache.ClanId }));
            return welcome.DataPlayer.Id;
        }

        // Runs a handler as the given player inside a server transaction. It blocks with the
        // task's own Wait instead of the test's helper, so no frame runs in between and the client
        // stays unaware.
        void Act(string playerId, Func<Visit, Task> act) => Server.Do(transaction =>
        {
            act(new Visit(transaction, transaction.Find(playerId)!)).Wait();
            return true;
        }).Wait();
    }

    /// <summary>
    /// The client never asks for the purchases in this test. The buyer's 7 gold must therefore
    /// arrive without a package list to match it with.
    /// </summary>
    [Fact]
    public void A_buyer_has_his_part_also_before_he_looks_at_the_purchases()
    {
        Login();
        var (bob, bobId) = Join(Runtime.Get<MetagameClanClient>());
        Buy(Account.Player.Data.Id);
        Change(bobId, static account => account.Wallet.SetClanTickets(2));
        var gold = Caches.PlayerCache.Gold;
        var purchase = Assert.Single(Wait(IClanPackages.Over(bob).GetClanPurchases(new GetClanPurchasesArgs())).ClanPurchases);
        Wait(IClanPackages.Over(bob).ClaimClanPurchase(new DefaultArgs { Parameter = purchase.Id }));
        Until(() => Caches.PlayerCache.Gold == gold + 7);
        Agree();
    }

    [Fact]
    public void Who_comes_to_a_clan_sees_who_waits_for_help_and_what_there_is_to_share()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        var clanId = Cache.ClanId;
        // The client is outside the clan while Bob buys and asks for help, so it can learn of both
        // only through joining again.
        Wait(client.LeaveClan());
        Buy(bobId);
        Change(bobId, account =>
        {
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        });
        Wait(IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        Assert.True(Wait(client.ApplyForClan(clanId)));
        Until(() => Cache is { Helps.Eligible.Count: 1, Packages.All.Count: 1 });
    }

    [Fact]
    public void Who_is_thrown_out_hears_of_it_and_can_join_again()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        // The request changes the server and the next line the cache. Bob has to rise above member
        // before the founder leaves.
        Wait(Clans.PromoteMember(new DefaultArgs { Parameter = bobId }));
        Cache.PromoteClanMember(bobId);
        Assert.True(Cache.GetMemberById(bobId)!.IsOfficer);
        var clanId = Cache.ClanId;
        Wait(client.LeaveClan());
        Assert.Equal((false, false, "member"), (Cache.HasClan, Cache.KickedFromClan, Cache.PlayerInfo.Rank));
        Assert.True(Wait(client.ApplyForClan(clanId)));
        Until(() => Cache.HasDetailedInfo);
        // The target of 3 leaves room for a higher score, so 1 shows that founding a clan and
        // joining it again did not both count.
        Assert.Equal(1, Caches.MissionsCache.DailyMissions.Max(static mission => mission.Score));
        Assert.Equal([bobId, Account.Player.Data.Id], Cache.ClanMembers.Select(static member => member.Id));
        // The config lets only the owner remove members, so this also relies on the clan having
        // passed to Bob when the founder left.
        Wait(IClans.Over(bob).RemoveMember(new DefaultArgs { Parameter = Account.Player.Data.Id }));
        Until(() => Cache.KickedFromClan);
        Assert.False(Cache.HasClan);

        // The home screen sends these requests by itself, perhaps before it learns that the player was removed.
        Wait(client.GetChestHelps());
        Wait(client.GetClanPurchases(0));
        var refused = client.CreateClan(new ClanCreationArgs { Name = "?" });
        // The request is meant to fail, so the test polls for its end and then looks at the
        // exception.
        Until(() => refused.IsCompleted);
        Assert.IsType<RequestException>(refused.Exception!.InnerException);
        Agree();
    }

    /// <summary>The chat reports a member's removal also to the player who has removed him.</summary>
    [Fact]
    public void Who_is_gone_already_can_be_removed_again()
    {
        Login();
        var (_, bobId) = Join(Runtime.Get<MetagameClanClient>());
        Cache.RemoveMember(bobId);
        Cache.RemoveMember(bobId);
        // The second removal finds nobody and must leave the list alone, with the founder as the
        // one member.
        Assert.Single(Cache.ClanMembers);
    }

    /// <summary>This device hears of a change on another one when it removes a member.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_hands_over_the_clan_is_an_officer_on_both_sides(bool isThisDevice)
    {
        // The owner may now promote officers too, so two promotions take Bob from member to
        // officer to owner. The former owner becomes an officer, who needs the right to remove
        // members for the other half of this test.
        Config.ConfigClan.Rank.Permissions["owner"].Promote.Add("officer");
        Config.ConfigClan.Rank.Permissions["officer"] = new ConfigClanPermissions { Remove = { "member" } };
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (_, bobId) = Join(client);
        for (var i = 0; i < 2; i++)
        {
            Wait(Clans.PromoteMember(new DefaultArgs { Parameter = bobId }));
            if (isThisDevice)
                Cache.PromoteClanMember(bobId);
        }

        // The cache has not been told of the promotions here. Removing a third member has to bring
        // it the new ranks.
        if (!isThisDevice)
        {
            var (cid, welcome) = Meet();
            Wait(IClans.Over(cid).ApplyForClan(new ClanApplicationArgs { ClanId = Cache.ClanId }));
            Wait(client.RemoveMember(welcome.DataPlayer.Id));
        }

        // The ranks are taken before GetClan fetches them anew, so the comparison holds what the
        // client worked out against what the server says.
        var shown = FindRanks();
        Assert.Contains((bobId, "owner"), shown);
        Wait(client.GetClan(Cache.ClanId));
        Assert.Equal(FindRanks(), shown);

        (string Id, string Rank)[] FindRanks() => [.. Cache.ClanMembers.Select(static member => (member.Id, member.Rank))];
    }

    /// <summary>This device still shows the clan when it logs in again.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_left_on_another_device_was_not_thrown_out(bool isThrownOut)
    {
        // Lets Bob as an officer throw out the founder, who is still the owner.
        Config.ConfigClan.Rank.Permissions["officer"] = new ConfigClanPermissions { Remove = { "owner" } };
        Login();
        var (bob, bobId) = Join(Runtime.Get<MetagameClanClient>());
        Wait(Clans.PromoteMember(new DefaultArgs { Parameter = bobId }));
        var self = Account.Player.Data.Id;
        // A second connection with the same token stands for the player's other device. Removing
        // himself there is leaving, whereas the same request from Bob is throwing him out.
        var other = Connect();
        Wait(ILogin.Over(other).Authenticate(new AuthenticatePlayerArgs { AccessToken = Token }));
        Wait(IClans.Over(isThrownOut ? bob : other).RemoveMember(new DefaultArgs { Parameter = self }));
        Assert.True(Cache.HasClan);
        LogInAgain();
        Assert.Equal((false, isThrownOut), (Cache.HasClan, Cache.KickedFromClan));
        // A second login must neither lose the news that the player was thrown out nor invent it
        // for one who left by himself.
        LogInAgain();
        Assert.Equal(isThrownOut, Cache.KickedFromClan);
    }

    [Fact]
    public void Both_sides_come_to_the_same_whoever_helps_whom()
    {
        // The fixed seed makes each run draw the same actions, so a failure can be repeated.
        var random = new RandomSource(3);
        Login();
        using var client = new MetagameClanClient();
        var (bob, bobId) = Join(client);
        Wait(client.GetClanPurchases(0));
        Change(static account => account.Wallet.SetClanTickets(50));
        Change(bobId, static account => account.Wallet.SetClanTickets(50));
        // Each round draws one action, refreshes the clan, compares both sides and waits less than
        // half an hour. With about 15 minutes on average, 400 rounds span some 100 hours, long
        // enough for chests to open and packages to expire many times. A guarded case whose
        // condition fails does nothing in that round.
        for (var i = 0; i < 400; i++)
        {
            switch (random.Next(9))
            {
                case 0:
                    Change(Unlock);
                    break;
                case 1:
                    Change(bobId, Unlock);
                    break;
                case 2:
                    Wait(client.RequestChestHelp(0));
                    break;
                case 3:
                    Wait((Task)IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
                    break;
                // The continuation swallows the refusal, so the round goes on either way.
                case 4:
                    // The server refuses if nobody needs help.
                    Wait(IChestHelps.Over(bob).SendHelpToAll().ContinueWith(static _ => { }));
                    break;
                case 5 when Cache.Helps.Eligible.Count > 0:
                    Wait(client.HelpAllClanmates());
                    break;
                case 6:
                    Buy(random.Next(2) == 0 ? bobId : Account.Player.Data.Id);
                    break;
                case 7 when Cache.Packages.All.FirstOrDefault(Cache.Packages.CanClaim) is { } package:
                    Wait(client.CollectClanPurchase(package.Id));
                    break;
                case 8 when Cache.Packages.All.FirstOrDefault(Cache.Packages.IsOwn) is { } own:
                    Wait((Task)IClanPackages.Over(bob).ClaimClanPurchase(new DefaultArgs { Parameter = own.Id }));
                    break;
            }

            // Pushes about the others' actions arrive before the answer to this request.
            Wait(client.GetClan(Cache.ClanId));
            Agree();
            Wait(seconds: random.Next(Hour / 2));
        }

        // Guards against a run that agrees because hardly anything happened. Both players need at
        // least five helps. Starting from 50 tickets at 2 a claim, two claims leave 46, which is
        // too many, and a third leaves 44. The message shows the three values.
        Assert.True(Math.Min(Cache.PlayerInfo.Helps, Cache.GetMemberById(bobId)!.Helps) > 4 && Caches.PlayerCache.ClanTickets < 45, $"{Cache.PlayerInfo.Helps} {Cache.GetMemberById(bobId)!.Helps} {Caches.PlayerCache.ClanTickets}");

        // Leaves a chest that is still opening alone, since replacing it would throw away the
        // helps it received. Otherwise slot 0 gets a new chest, even if a finished one is still
        // there.
        void Unlock(PlayerAccount account)
        {
            if (ChestRules.FindUnlocking(account, Now) != null)
                return;

            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        }
    }

    /// <summary>Waits without running a frame, so that the client does not hear of the requests' effects yet.</summary>
    private static void Overtake(params Task[] requests) => Task.WaitAll(requests);

    /// <summary>
    /// The "soft" currency is what the tests read back as PlayerCache.Gold.
    /// </summary>
    private static Reward Gold(uint amount) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = amount };

    /// <summary>Founds a clan, which another player joins at once.</summary>
    private (ClientConnection Other, string OtherId) Join(MetagameClanClient client)
    {
        // Covers the CreateClanPrice of 20.
        Change(static account => account.Wallet.EarnGold(20));
        // AutoApprove makes Bob a member as soon as he applies, so no approval step is needed. The
        // client then fetches the clan again to see both members.
        Wait(client.CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true }));
        var (bob, welcome) = Meet();
        Wait(IClans.Over(bob).ApplyForClan(new ClanApplicationArgs { ClanId = Cache.ClanId }));
        Wait(client.GetClan(Cache.ClanId));
        Assert.Equal(2, Cache.ClanMembers.Count);
        return (bob, welcome.DataPlayer.Id);
    }

    /// <summary>
    /// Hands an order to the server's handler directly, without a store. The product "gems" must
    /// match a key in the purchase schemas, and the player must exist.
    /// </summary>
    private void Buy(string playerId) => Do(transaction => new ClanPackageHandler(new Visit(transaction, transaction.Find(playerId)!)).Reward(new StoreOrder("1", "gems", 100, "")));

    /// <summary>
    /// Changes an account on the server by player id, which is how the tests prepare players who
    /// have no caches of their own.
    /// </summary>
    private void Change(string playerId, Action<PlayerAccount> change) => Do(transaction => change(transaction.Find(playerId)!.Account));

    /// <summary>
    /// Server.Do takes a function with a result, so an action is wrapped in one, and the test waits
    /// until it has run.
    /// </summary>
    private void Do(Action<Transaction> act) => Wait(Server.Do(transaction =>
    {
        act(transaction);
        return true;
    }));
}
