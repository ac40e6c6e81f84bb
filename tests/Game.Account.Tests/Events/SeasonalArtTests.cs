/*
 * Checks which source names the seasonal art: a running crate event, else the running promotion of
 * highest priority, else the group of an A/B test. The one test adds sources from the weakest to
 * the strongest, and each must take over from the last.
 */
using Game.Account.Configuration;
using Game.Account.Events;
using Protos;

namespace Game.Account.Tests.Events;

public sealed class SeasonalArtTests
{
    private const long Now = 1000;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(new ConfigGameInfo(), Now));

    [Fact]
    public void Events_come_before_promotions_and_these_before_groups()
    {
        _account.AbTests.Data.Groups["asset_group"] = "beta";
        var promos = _account.Get<LiveopsPromos>().Data;
        // "over" ends and "ahead" starts at this very second; neither counts as running, despite
        // priority 9. Between equals the earlier in the list wins.
        promos.CratePromosInstances.Add([Promo("light", 0), Promo("first", 2), Promo("second", 2), Promo("over", 9, end: Now), Promo("ahead", 9, start: Now)]);
        promos.CharTokensInChestsMultiplierInstance = new CharTokensInChestsMultiplierSpec { AssetGroup = "tokens", AssetGroupPriority = 2, EndTime = Now + 1 };
        Assert.Equal("beta", Group);

        // Until this group says "true", promotions are ignored.
        _account.AbTests.Data.Groups["asset_group_from_metagame_liveops_promos"] = "true";
        Assert.Equal("first", Group);

        // At 2 the multiplier only tied with "first" and lost; 3 lifts it above.
        promos.CharTokensInChestsMultiplierInstance.AssetGroupPriority = 3;
        Assert.Equal("tokens", Group);

        // Unlike a promotion, a crate event already runs in the second it starts.
        _account.Get<GetPlayerCrateEventsAnswer>().Data.PlayerCrateEvents.Add([new PlayerCrateEvent { IconAsset = "gone", EndsAt = Now }, new PlayerCrateEvent { IconAsset = "party", StartsAt = Now, EndsAt = Now + 1 }]);
        Assert.Equal("party", Group);
    }

    private string Group => SeasonalArtRules.GetGroup(_account, Now);

    private static CratePromosSpec Promo(string group, uint priority, long start = 0, long end = Now + 1) =>
        new() { AssetGroup = group, AssetGroupPriority = priority, StartTime = (ulong)start, EndTime = (ulong)end };
}
