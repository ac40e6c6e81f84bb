/*
 * Finishes and starts matches to check that med kits are charged at the server's price and that a
 * match hears of no more gems than it can take.
 */
using Protos;

namespace Backend.Tests.Items;

public sealed class MedKitTests : ServerTest
{
    public MedKitTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague(), new ConfigLeague()]);
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["consumables_health_kit"] = "true" } };
    }

    /// <summary>
    /// The client claims a cost of 1 per kit, which is ignored: two kits cost 100 - 85 = 15, and
    /// three cost 20 + 15 = 35. Nine cost 35 too, so the charge stops there. The balance may fall
    /// below zero.
    /// </summary>
    [Theory]
    [InlineData(3, 2, 100, 85)]
    [InlineData(3, 9, 100, 65)]
    [InlineData(3, 3, 20, -15)] // the player has spent the gems elsewhere during the match
    [InlineData(2, 2, 100, 100)] // not for sale
    public async Task Med_kits_bought_in_a_match_cost_what_the_server_asks(uint league, int count, int gems, int gemsLeft)
    {
        var ann = await Login();
        await ann.Change(account =>
        {
            account.Player.Data.League = league;
            // Earning the difference makes the balance exactly gems, whatever the login gave.
            account.Wallet.EarnGems(gems - account.Wallet.Gems);
        });

        await Finish(ann, new PlayerExitArgs { ConsumablesPurchases = { Enumerable.Repeat(new ConsumablesPurchase { GemCost = 1 }, count) } });

        Assert.Equal(gemsLeft, await ann.Look(static account => account.Wallet.Gems));
    }

    /// <summary>
    /// 35 is also the highest charge for kits above, so 9000 gems are reported as 35.
    /// </summary>
    [Theory]
    [InlineData(12, 12)]
    [InlineData(9000, 35)]
    public async Task A_match_learns_only_of_gems_that_can_be_spent_there(int gems, int told)
    {
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } } } };
        var ann = await Login();
        await ann.Change(account => account.Wallet.EarnGems(gems - account.Wallet.Gems));
        Assert.Equal(told, (await FindMatch(ann)).GemBalance);
    }
}
