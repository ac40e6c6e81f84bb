/*
 * Checks that SafeClock works out the server's time from a server timestamp and the device's
 * UtcNow. The tests share a MovableClock that goes both to the RuntimeTest base class and into a
 * field, so moving it changes what the clocks under test read. It starts 3600.9 seconds ahead of
 * the server, which makes the fraction of the offset matter as well as its whole seconds.
 */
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
        // A time ahead gives the rest, 60 - 10 = 50 seconds; one that is a second past gives 0,
        // not -1.
        Assert.Equal((50, 0), (clock.Until(ServerTime + 60).TotalSeconds, clock.Until(ServerTime + 9).TotalSeconds));
        Assert.Equal(new DateTime(2023, 11, 14, 22, 13, 30, DateTimeKind.Utc), clock.GetDateTime());
    }

    /// <summary>Once something is due on this clock, the server accepts the request for it.</summary>
    [Fact]
    public void It_is_never_ahead_of_the_server()
    {
        var clock = new SafeClock(ServerTime);
        // The device starts at .9 of a second, so its own whole second turns after 0.1. Cutting
        // both readings to whole seconds before subtracting would already show ServerTime + 1
        // here, 0.05 seconds too early.
        _device.Pass(0.95);
        Assert.Equal(ServerTime, clock.Now());
        _device.Pass(0.05);
        Assert.Equal(ServerTime + 1, clock.Now());
    }

    [Fact]
    public void What_only_the_server_can_give_is_asked_for_once_a_minute()
    {
        var clock = new SafeClock(ServerTime);
        var turns = new List<long>();
        using var asking = new Reaction<long>(null, () => clock.GetTurnToAsk(clock.Now() >= ServerTime + 10), turns.Add);
        // The condition holds from second 10 on, so with one turn a minute the new ones fall at
        // 10, 70 and 130.
        for (var second = 0; second < 130; second++)
        {
            _device.Pass(1);
            Frames(1);
        }

        Assert.Equal(0, turns[0]);
        Assert.Equal(3, turns.Distinct().Count(static turn => turn > 0));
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
        var arrival = _device.UtcNow;
        _device.Pass(25);
        var clock = new SafeClock(ServerTime, arrival);
        Assert.Equal(ServerTime + 25, clock.Now());

        _device.Pass(5);
        // The device stands at arrival + 30 and this timestamp belongs to arrival + 27, so 3
        // seconds are added.
        clock.SetServerTimestamp(ServerTime + 100, arrival.AddSeconds(27));
        Assert.Equal(ServerTime + 103, clock.Now());
    }

    /// <summary>
    /// Fractions are cut towards zero: -1.5 gives -1, not -2. The last row exceeds 32 bits.
    /// </summary>
    [Theory]
    [InlineData(0.9, 0)]
    [InlineData(-0.9, 0)]
    [InlineData(-1.5, -1)]
    [InlineData(5_000_000_000.5, 5_000_000_000)]
    public void Unix_seconds_are_whole(double seconds, long expected) =>
        Assert.Equal(expected, DateTime.UnixEpoch.AddSeconds(seconds).TotalSeconds());
}
