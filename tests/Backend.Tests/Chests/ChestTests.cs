/*
 * Tests chests: those won in matches, the free ones and the bought ones. The constructor fixes
 * opening times and the price of impatience, and a test may set _plans to decide which chests
 * matches bring. Chests are won through Finish and opened through IChests, while Wait moves the
 * clock and Look compares gold and gems. The data lie in a temporary file, so that a test can stop
 * the server and go on with a new one.
 */
using Backend.Chests;
using Backend.Hosting;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Chests;

public sealed class ChestTests : ServerTest
{
    private const int Hour = 3600;

    private readonly string _file = Path.GetTempFileName();
    private ChestPlan[] _plans = [];

    public ChestTests()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["paid_re_roll_chest"] = "true" } };
        // One gem buys 360 seconds, so a chest_1 of one hour costs 10 gems at once. A match that
        // brings 12 units exceeds the 10 needed and yields a chest.
        Config.ConfigChest = new ConfigChest
        {
            SecondsPerHard = 360,
            ConfigMatchChests = new ConfigMatchChestGlobal { UnitsToGain = 10 },
            Groups = { ["default"] = new ConfigChestGroup { Types_ = { ["chest_0"] = Chest(4), ["chest_1"] = Chest(1), ["chest_2"] = Chest(3) } } },
        };
    }

    protected override string File => _file;

    public override async ValueTask DisposeAsync()
    {
        // The server has to stop before its files can go. The pattern also catches files whose
        // names merely begin with that of the temporary one.
        await base.DisposeAsync();
        // Needs the full name System.IO.File below, because the property File hides the class
        // here.
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(_file)!, $"{Path.GetFileName(_file)}*"))
            System.IO.File.Delete(file);
    }

    [Fact]
    public async Task What_was_drawn_and_not_kept_is_still_in_the_chest_after_a_restart()
    {
        var ann = await Login();
        await ann.Change(AllowSecondDraws);
        await Finish(ann, new PlayerExitArgs { ChestUnits = 12, ReceiveChest = true });
        var (gold, gems) = await Look(ann);

        var opened = await IChests.Over(ann).OpenMatchChest(new OpenChestArgs { Gems = 10 });
        // The gems are taken at the opening, but the gold waits until the player keeps the draw.
        Assert.Equal((gold, gems - 10), await Look(ann));

        await Stop();
        ann = await Login(ann.Welcome.Token);
        // Offers no gems this time: the chest was paid for before the restart, and the same
        // rewards must come back without a second payment.
        var again = await IChests.Over(ann).OpenMatchChest(new OpenChestArgs());
        Assert.Equal(opened.Rewards, again.Rewards);
        Assert.Equal((gold, gems - 10), await Look(ann));

        var drawn = await IChests.Over(ann).ReRollMatchChest(new OpenChestArgs());
        Assert.NotEqual(opened.Rewards, drawn.Rewards);
        var kept = await IChests.Over(ann).CommitMatchChestChanges(new OpenChestArgs());
        Assert.Equal(drawn.Rewards, kept.Rewards);
        // The opening cost 10 gems and the second draw 3, together 13. Gold comes from the draw
        // that was kept, not from the first.
        Assert.Equal((gold + (int)Assert.Single(kept.Rewards).Amount, gems - 13), await Look(ann));

        await Refuses(() => IChests.Over(ann).CommitMatchChestChanges(new OpenChestArgs()));
    }

    [Theory]
    [InlineData(0, 9, false)]
    [InlineData(0, 10, true)]
    [InlineData(0, -10, false)]
    [InlineData(0, 41, false)] // more than the player has
    [InlineData(1, 0, false)] // an empty slot
    [InlineData(7, 0, false)]
    public async Task Who_does_not_wait_pays(int slot, int gems, bool isOpened)
    {
        var ann = await Login();
        await Finish(ann, new PlayerExitArgs { ChestUnits = 12, ReceiveChest = true });
        var (gold, had) = await Look(ann);

        // The request is already under way here, and both branches below await this same task, so
        // the chest is asked for once.
        var opening = IChests.Over(ann).OpenMatchChest(new OpenChestArgs { Slot = slot, Gems = gems });
        if (!isOpened)
        {
            await Refuses(() => opening);
            Assert.Equal((gold, had), await Look(ann));
            return;
        }

        // Without second draws there is nothing to decide, so the gold arrives with the opening
        // itself.
        Assert.Equal((gold + (int)(await opening).Rewards[0].Amount, had - gems), await Look(ann));
    }

    [Fact]
    public async Task The_price_may_fall_while_the_request_is_on_its_way_and_is_nothing_in_the_end()
    {
        var ann = await Login();
        await Finish(ann, new PlayerExitArgs { ChestUnits = 12, ReceiveChest = true });
        await IChests.Over(ann).StartUnlocking(new StartUnlockingChestArgs());

        Wait(Hour / 2);
        // Half an hour is left, 1800 / 360 = 5 gems, so 4 are too few.
        await Refuses(() => IChests.Over(ann).OpenMatchChest(new OpenChestArgs { Gems = 4 }));
        Wait(Hour / 2 - 3);
        // With 3 seconds to go the chest opens for nothing. The answer still lists four places,
        // although the chest has left its own.
        Assert.Equal(4, (await IChests.Over(ann).OpenMatchChest(new OpenChestArgs())).MatchChests.Count);
    }

    [Fact]
    public async Task A_free_chest_opens_when_its_time_has_come_and_a_bought_one_once()
    {
        var ann = await Login();
        await ann.Change(static account => ShopChestRules.Add(account, "chest_2", 1));
        var chests = IChests.Over(ann);

        // Two free chests are in stock at first; the third has to wait the four hours of its type.
        await chests.OpenFreeChest();
        await chests.OpenFreeChest();
        await Refuses(() => chests.OpenFreeChest());

        // The client's countdown began with the tap, a little before the server's.
        Wait(4 * Hour - 1);
        await chests.OpenFreeChest();

        await chests.OpenShopChest(new OpenChestArgs { ChestId = "chest_2" });
        await Refuses(() => chests.OpenShopChest(new OpenChestArgs { ChestId = "chest_2" }));
    }

    [Fact]
    public async Task The_first_chests_open_sooner_and_then_the_others_take_turns()
    {
        // Must be set before Login, as Configure hands it to the server.
        _plans = [new ChestPlan { First = { new PlannedChest { Type = "chest_1", Seconds = 60 } }, Then = { new PlannedChest { Type = "chest_2" }, new PlannedChest { Type = "chest_1" } } }];
        var ann = await Login();
        for (var i = 0; i < 4; i++)
            await Finish(ann, new PlayerExitArgs { ChestUnits = 12, ReceiveChest = true });

        // The first chest takes its 60 seconds from the plan. The later ones name no time and use
        // that of their type, 3 hours or 1, and after the last entry of Then the turn goes back to
        // its start.
        Assert.Equal(
            [("chest_1", 60), ("chest_2", 3 * Hour), ("chest_1", Hour), ("chest_2", 3 * Hour)],
            await ann.Look(static account => ChestRules.GetMatchChests(account).Select(static chest => (chest.Type, (int)chest.TotalSecondsToOpen)).ToArray()));
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = _plans };

    private static ConfigChestType Chest(uint hours) => new() { SecondsToOpen = hours * Hour, Soft = { new ConfigChestCurrencyInterval { Min = 1000, Max = 9000 } } };

    /// <summary>
    /// Prices another draw from a chest_1 at 3 gems, the base value times the multiplier 1.
    /// </summary>
    private static void AllowSecondDraws(PlayerAccount account) => account.Get<LiveopsPromos>().Replace(new LiveopsPromos
    {
        RerollInstance = new ReRollSpec { ChestData = { ["default"] = new ChestDataDictionary { Data = { ["chest_1"] = new ChestData { BaseValue = 3, LeagueMultiplier = { 1 } } } } } },
    });

    private static Task<(int Gold, int Gems)> Look(TestPlayer player) => player.Look(static account => (account.Wallet.Gold, account.Wallet.Gems));
}
