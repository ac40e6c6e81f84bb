/*
 * Opens chat and player connections up to and beyond low limits, and checks who is closed, who
 * stays and what the operator is warned of. The base class applies Limits through Configure, and
 * collects the warnings and all opened connections. The last test is about new accounts instead,
 * and closes each connection before the next.
 */
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>An attacker opens as many connections as possible, to keep others out and to exhaust the server's file handles.</summary>
public sealed class ConnectionAttackTests : AttackTest
{
    private const int Most = 40;

    private protected override AccountLimits Limits => new() { Connections = 2 * Most, ConnectionsPerAddress = Most };

    [Fact]
    public async Task A_player_who_comes_to_the_chat_again_and_again_is_there_once()
    {
        var ann = await Login();
        // The longest keep-alive time, 65535 seconds, rules out that silence ends a connection;
        // only the next one of the same player may do so.
        var last = (await Chat(Attacker, ann.Id, ann.Welcome.Token, silence: ushort.MaxValue))!;
        // 80 more connections exceed both limits, 40 for the address and 80 in all, if the old
        // ones are not given back.
        for (var i = 0; i < 2 * Most; i++)
        {
            var next = (await Chat(Attacker, ann.Id, ann.Welcome.Token, silence: ushort.MaxValue))!;
            Assert.True(await HasEnded(last));
            last = next;
        }

        await last.WriteAsync(new MqttPacket(MqttPacketType.Ping, []).Write());
        Assert.Equal(MqttPacketType.PingAnswer, (await MqttPacket.Read(last, CancellationToken.None))!.Type);
    }

    [Fact]
    public async Task Many_players_of_one_address_leave_room_for_all_others()
    {
        var players = new List<ClientConnection>();
        for (var i = 0; i < Most; i++)
            players.Add(await LogIn(Attacker));

        // A player without any match makes room for the next one from the same address, but not for others.
        await LogIn(Neighbour);
        Assert.All(players, static player => Assert.False(player.Ended.IsCompleted));
        await LogIn(Attacker);
        // Waits for the first player's end before the others are checked, because the server
        // closes him in its own time. He came first, and only he may go.
        await players[0].Ended.WaitAsync(TimeSpan.FromSeconds(60));
        Assert.All(players[1..], static player => Assert.False(player.Ended.IsCompleted));
        Assert.Equal([$"{AccountLimits.ConnectionsSetting} {Attacker}"], Warnings);
    }

    [Fact]
    public async Task Accounts_are_made_in_bounds_and_those_who_have_one_get_in()
    {
        var made = 0;
        var token = "";
        RequestException? refusal = null;
        // The bound of 200 ends the loop if the server never refuses.
        while (refusal == null && made < 200)
        {
            var connection = await Connect(Attacker);
            try
            {
                token = (await ILogin.Over(connection).Authenticate(new AuthenticatePlayerArgs())).Token;
                made++;
            }
            catch (RequestException exception)
            {
                refusal = exception;
            }

            // Without this, the 41st connection would meet the limit for one address before the
            // limit on accounts is reached.
            await connection.DisposeAsync();
        }

        Assert.Equal((100, QuenzaCodes.TooMany), (made, refusal?.Code));
        Assert.Equal([$"{AccountLimits.AccountsSetting} {Attacker}"], Warnings);
        // A token of an existing account is still accepted while new accounts from the address are
        // refused.
        await ILogin.Over(await Connect(Attacker)).Authenticate(new AuthenticatePlayerArgs { AccessToken = token });
        await LogIn(Neighbour);
        Wait(seconds: 2);
        await LogIn(Attacker);
    }
}
