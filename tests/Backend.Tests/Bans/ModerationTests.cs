/*
 * Checks what operators can do to players, such as bans, notices and roles, and what the players,
 * their matches and other players see of it. ConnectOperator opens a connection with the
 * operator's key, and the orders go through IModeration on it. A ban or a notice reaches the
 * player in the same Ban field of his data: ReadBan takes it from a refused login, while a notice
 * lets the login succeed. Time passes only through Wait, in seconds.
 */
using Backend.Bans;
using Backend.Hosting;
using Game.Account.Bans;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Bans;

public sealed class ModerationTests : ServerTest
{
    private const int Hour = 60 * 60;
    private const int Day = 24 * Hour;

    [Fact]
    public async Task A_banned_player_is_sent_away_and_hears_what_is_left_until_it_is_over()
    {
        var ann = await Login();
        // Ends the player's connection as well, which the next check waits for.
        await Order(ann.Id, 2 * Day + 5 * Hour, "cheating", IModeration.Over(await ConnectOperator()).Ban);

        // If the server said that the player has logged in elsewhere, the client would not reconnect by itself.
        Assert.False(await ann.Ended);
        Assert.Equal(("ban", "cheating", "2d5h", false), await ReadBan(ann));
        // 2d5h less 1d5h and one second leaves 23:59:59, which is shown as 1d: the duration is
        // rounded up to full hours.
        Wait(Day + 5 * Hour + 1);
        Assert.Equal("1d", (await ReadBan(ann)).Duration);
        // Leaves 86,399 - 86,398 = 1 second, still shown as 1h. One more second ends the ban, and
        // the old token works again.
        Wait(Day - 2);
        Assert.Equal("1h", (await ReadBan(ann)).Duration);
        Wait(1);
        Assert.Equal(ann.Id, (await Login(ann.Welcome.Token)).Id);
    }

    [Fact]
    public async Task A_ban_for_good_can_be_taken_back()
    {
        var ann = await Login();
        var operators = IModeration.Over(await ConnectOperator());
        await operators.Ban(new ModerationArgs { Player = ann.Id, IsForGood = true });
        Wait(1000 * Day);
        Assert.Equal(("ban", "", "", true), await ReadBan(ann));
        // An order with neither a time nor IsForGood takes the ban back.
        await operators.Ban(new ModerationArgs { Player = ann.Id });
        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataPlayer.Ban);
    }

    [Fact]
    public async Task An_operator_reads_which_decision_of_another_one_is_replaced()
    {
        var ann = await Login();
        var operators = IModeration.Over(await ConnectOperator());
        Assert.DoesNotContain("before", (await operators.Ban(new ModerationArgs { Player = ann.Id, IsForGood = true, Detail = "cheating" })).Outcome, StringComparison.Ordinal);
        // The outcome describes the replaced decision with its reason. This second ban has none,
        // so the next outcome says only "for good".
        Assert.EndsWith("(before: for good for cheating)", (await operators.Ban(new ModerationArgs { Player = ann.Id, IsForGood = true })).Outcome, StringComparison.Ordinal);
        Assert.Equal("is not banned any more (before: for good)", (await operators.Ban(new ModerationArgs { Player = ann.Id })).Outcome);
        Assert.Equal("was not banned", (await operators.Ban(new ModerationArgs { Player = ann.Id })).Outcome);
        // Roles follow the same pattern: an order without Detail takes the role away and names the
        // one before.
        await operators.SetRole(new ModerationArgs { Player = ann.Id, Detail = "content_creator" });
        Assert.Equal("has no role now (before: content_creator)", (await operators.SetRole(new ModerationArgs { Player = ann.Id })).Outcome);
    }

    /// <summary>The match goes on for the others, and the banned player's own result counts as well.</summary>
    [Fact]
    public async Task A_match_sends_the_player_away_and_does_not_let_him_in_again()
    {
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } } } };
        var (ann, bob) = (await Login(), await Login());
        await using var room = await ConnectRoom(RoomKey);
        var match = new DataMatchInfo { MatchId = "first", Address = ":7001", GameMode = "solo", Ports = { new PortInfo { Port = 7001, Protocol = "UDP" } } };
        // The room reports its whole state with each OfferRoom, so the test keeps changing this
        // one object and sends it again.
        var state = new DataRoom { Match = match };
        await IRoomRemote.Over(room).OfferRoom(state);
        foreach (var player in new[] { ann, bob })
        {
            await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" });
            Assert.Equal(player.Id, (await Enter(player)).Profile.Id);
            // The room must list the players it has let in before the server can answer which of
            // them have to go.
            state.Players.Add(new RoomPlayer { Id = player.Id });
        }

        state.HasStarted = true;
        Assert.Empty((await IRoomRemote.Over(room).OfferRoom(state)).GonePlayerIds);
        await Order(ann.Id, Day, "", IModeration.Over(await ConnectOperator()).Ban);
        // The room learns of the ban from the answer to its next report, and sends the player away
        // itself.
        Assert.Equal([ann.Id], (await IRoomRemote.Over(room).OfferRoom(state)).GonePlayerIds);
        // An answer without a profile keeps the player out, even with a pass made from his own
        // token.
        Assert.Null((await Enter(ann)).Profile);
        // The result is reported after the ban, and its 8 points must still reach the account.
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { PlayerID = ann.Id, MatchID = "first", RankPosition = 2, ScoreDelta = 8 });
        Assert.Equal(8u, await ann.Look(static account => account.Player.Data.Trophies));

        Task<PlayerEnterAnswer> Enter(TestPlayer player) =>
            IPlayerRemote.Over(room).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = PlayerPass.Create(player.Welcome.Token, player.Id, "first"), MatchId = "first" });
    }

    [Fact]
    public async Task A_notice_waits_until_the_player_has_read_it()
    {
        var ann = await Login();
        var operators = IModeration.Over(await ConnectOperator());
        await operators.Warn(new ModerationArgs { Player = ann.Id, Detail = NoticeKinds.CodeOfConduct });
        // The notice makes the running client outdated; the next login with the same token then
        // carries it.
        Assert.Single(await ann.Hear(ILogin.Outdated));
        ann = await Login(ann.Welcome.Token);
        Assert.Equal(("notify", NoticeKinds.CodeOfConduct), (ann.Welcome.DataPlayer.Ban.Action, ann.Welcome.DataPlayer.Ban.NotificationType));

        // A second notice comes first, and does not replace the other one.
        await operators.Warn(new ModerationArgs { Player = ann.Id, Detail = NoticeKinds.SelfHarm });
        // The newest notice is shown first. Reading it by its kind uncovers the older one, and
        // after both nothing is left.
        foreach (var kind in new[] { NoticeKinds.SelfHarm, NoticeKinds.CodeOfConduct })
        {
            Assert.Equal(kind, await ann.Look(static account => account.Player.Data.Ban.NotificationType));
            await IBans.Over(ann).ReadNotice(new DefaultArgs { Parameter = kind });
        }

        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataPlayer.Ban);
    }

    [Fact]
    public async Task Players_are_found_by_what_the_operator_knows_of_them()
    {
        var (ann, bob, eve) = (await Login(), await Login(), await Login());
        // Two players share a name and the third has a longer one that begins with it, so a search
        // by name can be unique or ambiguous.
        await Call(ann, "Otter");
        await Call(bob, "Otter");
        await Call(eve, "Otter2");
        var operators = IModeration.Over(await ConnectOperator());
        foreach (var words in new[] { eve.Id, PlayerIds.DisplayablePlayerId(eve.Id).ToUpperInvariant(), "Otter2" })
            Assert.Equal(eve.Id, await Find(words));

        // A name that fits two players is refused, and the message lists both ids for the operator
        // to choose from.
        var refusal = await Assert.ThrowsAsync<RequestException>(() => Find("Otter"));
        Assert.Contains(PlayerIds.DisplayablePlayerId(ann.Id), refusal.Message, StringComparison.Ordinal);
        Assert.Contains(PlayerIds.DisplayablePlayerId(bob.Id), refusal.Message, StringComparison.Ordinal);
        // None of these finds anybody: a misspelt name is not matched loosely, and a percent sign
        // is no wildcard.
        foreach (var words in new[] { "Ottr", "", "%", "ffffffff" })
            await Refuses(QuenzaCodes.NotFound, () => Find(words));

        // Steps of one account force the search to go on over several steps, and to notice a
        // second match that comes in a later one.
        Task<string> Find(string words) => PlayerSearch.Find(operators, words, accountsPerStep: 1);
        static Task Call(TestPlayer player, string name) => player.Change(account =>
        {
            account.Player.Data.Name = name;
            account.Player.Touch();
        });
    }

    [Fact]
    public async Task Everybody_sees_the_roles_of_a_player()
    {
        var (ann, bob) = (await Login(), await Login());
        var operators = IModeration.Over(await ConnectOperator());
        // Each row builds on the one before. A new vip role replaces the old vip role and goes to
        // the end, content_creator stays beside it, a repeated role is not added twice, and an
        // empty one removes all.
        foreach (var (role, expected) in new (string, string[])[]
                 {
                     ("vip_bronze", ["vip_bronze"]), ("content_creator", ["vip_bronze", "content_creator"]), ("vip_gold", ["content_creator", "vip_gold"]), ("vip_gold", ["content_creator", "vip_gold"]), ("", []),
                 })
        {
            await operators.SetRole(new ModerationArgs { Player = ann.Id, Detail = role });
            Assert.Equal(expected, (await IPlayers.Over(bob).GetMetagamePlayerProfile(new DefaultArgs { Parameter = ann.Id })).MetagamePlayerProfile.Player.Roles);
        }

        // A role that the server does not know is refused instead of stored.
        await Refuses(QuenzaCodes.BadRequest, () => operators.SetRole(new ModerationArgs { Player = ann.Id, Detail = "admin" }));
    }

    [Fact]
    public async Task Nobody_but_the_operator_bans()
    {
        var ann = await Login();
        await using var room = await ConnectRoom(RoomKey);
        var order = new ModerationArgs { Player = ann.Id, IsForGood = true };
        // For players and rooms the operator's method does not exist, hence NotFound; a wrong key
        // is answered with Unauthorized.
        await Refuses(QuenzaCodes.NotFound, () => IModeration.Over(ann).Ban(order));
        await Refuses(QuenzaCodes.NotFound, () => IModeration.Over(room).Ban(order));
        // The connection is opened inside the lambda, so that the refusal counts whether it comes
        // while connecting or with the order.
        await Refuses(QuenzaCodes.Unauthorized, async () => await IModeration.Over(await ConnectOperator("guessed")).Ban(order));
    }

    /// <summary>
    /// Takes the operator's method as a delegate and fills in an order limited in time.
    /// </summary>
    private static Task Order(string player, long seconds, string detail, Func<ModerationArgs, Task<ModeratedPlayer>> measure) =>
        measure(new ModerationArgs { Player = player, Seconds = seconds, Detail = detail });

    private Task<ClientConnection> ConnectOperator(string key = RoomKey)
    {
        var (client, server) = DuplexStream.CreatePair();
        // The server must accept its end first, because Open waits for an answer from it.
        Server.Accept(server);
        // The full name is needed because RoomKey alone means the inherited key here, not the
        // class with the names of the options.
        return ClientConnection.Open(client, new Dictionary<string, string> { [Backend.Hosting.RoomKey.Option] = key, [Backend.Hosting.RoomKey.OperatorOption] = "true" });
    }

    /// <summary>Logs in with a banned account, and returns what the refusal says.</summary>
    private async Task<(string Action, string Reason, string Duration, bool Permanent)> ReadBan(TestPlayer player)
    {
        var refusal = await Assert.ThrowsAsync<RequestException>(() => Login(player.Welcome.Token));
        Assert.Equal(QuenzaCodes.Banned, refusal.Code);
        // The refusal carries the same kind of answer as a successful login, with the ban in the
        // player's data.
        var ban = ((AuthenticatePlayerAnswer)refusal.Answer!).DataPlayer.Ban;
        return (ban.Action, ban.Reason, ban.Duration, ban.Permanent);
    }
}
