using Game.Account;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Configuration;
using Game.Metagame.Players;
using Protos;

namespace Game.Metagame.Tests;

public sealed class CacheTests : CacheTest
{
    [Fact]
    public void Whatever_reads_the_account_follows_it_also_through_a_rule()
    {
        var seen = new List<uint>();
        using var reaction = new Reaction<uint>(null, () => Account.Player.Data.Gold, seen.Add);

        Account.Player.Data.Gold = 5;
        Account.Player.Touch();
        Caches.Fill(new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Gold = 7 } }, isFirst: true);

        Assert.Equal([0u, 5u, 7u], seen);
    }

    [Fact]
    public void A_change_of_several_sections_is_told_once_to_the_observers_of_each()
    {
        var told = new List<string>();
        Caches.PlayerCache.AddCacheObserverCallback(static _ => throw new InvalidOperationException());
        Caches.PlayerCache.AddCacheObserverCallback(_ => told.Add($"player {Account.Chests.Data.MatchChestUnits}"));
        Caches.ChestCache.AddCacheObserverCallback(_ => told.Add("chests"));

        using (Account.Hold())
        {
            Account.Player.Touch();
            Account.Chests.Data.MatchChestUnits = 3;
            Account.Chests.Touch();
            Account.Player.Touch();
            Assert.Empty(told);
        }

        Assert.Equal(["player 3", "chests"], told);
    }

    [Fact]
    public void A_locked_cache_forgets_its_notices_and_calls_who_joins()
    {
        var calls = 0;
        var cache = Caches.PlayerCache;
        Action<MetagamePlayerCache> observer = _ => calls++;
        cache.LockCache();
        cache.AddCacheObserverCallback(observer, addOnly: false);
        cache.UpdateCache(new DataPlayer());
        cache.UnlockCache(notify: false);
        Assert.Equal(1, calls);

        cache.AddCacheObserverCallback(observer);
        cache.RemoveObserverCallback(observer);
        cache.UpdateCache(new DataPlayer());
        Assert.Equal(2, calls);
    }

    [Fact]
    public void What_is_tried_on_copies_never_reaches_the_real_account()
    {
        Account.Player.Data.Gold = 5;
        Account.Clan.Data.Name = "Otters";
        var preview = Caches.CloneForRewards();

        preview.Account.Player.Data.Gold += 100;
        preview.Account.Player.Touch();
        preview.Account.Clan.Data.Name = "Foxes";

        Assert.Equal(5u, Account.Player.Data.Gold);
        Assert.Equal("Foxes", Account.Clan.Data.Name);
        Assert.Same(Caches.ClanCache, preview.ClanCache);
        Assert.NotSame(Caches.PlayerCache, preview.PlayerCache);
    }

    [Fact]
    public void Rewards_of_every_kind_can_be_tried_on_copies()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        CharacterRules.Earn(Account, "cat", 1);
        Account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "tickets", ExpireDate = new() { Seconds = Now + 100 } });
        Account.Get<GetBlastsResponse>().Data.Blasts.Add(new Blast());
        Account.BattlePassRoad.Data.PlayerBattlePass = new PlayerBattlePass { Score = 5 };
        Account.Get<UnopenedPacks>().Data.Packs.Add(new Reward());
        var before = Describe(Account);
        var preview = Caches.CloneForRewards();
        Reward[] rewards =
        [
            .. Enum.GetValues<RewardCategory>().Select(static category => new Reward { Category = category, Amount = 1, Type = category switch
            {
                RewardCategory.Currency => "soft",
                RewardCategory.Seasonal => "tickets",
                RewardCategory.Item => "trophy_belt",
                RewardCategory.Chest => "chest_1",
                RewardCategory.UnlockFeature => "clan",
                _ => "cat",
            }, ReceiverChar = "cat" }),
        ];
        RewardRules.Earn(preview.Account, rewards, Now);
        Assert.NotEqual(before, Describe(preview.Account));
        Assert.Equal(before, Describe(Account));

        static string Describe(PlayerAccount account) => string.Join('\n', account.Sections.OrderBy(static section => section.Name, StringComparer.Ordinal).Select(static section => $"{section.Name} {section.Message}"));
    }
}
