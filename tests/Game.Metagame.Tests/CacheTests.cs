using Game.Account;
using Game.Account.Configuration;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame.Tests;

public sealed class CacheTests : IDisposable
{
    private readonly Runtime _runtime = new(new RuntimeOptions());
    private readonly Runtime.Scope _scope;
    private readonly MetagameCacheCollection _caches;

    public CacheTests()
    {
        _scope = _runtime.Enter();
        _caches = new MetagameCacheCollection(new PlayerAccount(new MetagameConfigCollection(new ConfigGameInfo(), now: 0)), new SafeClock(0));
        _caches.Serve();
    }

    public void Dispose()
    {
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void Whatever_reads_the_account_follows_it_also_through_a_rule()
    {
        var seen = new List<uint>();
        using var reaction = new Reaction<uint>(null, () => _caches.Account.Player.Data.Gold, seen.Add);

        _caches.Account.Player.Data.Gold = 5;
        _caches.Account.Player.Touch();
        _caches.Fill(new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Gold = 7 } }, isFirst: true);

        Assert.Equal([0u, 5u, 7u], seen);
    }

    [Fact]
    public void A_change_of_several_sections_is_told_once_to_the_observers_of_each()
    {
        var told = new List<string>();
        _caches.PlayerCache.AddCacheObserverCallback(_ => told.Add($"player {_caches.Account.Chests.Data.MatchChestUnits}"));
        _caches.ChestCache.AddCacheObserverCallback(_ => told.Add("chests"));

        using (_caches.Account.Hold())
        {
            _caches.Account.Player.Touch();
            _caches.Account.Chests.Data.MatchChestUnits = 3;
            _caches.Account.Chests.Touch();
            _caches.Account.Player.Touch();
            Assert.Empty(told);
        }

        Assert.Equal(["player 3", "chests"], told);
    }

    [Fact]
    public void A_locked_cache_forgets_its_notices_and_calls_who_joins()
    {
        var calls = 0;
        var cache = _runtime.Get<Players.MetagamePlayerCache>();
        Action<Players.MetagamePlayerCache> observer = _ => calls++;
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
        _caches.Account.Player.Data.Gold = 5;
        _caches.Account.Clan.Data.Name = "Otters";
        var preview = _caches.CloneForRewards();

        preview.Account.Player.Data.Gold += 100;
        preview.Account.Player.Touch();
        preview.Account.Clan.Data.Name = "Foxes";

        Assert.Equal(5u, _caches.Account.Player.Data.Gold);
        Assert.Equal("Foxes", _caches.Account.Clan.Data.Name);
        Assert.Same(_caches.ClanCache, preview.ClanCache);
        Assert.NotSame(_caches.PlayerCache, preview.PlayerCache);
    }
}
