/*
 * Checks what the server does with the operator's announcement, which can set a time until which
 * it rests and the oldest build that it admits. Configure replaces the lookup by a delegate that
 * returns a field, so a test announces something by assigning that field while the server runs.
 * Requests and logins meet the announcement by themselves, whereas idle players are sent away by
 * SendPlayersToRest, which the tests call directly.
 */
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Hosting;

public sealed class AnnouncementTests : ServerTest
{
    /// <summary>
    /// Read anew at each lookup. The empty announcement lets everybody in.
    /// </summary>
    private Announcement _announcement = new();
    private int _looks;

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        FindAnnouncement = () =>
        {
            _looks++;
            return _announcement;
        },
    };

    /// <summary>Mistakes in the announcement's file are reported at the start, before any player connects.</summary>
    [Fact]
    public async Task It_is_read_with_what_else_is_edited()
    {
        await Server.CheckFiles();
        // Exactly one look: the check reads the announcement, and nothing has read it before.
        Assert.Equal(1, _looks);
    }

    [Fact]
    public async Task A_server_that_rests_tells_everybody_until_when()
    {
        var ann = await Login();
        _announcement = new Announcement(RestsUntil: Now + 90);
        var refusal = await Assert.ThrowsAsync<RequestException>(() => IPlayers.Over(ann).ChangeName(new DefaultArgs { Parameter = "Ann" }));
        // The end of the rest travels as Unix seconds in text form, next to the flag that allows a
        // retry, so that a client can tell when to come back.
        Assert.Equal((QuenzaCodes.Maintenance, $"{Now + 90}"), (refusal.Code, refusal.Metadata["maintenanceUntilUnix"]));
        Assert.Equal("true", refusal.Metadata["maintenanceEnableRetry"]);
        Assert.Equal(QuenzaCodes.Maintenance, (await Assert.ThrowsAsync<RequestException>(() => Login())).Code);

        // Results of matches that began before the maintenance still count.
        await Finish(ann, new PlayerExitArgs { RankPosition = 1, ScoreDelta = 8 });
        // The clock now stands exactly at RestsUntil, and the request succeeds: the end itself no
        // longer belongs to the rest.
        Wait(90);
        await IPlayers.Over(ann).ChangeName(new DefaultArgs { Parameter = "Ann" });

        // Players who make no request have to learn of it, too.
        _announcement = new Announcement(RestsUntil: Now + 90);
        await Server.SendPlayersToRest();
        // Ended yields false here, while a player displaced by a login of his own gets true. The
        // ten seconds are real time and only keep a failing test from hanging.
        Assert.False(await ann.Ended.WaitAsync(TimeSpan.FromSeconds(10), TestContext.Current.CancellationToken));
    }

    [Fact]
    public async Task Who_plays_does_so_to_the_end_before_the_server_rests_but_who_missed_the_match_does_not_wait_for_it()
    {
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } } } };
        await using var room = await ConnectRoom(RoomKey);
        var match = new DataRoom { Match = new DataMatchInfo { MatchId = "last", Address = ":7001" } };
        // The room has to be on offer before the players search, so that there is a match for them
        // to find.
        await IRoomRemote.Over(room).OfferRoom(match);
        var (ann, bob) = (await Login(), await Login());
        foreach (var player in new[] { ann, bob })
            await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" });

        match.HasStarted = true;
        // The room reports the match as started with Ann alone. Bob was looking for the same match
        // but is not among its players, so he has nothing to finish.
        match.Players.Add(new RoomPlayer { Id = ann.Id });
        await IRoomRemote.Over(room).OfferRoom(match);
        Wait(seconds: 9);
        _announcement = new Announcement(RestsUntil: Now + 90);
        await Server.SendPlayersToRest();
        Assert.False(await bob.Ended.WaitAsync(TimeSpan.FromSeconds(10), TestContext.Current.CancellationToken));
        // Ann's connection is still open, since she gets a proper refusal. Playing to the end
        // keeps her connected but does not exempt her other requests from the rest.
        await Refuses(QuenzaCodes.Maintenance, () => IPlayers.Over(ann).ChangeName(new DefaultArgs { Parameter = "Ann" }));
    }

    /// <summary>
    /// The oldest admitted build is 12, so 12 itself is welcome. A client that names no build is
    /// treated as too old.
    /// </summary>
    [Theory]
    [InlineData("11", false)]
    [InlineData("12", true)]
    [InlineData("", false)]
    public async Task Games_that_are_too_old_stay_outside(string build, bool isWelcome)
    {
        _announcement = new Announcement(OldestBuild: 12);
        var (client, server) = DuplexStream.CreatePair();
        Server.Accept(server);
        // Opened by hand because the build is sent as an option of the connection. Opening
        // succeeds even for old builds; the refusal comes as the answer to the login, where the
        // client can read its code.
        await using var player = await ClientConnection.Open(client, new Dictionary<string, string> { [Announcement.BuildOption] = build });
        var login = ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs());
        if (isWelcome)
            await login;
        else
            Assert.Equal(QuenzaCodes.NeedUpdate, (await Assert.ThrowsAsync<RequestException>(() => login)).Code);
    }
}
