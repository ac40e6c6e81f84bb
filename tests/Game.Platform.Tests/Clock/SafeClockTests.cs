using Game.Platform.Clock;
using Game.Testing;

namespace Game.Platform.Tests.Clock;

public sealed class SafeClockTests : RuntimeTest
{
    private const long ServerTime = 1_700_000_000;

    private readonly MovableClock _device;

    public SafeClockTests() : this(new MovableClock { UtcNow = DateTime.UnixEpoch.AddSeconds(ServerTime + 3600.9) })
    {
    }

    private SafeClockTests(MovableClock device) : base(device) => _device = device;

    [Fact]
    public void It_follows_the_server_however_wrong_the_device_is()
    {
        var clock = new SafeClock(ServerTime);
        Assert.Equal((ServerTime, 3600), (clock.Now(), clock.TimeOffset()));

        _device.Pass(10);
        Assert.Equal(ServerTime + 10, clock.Now());
        Assert.Equal((50, 0), (clock.Until(ServerTime + 60).TotalSeconds, clock.Until(ServerTime + 9).TotalSeconds));
        Assert.Equal(new DateTime(2023, 11, 14, 22, 13, 30, DateTimeKind.Utc), clock.GetDateTime());
    }

    [Fact]
    public void A_changed_device_clock_is_wrong_only_until_the_next_synchronisation()
    {
        var clock = new SafeClock(ServerTime);
        _device.UtcNow -= TimeSpan.FromSeconds(100);
        Assert.Equal(ServerTime - 100, clock.Now());

        clock.SetServerTimestamp(ServerTime + 1);
        Assert.Equal(ServerTime + 1, clock.Now());
    }

    [Fact]
    public void A_time_that_waited_for_its_use_counts_from_its_arrival()
    {
        var arrival = new SafeClock(0).SystemTimestamp();
        _device.Pass(25);
        var clock = new SafeClock(ServerTime, arrival);
        Assert.Equal(ServerTime + 25, clock.Now());

        _device.Pass(5);
        clock.SetServerTimestamp(ServerTime + 100, arrival + 27);
        Assert.Equal(ServerTime + 103, clock.Now());
    }

    [Theory]
    [InlineData(0.9, 0)]
    [InlineData(-0.9, 0)]
    [InlineData(-1.5, -1)]
    [InlineData(5_000_000_000.5, 5_000_000_000)]
    public void Unix_seconds_are_whole(double seconds, long expected) =>
        Assert.Equal(expected, DateTime.UnixEpoch.AddSeconds(seconds).TotalSeconds());
}
