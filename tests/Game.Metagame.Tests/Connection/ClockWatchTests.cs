/*
 * Checks that the account's clock returns to the server's time after the device's clock was moved.
 * The server always answers with ServerTime, and the test waits for AppDateTime to be validated
 * before it moves the clock.
 */
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame.Tests.Connection;

/// <summary>If the game starts right after the device, the device's clock may not be synchronized yet.</summary>
public sealed class ClockWatchTests : ConnectionTest
{
    private const long ServerTime = 1_900_000_000;

    private readonly MovableClock _device;

    public ClockWatchTests() : this(new MovableClock())
    {
    }

    /// <summary>
    /// The second constructor lets the base class and the test share one clock.
    /// </summary>
    private ClockWatchTests(MovableClock device) : base(device) => _device = device;

    [Theory]
    [InlineData(-5)]
    [InlineData(30)]
    public void The_accounts_time_stays_right_when_the_device_clock_is_set(int hours)
    {
        Answers = static async (_, _) => new TimestampUTCAnswer { TimestampUtc = ServerTime };
        Connect();
        Runtime.Set<IMetagameClient>(Client);
        var clock = new SafeClock(ServerTime);
        Runtime.Set(clock);
        Runtime.Get<ClockWatch>();
        AppDateTime.Initialize();
        Until(static () => AppDateTime.Validated);

        _device.UtcNow += TimeSpan.FromHours(hours);
        // The jump must first disturb the account's clock, or the wait below would prove nothing.
        Assert.NotEqual(ServerTime, clock.Now());
        Until(() => clock.Now() == ServerTime);
    }
}
