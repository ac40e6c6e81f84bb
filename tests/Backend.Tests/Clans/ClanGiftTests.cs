/*
 * Checks what clan members do for each other: helping a chest open sooner, and claiming a share of
 * a package that one of them bought. Every player made by Join enters the same clan, through the
 * same calls a game client uses, and the order of joining decides who founds it. Chests, tickets
 * and purchases are instead put straight into the accounts. The expected times and sums follow
 * from the constructor's configuration: a chest takes three hours, two helps take off one hour
 * each, a helper gets 5 gold and a claim costs 2 tickets.
 */
using Backend.Shop;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Clans;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Clans;

public sealed class ClanGiftTests : ServerTest
{
    private const int Hour = 3600;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("clans");

    public ClanGiftTests()
    {
        Config.ConfigChest = new ConfigChest { Groups = { ["default"] = new ConfigChestGroup { Types_ = { ["chest_1"] = new ConfigChestType { SecondsToOpen = 3 * Hour } } } } };
        Config.ConfigClan = new ConfigClan
        {
            Capacity = 5,
            ChestSpeedUp = new ChestSpeedUpConfig { ChestConfigs = { ["chest_1"] = new ChestTypeSpeedUpConfig { HelpSlots = 2, SecondsReducedPerHelp = Hour, Reward = { Gold(5) } } } },
            Purchase = new ConfigClanPurchase { Schemas = { ["gems"] = new ConfigClanPurchaseSchema { Tickets = 3, Amount = 1, Cost = 2, Expiration = Hour, Rewards = { Gold(7) } } } },
        };
    }

    /// <summary>
    /// Kept on disk so that accounts and clans outlast a Stop in the middle of a test.
    /// </summary>
    protected override string File => Path.Combine(_folder.FullName, "accounts.db");

    public override async ValueTask DisposeAsync()
    {
        // The server is stopped first because its database lies in the folder that is then
        // deleted.
        await base.DisposeAsync();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public async Task A_help_shortens_the_timer_and_pays_the_helper_for_good()
    {
        var (ann, bob, cid, dan) = (await Join(), await Join(), await Join(), await Join());
        // There is no chest being unlocked yet, so there is nothing to ask help for.
        await Refuses(() => IChestHelps.Over(ann).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        await Unlock(ann);
        await IChestHelps.Over(ann).RequestHelp(new RequestChestHelpArgs { Slot = 0 });
        // The chest already has an open request.
        await Refuses(() => IChestHelps.Over(ann).RequestHelp(new RequestChestHelpArgs { Slot = 0 }));
        var request = Assert.Single((await IChestHelps.Over(bob).GetRequests()).Requests);
        // Nobody can help himself, and below nobody can help the same request twice.
        await Refuses(() => Help(ann, request));
        await Help(bob, request);
        await Refuses(() => Help(bob, request));
        // The last update Ann heard is the one caused by Bob's help: three hours less one.
        Assert.Equal((1, (ulong)(Now + 2 * Hour)), ((await ann.Hear(IChestHelps.Updated))[^1].HelpsReceived, (await ann.Hear(IChestHelps.Updated))[^1].ExpiresAt));
        // Cid's help fills the second of two slots, so Dan comes too late.
        await IChestHelps.Over(cid).SendHelpToAll();
        await Refuses(() => Help(dan, request));

        // From here on all is read back from the file. The old connections are gone, so each
        // player logs in again with his token.
        await Stop();
        // Two helps have taken two of the three hours.
        Assert.Equal((ulong)(Now + Hour), (await Login(ann.Welcome.Token)).Welcome.DataPlayerChests.MatchChests[0].UnlockTimestamp);
        bob = await Login(bob.Welcome.Token);
        // Both started with the same gold and Dan never helped, so the difference is the reward
        // for one help. Dan's figure is from his first login.
        Assert.Equal(5u, bob.Welcome.DataPlayer.Gold - dan.Welcome.DataPlayer.Gold);
        // Bob joined second, so he is at index 1.
        Assert.Equal(1, (await IClans.Over(bob).GetClan(new DefaultArgs { Parameter = bob.Welcome.DataClan.Id })).Members[1].CurrentWeekHelps);
        // The last hour runs out; a chest that is ready needs no help and its request is no longer
        // listed.
        Wait(Hour);
        Assert.Empty((await IChestHelps.Over(dan = await Login(dan.Welcome.Token)).GetRequests()).Requests);
    }

    [Fact]
    public async Task Nobody_gets_more_help_by_leaving_his_clan()
    {
        // Bob comes first and founds the clan, so that it lives on while Ann is out of it.
        var (bob, ann, cid, dan) = (await Join(), await Join(), await Join(), await Join());
        await Unlock(ann);
        await IChestHelps.Over(ann).RequestHelp(new RequestChestHelpArgs());
        await Help(bob, Assert.Single((await IChestHelps.Over(bob).GetRequests()).Requests));

        // Naming oneself in RemoveMember means leaving.
        await IClans.Over(ann).RemoveMember(new DefaultArgs { Parameter = ann.Id });
        await Enter(ann);
        await IChestHelps.Over(ann).RequestHelp(new RequestChestHelpArgs());
        var request = Assert.Single((await IChestHelps.Over(bob).GetRequests()).Requests);
        // The request Bob was told of must equal the one he gets by asking.
        Assert.Equal(request, (await bob.Hear(IChestHelps.Updated))[^1]);
        // Bob's help before Ann left still counts: he cannot help again, and Cid's help is the
        // second and last, which leaves no slot for Dan.
        await Refuses(() => Help(bob, request));
        await Help(cid, request);
        await Refuses(() => Help(dan, request));

        // A request for another chest in the same slot can be helped again.
        Wait(Hour);
        // Two helps have cut three hours to one, which has now passed, so the chest opens and its
        // slot is free for a new one.
        await IChests.Over(ann).OpenMatchChest(new OpenChestArgs());
        await Unlock(ann);
        await IChestHelps.Over(ann).RequestHelp(new RequestChestHelpArgs());
        await Help(bob, Assert.Single((await IChestHelps.Over(bob).GetRequests()).Requests));
    }

    [Fact]
    public async Task Members_share_in_what_one_has_bought()
    {
        var (ann, bob, cid) = (await Join(), await Join(), await Join());
        // Set before the purchase, since the package names its buyer when it is announced.
        await IAnonymity.Over(ann).UpdateAnonymousPurchases(new DefaultBoolArgs { Parameter = true });
        await Server.Do(transaction =>
        {
            // Calls the reward step directly, as if the store had confirmed the order.
            new Backend.Clans.ClanPackageHandler(new Backend.Hosting.Visit(transaction, transaction.Find(ann.Id)!)).Reward(new StoreOrder("1", "gems", 100, ""));
            return true;
        });
        var package = Assert.Single(await bob.Hear(IClanPackages.Created));
        // The other members see Nobody as the buyer, while Ann herself sees her own id.
        Assert.Equal((IClanPackages.Nobody, ann.Id), (package.PurchaserId, Assert.Single(await ann.Hear(IClanPackages.Created)).PurchaserId));
        // Bob lacks the 2 tickets that a claim costs. He succeeds below once he has them.
        await Refuses(() => Claim(bob, package));
        foreach (var player in new[] { ann, bob, cid })
            await player.Change(static account => account.Wallet.SetClanTickets(2));

        // Ann has tickets now but cannot claim her own package.
        await Refuses(() => Claim(ann, package));
        var before = await Purse(ann);
        await Claim(bob, package);
        // Amount is 1, so Bob's claim was the only one to be had, although Cid could pay.
        await Refuses(() => Claim(cid, package));
        // It is the buyer's purse that is looked at: Bob's claim brings Ann 7 gold.
        Assert.Equal(before + 7, await Purse(ann));
        Assert.Equal(0, await bob.Look(static account => account.Wallet.ClanTickets));
        // The used-up package is no longer among the purchases but appears among the recent
        // claims.
        var purchases = await IClanPackages.Over(ann).GetClanPurchases(new GetClanPurchasesArgs { LastSeen = (ulong)Now - 1 });
        Assert.Empty(purchases.ClanPurchases);
        Assert.Equal(package.Id, Assert.Single(purchases.RecentClaims).Id);
    }

    private static Reward Gold(uint amount) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = amount };

    private static Task Help(TestPlayer player, ChestHelpRequest request) => IChestHelps.Over(player).SendHelp(new DefaultArgs { Parameter = request.Id });

    private static Task Claim(TestPlayer player, ClanPurchase package) => IClanPackages.Over(player).ClaimClanPurchase(new DefaultArgs { Parameter = package.Id });

    private static Task<int> Purse(TestPlayer player) => player.Look(static account => account.Wallet.Gold);

    /// <summary>Creates a new player in the only clan, which the first one founds.</summary>
    private async Task<TestPlayer> Join()
    {
        var player = await Login();
        await Enter(player);
        return player;
    }

    private static async Task Enter(TestPlayer player)
    {
        // Matches a list of exactly one clan. For the first player it is empty, so he founds the
        // clan, open to all, and later ones are let in at once.
        if ((await IClans.Over(player).RecommendClans(new RecommendClansArgs())).Clans is [var clan])
            await IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = clan.Id });
        else
            await IClans.Over(player).CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true });
    }

    /// <summary>Gives the player a chest that is being unlocked.</summary>
    private Task Unlock(TestPlayer player) => player.Change(account =>
    {
        // Overwrites slot 0, whatever was in it, with a chest three hours from opening, as
        // SecondsToOpen has it.
        account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1", UnlockTimestamp = (ulong)(Now + 3 * Hour) };
        account.Chests.Touch();
    });
}
