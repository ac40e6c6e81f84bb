/*
 * Checks that SafeClock keeps the difference between server and device in whole seconds and
 * applies it to each later reading. The nested DeviceClock stands in for the device, so a test can
 * move its time at will.
 */
using Game.Foundation;

namespace Game.Tests.Foundation;

public class SafeClockTests
{
    private const long ServerTime = 1_700_000_000;

    [Fact]
    public void It_follows_the_server_however_wrong_the_device_is()
    {
        // The fraction is dropped: the device is 3600.9 seconds ahead, but the offset is 3600.
        var device = new DeviceClock { Seconds = ServerTime + 3600.9 };
        var clock = new SafeClock(ServerTime, device);
        Assert.Equal(ServerTime, clock.Now());
        Assert.Equal(3600, clock.TimeOffset());

        device.Seconds += 10;
        Assert.Equal(ServerTime + 10, clock.Now());
        Assert.Equal(new DateTime(2023, 11, 14, 22, 13, 30, DateTimeKind.Utc), clock.GetDateTime());
    }

    [Fact]
    public void A_changed_device_clock_is_wrong_only_until_the_next_synchronisation()
    {
        var device = new DeviceClock { Seconds = ServerTime };
        var clock = new SafeClock(ServerTime, device);
        // The clock can't notice this change, so it falls 100 seconds behind until
        // SetServerTimestamp computes a new offset.
        device.Seconds -= 100;
        Assert.Equal(ServerTime - 100, clock.Now());

        clock.SetServerTimestamp(ServerTime + 1);
        Assert.Equal(ServerTime + 1, clock.Now());
    }

    /// <summary>
    /// Fractions are cut towards zero, so -1.5 becomes -1 and not -2. The last row does not fit
    /// into 32 bits.
    /// </summary>
    [Theory]
    [InlineData(0.9, 0)]
    [InlineData(-0.9, 0)]
    [InlineData(-1.5, -1)]
    [InlineData(5_000_000_000.5, 5_000_000_000)]
    public void Unix_seconds_are_whole(double seconds, long expected) =>
        Assert.Equal(expected, DateTime.UnixEpoch.AddSeconds(seconds).TotalSeconds());

    private sealed class DeviceClock : TimeProvider
    {
        public double Seconds { get; set; }

        public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(Seconds);
    }
}
