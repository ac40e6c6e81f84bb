/*
 * Tries to get rewards too early or by guessing, and checks the code with which the server
 * refuses. Try turns a refusal into its code and a success into an empty string, so that a test
 * can compare both in one line. Time passes only through Wait, which lets the tests check both
 * sides of a limit.
 */
using Game.Account.Ads;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>A cheater wants rewards for free that others wait or pay for.</summary>
public sealed class CheatAttackTests : AttackTest
{
    private const int Day = 24 * 60 * 60;

    public CheatAttackTests()
    {
        var gold = new AdsReward { Reward = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 10 } };
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["ads_reward_road"] = "group" } };
        // The default of the A/B test names the group whose spec applies, so the key here must
        // equal the value above.
        Config.ConfigAds = new ConfigAds { Specs = { ["group"] = new AdsConfigSpec { CyclicRoads = { new AdsRewardRoadSpec { Duration = Day, AdsRewards = { gold } } } } } };
    }

    [Fact]
    public async Task An_ad_counts_when_it_can_be_over()
    {
        var player = await LogIn(Attacker);
        await IAds.Over(player).StartWatchingAd();
        // An ad may be reported 7 seconds after its start, not after 6. The early report does not
        // restart the time, as one more second is enough.
        Wait(seconds: 6);
        Assert.Equal(QuenzaCodes.PreconditionFailed, await Try(() => IAds.Over(player).WatchAd()));
        Wait(seconds: 1);
        Assert.Equal("", await Try(() => IAds.Over(player).WatchAd()));
    }

    /// <summary>The limit also holds for many accounts of one address.</summary>
    [Fact]
    public async Task Codes_are_not_guessed()
    {
        Codes["OTTERS"] = new RewardList();
        var (misses, players) = (0, new List<ClientConnection>());
        // 30 players with 12 different guesses make 360 attempts, but only 200 get an answer about
        // the code. The rest are refused, and from then on even the right code is.
        for (var i = 0; i < 30; i++)
        {
            players.Add(await LogIn(Attacker));
            for (var guess = 0; guess < 12; guess++)
                misses += await Redeem(players[i], $"{i} {guess}") == QuenzaCodes.NotFound ? 1 : 0;
        }

        Assert.Equal(200, misses);
        Assert.Equal(QuenzaCodes.TooMany, await Redeem(players[0], "OTTERS"));
        Assert.Equal("", await Redeem(await LogIn(Neighbour), "otters"));
        Wait(seconds: 6 * 60);
        Assert.Equal("", await Redeem(players[0], "OTTERS"));
    }

    private static Task<string> Redeem(ClientConnection player, string code) => Try(() => IRedeemCodes.Over(player).RedeemCode(new RedeemCodeArgs { Code = code }));

    /// <summary>
    /// Only a RequestException becomes a code; any other exception fails the test.
    /// </summary>
    private static async Task<string> Try(Func<Task> ask)
    {
        try
        {
            await ask();
            return "";
        }
        catch (RequestException refusal)
        {
            return refusal.Code;
        }
    }
}
