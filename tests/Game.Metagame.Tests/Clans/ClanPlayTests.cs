using Backend.Clans;
using Backend.Hosting;
using Backend.Shop;
using Backend.Storage;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Protos;

namespace Game.Metagame.Tests.Clans;

public sealed partial class ClanPlayTests : BothSidesTest
{
    private const int Hour = 3600;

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
        Assert.Equal(4 * Hour, Caches.ChestCache.MatchChests[1].GetRemainingTime(Now));

        Change(bobId, account =>
        {
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        });
        Wait(IChestHelps.Over(bob).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        Until(() => Cache.Helps.Eligible.Count == 1);
        var gold = Caches.PlayerCache.Gold;
        var list = client.GetChestHelps();
        var helping = client.GiveChestHelp(Cache.Helps.Eligible[0].Id);
        Assert.Equal((gold + 5, 0), (Caches.PlayerCache.Gold, Cache.Helps.Eligible.Count));
        Wait(helping);
        Wait(list);
        Assert.Equal([(true, false), (false, true)], Cache.Helps.All.Select(help => (help.PlayerId == Account.Player.Data.Id, help.Helped)));
        Agree();
    }

    [Fact]
    public void Members_share_in_purchases_on_both_sides()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        Wait(client.GetClanPurchases(0));
        Buy(bobId);
        Until(() => Cache.Packages.All.Count == 1);
        Assert.False(Cache.Packages.CanClaim(Cache.Packages.All[0]));
        Change(static account => account.Wallet.SetClanTickets(3));
        Wait(client.CollectClanPurchase(Cache.Packages.All[0].Id));
        Assert.Equal((1, true), (Caches.PlayerCache.ClanTickets, Cache.Packages.All[0].Claimed));

        Buy(Account.Player.Data.Id);
        Until(() => Cache.Packages.All.Count == 2);
        Change(bobId, static account => account.Wallet.SetClanTickets(2));
        var gold = Caches.PlayerCache.Gold;
        Wait(IClanPackages.Over(bob).ClaimClanPurchase(new DefaultArgs { Parameter = Cache.Packages.All.Single(Cache.Packages.IsOwn).Id }));
        Until(() => Caches.PlayerCache.Gold == gold + 7);
        Assert.Equal(7, Cache.Packages.GemsWonRecently);
        Agree();
    }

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
    public void Who_is_thrown_out_hears_of_it_and_can_join_again()
    {
        Login();
        var client = Runtime.Get<MetagameClanClient>();
        var (bob, bobId) = Join(client);
        Wait(Clans.PromoteMember(new DefaultArgs { Parameter = bobId }));
        Cache.PromoteClanMember(bobId);
        Assert.True(Cache.GetMemberById(bobId)!.IsOfficer);
        var clanId = Cache.ClanId;
        Wait(client.LeaveClan());
        Assert.Equal((false, false, "member"), (Cache.HasClan, Cache.KickedFromClan, Cache.PlayerInfo.Rank));
        Assert.True(Wait(client.ApplyForClan(clanId)));
        Until(() => Cache.HasDetailedInfo);
        Assert.Equal(1, Caches.MissionsCache.DailyMissions.Max(static mission => mission.Score));
        Assert.Equal([bobId, Account.Player.Data.Id], Cache.ClanMembers.Select(static member => member.Id));
        Wait(IClans.Over(bob).RemoveMember(new DefaultArgs { Parameter = Account.Player.Data.Id }));
        Until(() => Cache.KickedFromClan);
        Assert.False(Cache.HasClan);
        var refused = client.CreateClan(new ClanCreationArgs { Name = "?" });
        Until(() => refused.IsCompleted);
        Assert.IsType<RequestException>(refused.Exception!.InnerException);
        Agree();
    }

    [Fact]
    public void Both_sides_come_to_the_same_whoever_helps_whom()
    {
        var random = new RandomSource(3);
        Login();
        using var client = new MetagameClanClient();
        var (bob, bobId) = Join(client);
        Wait(client.GetClanPurchases(0));
        Change(static account => account.Wallet.SetClanTickets(50));
        Change(bobId, static account => account.Wallet.SetClanTickets(50));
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
                case 4:
                    Wait((Task)IChestHelps.Over(bob).SendHelpToAll());
                    break;
                case 5:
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

            // News of the others arrives before an answer.
            Wait(client.GetClan(Cache.ClanId));
            Agree();
            Wait(seconds: random.Next(Hour / 2));
        }

        Assert.True(Math.Min(Cache.PlayerInfo.Helps, Cache.GetMemberById(bobId)!.Helps) > 4 && Caches.PlayerCache.ClanTickets < 45, $"{Cache.PlayerInfo.Helps} {Cache.GetMemberById(bobId)!.Helps} {Caches.PlayerCache.ClanTickets}");

        void Unlock(PlayerAccount account)
        {
            if (ChestRules.FindUnlocking(account, Now) != null)
                return;

            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1" };
            ChestRules.StartUnlocking(account, 0, Now);
        }
    }

    private static Reward Gold(uint amount) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = amount };

    /// <summary>Founds a clan, in which there is another player at once.</summary>
    private (ClientConnection Other, string OtherId) Join(MetagameClanClient client)
    {
        Change(static account => account.Wallet.EarnGold(20));
        Wait(client.CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true }));
        var (bob, welcome) = Meet();
        Wait(IClans.Over(bob).ApplyForClan(new ClanApplicationArgs { ClanId = Cache.ClanId }));
        Wait(client.GetClan(Cache.ClanId));
        Assert.Equal(2, Cache.ClanMembers.Count);
        return (bob, welcome.DataPlayer.Id);
    }

    private void Buy(string playerId) => Do(transaction => new ClanPackageHandler(new Visit(transaction, transaction.Find(playerId)!)).Reward(new StoreOrder("1", "gems", 100, "")));

    private void Change(string playerId, Action<PlayerAccount> change) => Do(transaction => change(transaction.Find(playerId)!.Account));

    private void Do(Action<Transaction> act) => Wait(Server.Do(transaction =>
    {
        act(transaction);
        return true;
    }));
}
