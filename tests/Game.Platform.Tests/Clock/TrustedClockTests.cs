/*
 * Exercises TrustedClock, which takes its time from a time source and says whether it is
 * validated, along with NtpClock and NtpPacket, which get a time over the network, and the Unix
 * time helpers. Tests with the fake Server start a clock, let the server answer, and call Update
 * to take the answer over. Pass moves Seconds and UtcNow of the device together, while changing
 * UtcNow alone plays a device clock that was set. The tests that exchange packets use a UDP socket
 * on the loopback address.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Game.Platform.Clock;
using Game.Testing;

namespace Game.Platform.Tests.Clock;

public sealed class TrustedClockTests : RuntimeTest
{
    private readonly MovableClock _device;
    private readonly Server _server;

    public TrustedClockTests() : this(new MovableClock())
    {
    }

    private TrustedClockTests(MovableClock device) : base(device)
    {
        _device = device;
        _server = new Server(device);
    }

    [Fact]
    public void The_time_follows_the_server_and_outlives_a_restart()
    {
        var clock = Create();
        clock.Start();
        var first = clock.UtcNow;
        _device.Pass(5);
        clock.Update();
        // Until an answer is taken over the clock stands still: the device is five seconds
        // further, UtcNow is not.
        Assert.Equal((false, first), (clock.Validated, clock.UtcNow));

        _server.Answer();
        clock.Update();
        Assert.Equal((true, _device.UtcNow + _server.Ahead), (clock.Validated, clock.UtcNow));

        _device.Pass(60);
        // The new clock is neither started nor updated, so its time can come only from what the
        // first one stored under the same keys.
        Assert.Equal(_device.UtcNow + _server.Ahead, Create().UtcNow);
    }

    [Fact]
    public void Without_any_time_server_the_players_account_tells_the_time()
    {
        var clock = new TrustedClock("offset", "last", "boot", new AccountClock());
        clock.Start();
        // This SafeClock has been given no server timestamp yet, so the update has nothing to
        // validate the time with.
        Runtime.Set(new SafeClock());
        clock.Update();
        Assert.False(clock.Validated);

        var ahead = TimeSpan.FromHours(2);
        // TotalSeconds drops fractions, but the device stands on a whole second here, so the
        // comparison below can be exact.
        Runtime.Get<SafeClock>().SetServerTimestamp((_device.UtcNow + ahead).TotalSeconds());
        clock.Update();
        Assert.Equal(_device.UtcNow + ahead, clock.UtcNow);

        // Players gain nothing by setting their device's clock forward.
        var before = clock.UtcNow;
        _device.Pass(30);
        _device.UtcNow += TimeSpan.FromDays(1);
        clock.Update();
        // Validated is read after a second update, which leaves one to notice the jump and one to
        // take the account's time again. The time has grown by the 30 seconds that passed, not by
        // the day.
        clock.Update();
        Assert.Equal((true, before.AddSeconds(30)), (clock.Validated, clock.UtcNow));
    }

    [Fact]
    public void Screens_follow_the_time_also_when_it_stood_still()
    {
        var clock = Create();
        var ends = clock.UtcNow.AddHours(1);
        var shown = new List<double>();
        using var countdown = new Reaction<double>(null, () => Math.Round((ends - clock.UtcNow).TotalMinutes), shown.Add);
        _device.Pass(60);
        Frames(1);
        Assert.Equal([60], shown);

        clock.Start();
        _server.Answer();
        clock.Update();
        _device.Pass(60);
        Frames(1);
        // The server is now five minutes past the device's starting time: 3 minutes ahead plus two
        // passes of 60 seconds. No Update follows the last pass, so the reaction has to notice the
        // running time by itself.
        Assert.Equal(Math.Round((ends - _device.UtcNow - _server.Ahead).TotalMinutes), shown[^1]);
    }

    [Fact]
    public void A_moved_device_clock_stops_the_time_until_the_server_answers_again()
    {
        var clock = Create();
        var heard = new List<bool>();
        clock.ValidationChanged += heard.Add;
        clock.Start();
        _server.Answer();
        clock.Update();
        clock.SetPaused(true);
        var last = clock.UtcNow;

        _device.Pass(30);
        _device.UtcNow += TimeSpan.FromDays(1);
        var asked = _server.Questions;
        clock.SetPaused(false);
        // Resuming is enough to detect the change, without an Update: the time stays at its last
        // value and exactly one new question goes out.
        Assert.Equal((false, last, asked + 1), (clock.Validated, clock.UtcNow, _server.Questions));

        _server.Answer();
        clock.Update();
        Assert.Equal(last.AddSeconds(30), clock.UtcNow);
        Assert.Equal([true, false, true], heard);

        // Eleven seconds that UtcNow gains over Seconds are enough to make a newly created clock
        // start unvalidated.
        _device.UtcNow += TimeSpan.FromSeconds(11);
        Assert.False(Create().Validated);
    }

    [Fact]
    public void A_device_that_slept_keeps_its_time()
    {
        var clock = Create();
        clock.Start();
        _server.Answer();
        clock.Update();
        var before = clock.UtcNow;
        _device.Sleep(8 * 3600);
        clock.Update();
        Assert.Equal((true, before.AddHours(8)), (clock.Validated, clock.UtcNow));
    }

    [Fact]
    public void A_clock_that_is_set_while_the_game_runs_gains_nothing()
    {
        var clock = Create();
        clock.Start();
        _server.Answer();
        clock.Update();
        _device.Pass(100);
        clock.Update();
        var last = clock.UtcNow;

        _device.UtcNow += TimeSpan.FromHours(1);
        clock.Update();
        Assert.Equal((false, last), (clock.Validated, clock.UtcNow));

        _server.Answer();
        clock.Update();
        // The server's time depends on Seconds, which setting the device clock left alone, so the
        // answer leads back to the same moment.
        Assert.Equal((true, last), (clock.Validated, clock.UtcNow));
    }

    /// <summary>
    /// 0x24 means version 4 in server mode, 0x23 the same version in client mode. Seconds count
    /// from 1900, which is 2,208,988,800 seconds before the Unix epoch, so 3,900,000,000 becomes
    /// Unix time 1,691,011,200. The fraction counts in units of 1/2^32 second: 0x80000000 is half a
    /// second, and 1 disappears in the milliseconds.
    /// </summary>
    [Theory]
    [InlineData(0x24, 1, 3_900_000_000, 0x80000000, "2023-08-02T21:20:00.500Z")]
    [InlineData(0x24, 15, 3_900_000_000, 1, "2023-08-02T21:20:00.000Z")]
    [InlineData(0x24, 1, 10, 0, "2036-02-07T06:28:26.000Z")] // after the counter's wrap
    [InlineData(0x23, 1, 3_900_000_000, 0, null)] // a request, not an answer
    [InlineData(0x24, 0, 3_900_000_000, 0, null)] // a refusal
    [InlineData(0x24, 16, 3_900_000_000, 0, null)] // the server does not know the time itself
    [InlineData(0x24, 1, 0, 0, null)]
    public void Only_answers_of_servers_that_know_the_time_count(byte head, byte stratum, uint seconds, uint fraction, string? expected)
    {
        var answer = Answer(head, stratum, seconds, fraction);
        Assert.Equal(expected != null, NtpPacket.TryReadTime(answer, out var time));
        if (expected != null)
            Assert.Equal(expected, time.ToString("yyyy-MM-ddTHH:mm:ss.fffZ"));

        // A packet one byte short of 48 is refused whatever it contains.
        Assert.False(NtpPacket.TryReadTime(answer.AsSpan(0, 47), out _));
    }

    [Fact]
    public void A_time_server_is_asked_over_the_network_and_left_alone_until_it_answers()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var port = ((IPEndPoint)server.Client.LocalEndPoint!).Port;
        var clock = new NtpClock(["localhost"], port);
        // Twenty calls may send one packet only: Receive takes it below, and nothing more is
        // waiting once the answer has arrived.
        for (var i = 0; i < 20; i++)
            clock.Sync();

        var client = new IPEndPoint(IPAddress.Any, 0);
        var question = server.Receive(ref client);
        Assert.Equal((48, 0x23), (question.Length, question[0]));

        server.Send(Answer(0x24, 2, 3_900_000_000, 0), client);
        SpinWait.SpinUntil(clock.IsReady, TimeSpan.FromSeconds(30));
        Assert.Equal(0, server.Available);
        // A received time runs on with the device, so 21:20:00 becomes 21:20:03 without another
        // question.
        _device.Pass(3);
        Assert.Equal(new DateTime(2023, 8, 2, 21, 20, 3, DateTimeKind.Utc), clock.GetServerTime());
    }

    [Fact]
    public void A_server_that_keeps_silent_is_given_up()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var clock = new NtpClock(["localhost"], ((IPEndPoint)server.Client.LocalEndPoint!).Port, TimeSpan.FromSeconds(1));
        // On a busy machine the timeout can pass before the request is sent.
        for (; server.Available == 0; Thread.Sleep(100))
            clock.Sync();

        var client = new IPEndPoint(IPAddress.Any, 0);
        server.Receive(ref client);
        // Receive has put the sender's port into client. When that port is no longer among the
        // active UDP listeners, the clock has closed its socket after the timeout.
        Assert.True(SpinWait.SpinUntil(() => !IsOpen(client.Port), TimeSpan.FromSeconds(30)));
        Assert.False(clock.IsReady());
    }

    [Fact]
    public void A_name_that_no_server_can_have_is_reported()
    {
        // A DNS label holds at most 63 characters, so a label of 64 cannot be resolved on any
        // network.
        var clock = new NtpClock([new string('x', 64) + ".org"]);
        clock.Sync();
        Assert.True(SpinWait.SpinUntil(() => Logged.Count > 0, TimeSpan.FromSeconds(30)));
        Assert.StartsWith("Exception occurred acquiring NTP server: ", Logged[0].Text);
        Assert.False(clock.IsReady());
    }

    [Fact]
    public void Unix_time_is_cut_towards_the_past()
    {
        var date = new DateTime(1970, 1, 1, 0, 0, 1, 999, DateTimeKind.Utc);
        Assert.Equal((1999, 1), (date.ToMillis(), date.ToEpoch()));
        Assert.Equal(DateTime.UnixEpoch, DateTimeExtensions.FromEpoch(0));
    }

    private static bool IsOpen(int port) =>
        IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Any(listener => listener.Port == port);

    /// <summary>
    /// Builds a 48 byte NTP packet with the mode and stratum in the first two bytes and the
    /// transmit timestamp at offset 40, in network byte order. The other bytes stay zero.
    /// </summary>
    private static byte[] Answer(byte head, byte stratum, uint seconds, uint fraction)
    {
        var answer = new byte[48];
        (answer[0], answer[1]) = (head, stratum);
        BinaryPrimitives.WriteUInt32BigEndian(answer.AsSpan(40), seconds);
        BinaryPrimitives.WriteUInt32BigEndian(answer.AsSpan(44), fraction);
        return answer;
    }

    /// <summary>
    /// Each clock gets the same keys and the same server, which lets a second one play the game
    /// after a restart.
    /// </summary>
    private TrustedClock Create() => new("offset", "valid", "boot", _server);

    /// <summary>A time server whose time does not depend on the device's clock.</summary>
    private sealed class Server(MovableClock device) : ISafeDateTimeClock
    {
        /// <summary>
        /// The server's time at the moment when Seconds was 0. Adding Seconds gives 3 minutes ahead
        /// of the device at construction, and later changes to UtcNow alone have no effect on it.
        /// </summary>
        private readonly DateTime _start = device.UtcNow.AddMinutes(3).AddSeconds(-device.Seconds);
        private bool _isReady;

        /// <summary>
        /// Worked out anew at each read, so _device.UtcNow + Ahead equals the server's time even
        /// after the device clock was set.
        /// </summary>
        public TimeSpan Ahead => GetServerTime() - device.UtcNow;
        public int Questions { get; private set; }

        public void Answer() => _isReady = true;
        public bool IsReady() => _isReady;
        public DateTime GetServerTime() => _start.AddSeconds(device.Seconds);

        /// <summary>
        /// A new question withdraws the earlier answer, so a test has to call Answer after the Sync
        /// that it is meant to serve.
        /// </summary>
        public void Sync()
        {
            Questions++;
            _isReady = false;
        }
    }
}
