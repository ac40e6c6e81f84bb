/*
 * Tests Callers directly, without sockets or a server: simulated connections come until a limit is
 * reached, and each caller's Ending tells whether he was sent away. Knock only adds a caller,
 * while Come also admits him and says whether his account has played; the tests turn on that
 * difference. xUnit creates an instance for each test, so the callers, the clock and the warnings
 * start anew every time.
 */
using System.Net;
using Backend.Hosting;

namespace Backend.Tests.Attacks;

/// <summary>An attacker rents servers with thousands of addresses, and creates accounts from all of them.</summary>
public sealed class CallersTests
{
    private const int Most = 1000;

    private readonly TestClock _clock = new();
    private readonly Callers _callers;
    private readonly List<string> _warnings = [];

    public CallersTests()
    {
        _callers = new Callers(new AccountLimits { Connections = Most, ConnectionsPerAddress = Most / 2 }, TimeSpan.FromMinutes(1), _clock);
        _callers.Full += (setting, origin) => _warnings.Add($"{setting} {origin}");
    }

    /// <param name="address">The attacker's address; {0} stands for the number of the connection.</param>
    [Theory]
    [InlineData("2001:db8:0:{0}::1", 1)]
    [InlineData("2001:db8:0:{0}00::1", 1)]
    [InlineData("10.0.0.{0}", 16)]
    public void Whoever_has_many_addresses_keeps_nobody_out(string address, int addresses)
    {
        // 300 pupils stay below the 500 connections allowed to one address, so anyone who loses
        // his place lost it to the attacker.
        var pupils = Enumerable.Range(0, 300).Select(_ => Come("192.0.2.1", hasPlayed: true)).ToArray();
        for (var i = 0; i < 3 * Most; i++)
            Come(string.Format(null, address, i % 16 == 0 ? "0" : $"{i % 16:x}".Replace("a", "10").Replace("b", "11").Replace("c", "12").Replace("d", "13").Replace("e", "14").Replace("f", "15")), hasPlayed: false);

        Assert.All(pupils, static pupil => Assert.False(pupil.Ending.IsCancellationRequested));
        var newcomers = Enumerable.Range(0, 50).Select(i => Come($"198.51.100.{i}", hasPlayed: false)).ToArray();
        Assert.All(newcomers, static newcomer => Assert.False(newcomer.Ending.IsCancellationRequested));
        Assert.NotEmpty(_warnings);
        Assert.All(_warnings, warning => Assert.Equal(addresses == 1, warning == $"{AccountLimits.ConnectionsSetting} 2001:db8::"));
    }

    [Fact]
    public void Nobody_gives_way_who_has_played()
    {
        // 1000 players on 200 addresses are 5 for each, so only the limit of all connections is
        // reached.
        var players = Enumerable.Range(0, Most).Select(i => Come($"192.0.2.{i % 200}", hasPlayed: true)).ToArray();
        Assert.True(Come("198.51.100.1", hasPlayed: false).Ending.IsCancellationRequested);
        Assert.All(players, static player => Assert.False(player.Ending.IsCancellationRequested));

        // A warning about an honest address would make the operator raise the wrong limit.
        Assert.All(_warnings, static warning => Assert.StartsWith(AccountLimits.AllConnectionsSetting, warning, StringComparison.Ordinal));
    }

    /// <summary>Callers that were sent away connect again at once.</summary>
    [Fact]
    public void A_full_server_lets_players_log_in_while_others_knock()
    {
        for (var i = 0; i < Most; i++)
            Come($"10.0.0.{i % 16}", hasPlayed: false);

        // ToArray completes all knocks, each followed by another attacker, before the first player
        // is admitted below. A lazy sequence would admit each player before the next one knocks,
        // and nobody would have to wait in the crowd.
        var players = Enumerable.Range(0, 20).Select(i =>
        {
            var player = Knock($"198.51.100.{i}");
            Come($"10.0.0.{i % 16}", hasPlayed: false);
            return player;
        }).ToArray();
        Assert.All(players, player =>
        {
            _callers.Admit(player, hasPlayed: true);
            Assert.False(player.Ending.IsCancellationRequested);
        });
    }

    [Fact]
    public void The_last_place_is_for_the_first_who_comes_unless_he_says_nothing()
    {
        var players = Enumerable.Range(0, Most).Select(i => Come($"192.0.2.{i % 200}", hasPlayed: true)).ToArray();
        _callers.Remove(players[0]);
        // The first caller is not admitted yet. He holds the freed place against the next one at
        // once, but no longer after the clock has moved by 11.
        var first = Knock("198.51.100.1");
        Assert.True(Knock("198.51.100.2").Ending.IsCancellationRequested);
        Assert.False(first.Ending.IsCancellationRequested);

        _clock.Advance(11);
        Assert.False(Knock("198.51.100.2").Ending.IsCancellationRequested);
        Assert.True(first.Ending.IsCancellationRequested);
    }

    private Caller Knock(string address) => _callers.Add(Origin.Of(IPAddress.Parse(address)), CancellationToken.None);

    private Caller Come(string address, bool hasPlayed)
    {
        var caller = Knock(address);
        _callers.Admit(caller, hasPlayed);
        return caller;
    }
}
