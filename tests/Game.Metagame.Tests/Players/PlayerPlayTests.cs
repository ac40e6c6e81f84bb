using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Metagame.Seasons;
using Protos;

namespace Game.Metagame.Tests.Players;

public sealed class PlayerPlayTests : BothSidesTest
{
    private const int Hour = 3600;
    private const int Week = 7 * 24 * Hour;

    private readonly RandomSource _random = new(7);

    public PlayerPlayTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague { TrophiesMin = 100, TrophiesThreshold = 20 }, new ConfigLeague { TrophiesMin = 300, TrophiesThreshold = 20 }]);
        Config.ConfigPlayer = new ConfigPlayer { CurrencyExchangeMin = 2, ChangeNameCosts = { new BuyInfo(), new BuyInfo { Price = 3 } }, ChangeNameCooldown = 5 * Hour };
        Config.ConfigBattle = new ConfigBattle { ConfigRewards = new ConfigBattleRewards { MaxGoldPerDayByLeague = { 10_000, 10_000, 10_000 } } };
        Config.ConfigPrestige = new ConfigPrestige
        {
            Tiers = { new PrestigeTier { Title = PrestigeTitle.GrandMaster1, ScoreToUnlock = 60, Rewards = { new Reward { Category = RewardCategory.CurrencyBoost, Type = "soft", Amount = 15 } } } },
        };
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["trophy_drop_limit_enabled"] = "true", ["trophy_drop_delta"] = "30", ["trophy_drop_min_limit"] = "50", ["dual_events"] = "true" } };
        Config.ConfigSeason = new ConfigSeason { FirstSeasonTimestamp = (ulong)Now, SeasonDurationSeconds = Week, TrophyResetThreshold = 80 };
    }

    [Fact]
    public void Both_sides_come_to_the_same_in_two_seasons()
    {
        Login();
        Change(account =>
        {
            account.Inventory.Data.Characters.Add([new DataCharacter { Id = "cat", IsUnlocked = true }, new DataCharacter { Id = "bat", IsUnlocked = true }]);
            account.Inventory.Data.SelectedCharId = "cat";
            account.Inventory.Touch();
            account.Events.Data.Events.Add(new Event { Id = "feast", Type = "event_single", EndsAt = (ulong)(Now + 3 * Week), EventEnergy = new EventEnergyConfig { EventStartRefillAmount = 6, AutoRefillLimit = 6, AmountToRefill = 1, HoursToRefill = 2, EnergyCost = 2 } });
            account.Events.Touch();
        });
        var seasons = Runtime.Get<MetagameSeasonClient>();
        for (var i = 0; i < 150; i++)
        {
            Act();
            Wait(seconds: _random.Next(4 * Hour));
            if (Caches.SeasonCache.SeasonEnds)
            {
                seasons.ProcessSeasonReset();
                Until(() => Caches.SeasonCache.WasReset);
                seasons.UpdateSeasonSeen();
            }

            Wait(new MetagamePlayerClient().RefillEventEnergy());
            Agree();
        }

        Assert.True(Caches.SeasonCache.CurrentId > 1);
        Assert.True(Caches.PlayerCache.ChangeNameCount > 1);
    }

    private void Act()
    {
        var client = new MetagamePlayerClient();
        switch (_random.Next(5))
        {
            case 0:
                Try(() => client.ChangePlayerName($"Ann {_random.Next(100)}"));
                break;
            case 1:
                Try(() => client.ExchangeCurrency(_random.Between(1, 50)));
                break;
            case 2:
                Try(() => client.ChangePlayerChar(_random.Next(2) == 0 ? "cat" : "bat"));
                break;
            default:
                var (trophies, gold, isPayingEnergy) = (_random.Between(-30, 50), _random.Next(40), _random.Next(2) == 0);
                Report(new PlayerExitArgs { Char = Account.Inventory.Data.SelectedCharId, ScoreDelta = trophies, GoldReceived = gold, IsPayingEnergy = isPayingEnergy });
                Caches.PlayerCache.FinishMatch(trophies, gold, isPayingEnergy);
                break;
        }
    }

    /// <summary>Acts, and accepts a refusal by the client's rules or by the server: neither changes the account.</summary>
    private void Try(Func<Task> act)
    {
        var acting = act();
        Wait(acting);
        Assert.True(acting.Exception is null or { InnerException: RequestException });
    }
}
