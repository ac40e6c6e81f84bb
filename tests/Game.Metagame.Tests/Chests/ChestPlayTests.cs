using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.PiggyBank;
using Game.Account.Shop;
using Game.Match.Configuration;
using Game.Metagame.Ads;
using Game.Metagame.Chests;
using Game.Metagame.PiggyBank;
using Game.Metagame.Subscriptions;
using Protos;

namespace Game.Metagame.Tests.Chests;

public sealed partial class ChestPlayTests : BothSidesTest
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    private readonly RandomSource _random = new(11);
    private readonly HashSet<string> _done = [];

    public ChestPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigPiggyBank.PiggyBanksABTestTypes["group_a"].PiggyBanks["1"].BuyInfo = new BuyInfo { Type = "hard", Price = 20 };
        Config.ConfigPiggyBank.PiggyBanksABTestTypes["group_a"].PiggyBanks["2"].BuyInfo = new BuyInfo { Type = "hard", Price = 30 };
        Config.ConfigPiggyBank.PiggyBanksABTestTypes["group_a"].PiggyBanks.Remove("3");
        Config.ConfigStore.Subscription.DurationInDays["week"] = 7;
        Config.ConfigStore.Subscription.DiscountedChests.Add("chest_2");
        Config.ConfigAds.Specs["default"] = new AdsConfigSpec
        {
            CyclicRoads = { new AdsRewardRoadSpec { Duration = Day, AdsRewards = { Ad("soft", 50), Ad("hard", 3), new AdsReward { Reward = new Reward { Category = RewardCategory.Chest, Type = "chest_1", Amount = 1 } } } } },
        };
        var tests = Config.ConfigAbTests.Defaults;
        tests["free_re_roll_chest"] = tests["paid_re_roll_chest"] = "true";
        tests["ads_speed_up_crate"] = """{"MaxAdsPerCrate": {"AdsDefault": {"BronzeToolbox": 2, "SilverToolbox": 1}}, "Minutes": {"AdsDefault": {"BronzeToolbox": 20, "SilverToolbox": 30}}}""";
    }

    [Dependency] private static partial MetagameChestClient Chests { get; }
    [Dependency] private static partial MetagamePiggyBankClient PiggyBank { get; }

    [Fact]
    public void Whatever_players_do_with_chests_comes_out_the_same_on_the_server()
    {
        Login();
        Change(Furnish);
        var ads = Runtime.Get<MetagameAdsClient>();
        var subscriptions = Runtime.Get<MetagameSubscriptionClient>();
        for (var i = 0; i < 700; i++)
        {
            Act(ads, subscriptions);
            Wait(_random.Next(12) == 0 ? _random.Next(Day) : _random.Next(Hour / 3));
            Agree();
        }

        Assert.Equal(["ad", "bank", "claim", "early", "free", "keep", "leave", "queue", "redraw", "shop", "speed", "unlock", "win"], _done.Order());
    }

    private static AdsReward Ad(string type, uint amount) => new() { Reward = new Reward { Category = RewardCategory.Currency, Type = type, Amount = amount } };

    private void Furnish(PlayerAccount account)
    {
        account.Wallet.EarnGems(20_000);
        foreach (var character in account.Config.CharacterConfig.Chars.Take(2))
            CharacterRules.Earn(account, character.Id, 1);

        account.Chests.Data.ShopChests.Add(Enumerable.Range(1, 12).Select(static league => new DataChest { Type = $"chest_{1 + league % 2}", League = (uint)league }));
        account.Chests.Touch();
        account.Subscription.Data.ExpiresAt = (ulong)(Now + 8 * Day);
        account.Subscription.Touch();

        // Second draws are possible on some days only.
        account.Get<LiveopsPromos>().Replace(new LiveopsPromos
        {
            RerollInstance = new ReRollSpec
            {
                ChestData = { ["default"] = new ChestDataDictionary { Data = { ["chest_1"] = new ChestData { BaseValue = 5, LeagueMultiplier = { 1, 1.5f } } } } },
                ReRollMultipliers = { 1, 2 },
                FreeData = new FreeReRollData { StartDate = (ulong)(Now + Day), EndDate = (ulong)(Now + 4 * Day), Limit = 2 },
            },
        });
    }

    private void Act(MetagameAdsClient ads, MetagameSubscriptionClient subscriptions)
    {
        var cache = Caches.ChestCache;
        var slot = _random.Next(cache.MatchChests.Count);
        switch (_random.Next(10))
        {
            case 0 or 1:
                FinishMatch();
                break;
            case 2 when cache.CanUnlockMatchChest(slot):
                Wait(Chests.UnlockMatchChest(slot));
                _done.Add("unlock");
                break;
            case 3 when cache.CanEnqueueMatchChest(slot):
                Wait(Chests.QueueMatchChest(slot));
                _done.Add("queue");
                break;
            case 4 when cache.GetGemsPriceForChest(slot) is { } price && (price == 0 || _random.Next(3) == 0) && cache.CanOpenMatchChest(slot):
                Open(cache.MatchChests[slot]);
                _done.Add(price > 0 ? "early" : "keep");
                break;
            case 5 when cache.FreeChest!.IsUnlocked(Now):
                Open(cache.FreeChest);
                _done.Add("free");
                break;
            case 6 when cache.ShopChests.Count > 0:
                Open(cache.ShopChests[_random.Next(cache.ShopChests.Count)]);
                _done.Add("shop");
                break;
            case 7 when cache.UnlockingChest is { AdsLeft: > 0 } chest:
                ads.StartWatchingAd();
                Wait(ads.SpeedUpCrateUsingAds(chest.Slot));
                _done.Add("speed");
                break;
            case 7:
                Wait(ads.GetPlayerAdsInfo());
                if (!Caches.AdsCache.CanWatchAd)
                    break;

                ads.StartWatchingAd();
                Wait(ads.WatchAd());
                _done.Add("ad");
                break;
            case 8 when Caches.PiggyBankCache is { CanBeOpened: true, CostToOpen: var cost } && cost <= Account.Wallet.Gems:
                Wait(PiggyBank.OpenPiggyBank());
                _done.Add("bank");
                break;
            case 9 when Caches.SubscriptionCache is { ShouldDisplaySubscriptionPerks: true, HasDailyRewardAvailable: true }:
                Wait(subscriptions.ClaimDailyRewards());
                _done.Add("claim");
                break;
        }
    }

    private void Open(MetagameChest chest)
    {
        var before = (Account.Wallet.Gold, Account.PiggyBank.Data.Points);
        var content = Wait(Chests.Open(chest));
        chest = content.Chest;
        while (content.ReRollContent.IsReRollEnabled)
        {
            Assert.Equal(before, (Account.Wallet.Gold, Account.PiggyBank.Data.Points));
            Assert.True(content.Caches.PlayerCache.Gold > before.Gold);
            if (_random.Next(6) == 0)
            {
                // The game may end before the player decides. The chest has the same content the next time.
                Assert.Equal(content.OriginalRewards, Wait(Chests.Open(ChestRules.Find(Account, chest.Origin, chest.Slot)!)).OriginalRewards);
                _done.Add("leave");
                return;
            }

            var live = ChestRules.Find(Account, chest.Origin, chest.Slot)!;
            if (_random.Next(2) == 0 || !Caches.ScheduledDiscountCache.PlayerHasAnyReRoll(live.Data) || Caches.ScheduledDiscountCache.GetReRollValue(live.Data) > Account.Wallet.Gems)
            {
                content = Wait(Chests.KeepLoot(chest));
                continue;
            }

            content = Wait(Chests.ReRoll(chest));
            _done.Add("redraw");
        }
    }

    private void FinishMatch()
    {
        var profile = Enter();
        var (units, trophies, league) = (_random.Next(12), _random.Between(-10, 60), Caches.PlayerCache.League);
        var hasWon = profile.ChestUnitsToWinReward >= 0 && units >= profile.ChestUnitsToWinReward;
        Report(new PlayerExitArgs { Char = Account.Inventory.Data.SelectedCharId, ScoreDelta = trophies, GoldReceived = 10, ChestUnits = units, ReceiveChest = hasWon });

        Caches.ChestCache.AddMatchChestUnits(units);
        if (hasWon)
            Caches.ChestCache.AddMatchChest(profile.NextChest.Type, league, -1);

        Caches.PlayerCache.FinishMatch(trophies, 10, isPayingEnergy: false);
        if (hasWon)
            _done.Add("win");
    }
}
