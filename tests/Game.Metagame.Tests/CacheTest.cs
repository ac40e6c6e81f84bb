using Game.Account;
using Game.Account.Configuration;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame.Tests;

/// <summary>Creates a player's caches with a clock that the test moves.</summary>
public abstract class CacheTest : RuntimeTest
{
    private readonly ManualClock _clock;
    private MetagameCacheCollection? _caches;

    /// <param name="zone">The player's time zone; UTC, as on the server, if it is missing.</param>
    protected CacheTest(TimeZoneInfo? zone = null) : this(new ManualClock(new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc)) { Zone = zone ?? TimeZoneInfo.Utc })
    {
    }

    private CacheTest(ManualClock clock) : base(clock) => _clock = clock;

    /// <summary>The game configuration; a test fills in what it needs before it asks for a cache.</summary>
    protected ConfigGameInfo Config { get; } = new();

    /// <summary>The server's time in Unix seconds.</summary>
    protected long Now => new DateTimeOffset(_clock.UtcNow).ToUnixTimeSeconds();

    protected PlayerAccount Account => Caches.Account;

    protected MetagameCacheCollection Caches
    {
        get
        {
            if (_caches != null)
                return _caches;

            _caches = new MetagameCacheCollection(new PlayerAccount(new MetagameConfigCollection(Config, Now)), new SafeClock());
            _caches.Serve();
            return _caches;
        }
    }

    public override void Dispose()
    {
        _caches?.Dispose();
        base.Dispose();
    }

    protected void Wait(double seconds)
    {
        _clock.Advance(seconds);
        Frames(1);
    }
}
