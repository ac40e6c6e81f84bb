using Backend.Hosting;
using Game.Account.Ads;
using Game.Account.Cheats;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Cheats;

public sealed class CheatTests : ServerTest
{
    private bool _allowsCheats = true;

    [Fact]
    public async Task Only_servers_that_allow_cheats_give_presents()
    {
        var ann = await Login();
        var gold = await ann.Look(static account => account.Wallet.Gold);
        var rewards = (await ICheats.Over(ann).GiveMultipleRewards()).Rewards;
        Assert.Equal(gold + (int)rewards[0].Amount, await ann.Look(static account => account.Wallet.Gold));
        var treasure = new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 777 } } };
        var gems = await ann.Look(static account => account.Wallet.Gems);
        Assert.Equal(treasure, await ICheats.Over(ann).GiveRewards(treasure));
        Assert.Equal(gems + 777, await ann.Look(static account => account.Wallet.Gems));
        await ICheats.Over(ann).SetAdsSegment(new DefaultInt32Args { Parameter = (int)AdsSegment.AdsWhale });
        Assert.Equal((int)AdsSegment.AdsWhale, await ann.Look(static account => account.Get<DataAdsSegment>().Data.Segment));

        await Stop();
        _allowsCheats = false;
        var bob = await Login();
        Assert.Equal(QuenzaCodes.NotFound, (await Assert.ThrowsAsync<RequestException>(() => ICheats.Over(bob).GiveMultipleRewards())).Code);
        Assert.Equal(QuenzaCodes.NotFound, (await Assert.ThrowsAsync<RequestException>(() => ICheats.Over(bob).GiveRewards(treasure))).Code);
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { AllowsCheats = _allowsCheats };
}
