using Protos;

namespace Backend.Tests.Items;

public sealed class MedKitTests : ServerTest
{
    public MedKitTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague(), new ConfigLeague()]);
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["consumables_health_kit"] = "true" } };
    }

    [Theory]
    [InlineData(3, 2, 85)]
    [InlineData(3, 9, 65)]
    [InlineData(2, 2, 100)] // not for sale
    public async Task Med_kits_bought_in_a_match_cost_what_the_server_asks(uint league, int count, int gemsLeft)
    {
        var ann = await Login();
        await ann.Change(account =>
        {
            account.Player.Data.League = league;
            account.Wallet.EarnGems(100 - account.Wallet.Gems);
        });

        await Finish(ann, new PlayerExitArgs { ConsumablesPurchases = { Enumerable.Repeat(new ConsumablesPurchase { GemCost = 1 }, count) } });

        Assert.Equal(gemsLeft, await ann.Look(static account => account.Wallet.Gems));
    }
}
