/*
 * Checks how a token, a connection and an account belong together. A login without a token creates
 * an account, one with a token returns to it, and the newer connection displaces the older. The
 * requests sent before and after these steps show who may still act on the account.
 */
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Hosting;

public sealed class LoginTests : ServerTest
{
    [Fact]
    public async Task Whoever_has_the_token_has_the_account()
    {
        var ann = await Login();
        await IPlayers.Over(ann).ChangeName(new DefaultArgs { Parameter = "Ann" });
        var again = await Login(ann.Welcome.Token);
        Assert.Equal((ann.Id, "Ann"), (again.Id, again.Welcome.DataPlayer.Name));
        Assert.NotEqual(ann.Id, (await Login()).Id);
    }

    [Fact]
    public async Task The_second_login_ends_the_first()
    {
        var ann = await Login();
        var again = await Login(ann.Welcome.Token);
        await Refuses(() => IConnectionHealth.Over(ann).HealthCheck());
        Assert.True(await ann.Ended);
        await IConnectionHealth.Over(again).HealthCheck();
    }

    [Fact]
    public async Task Nothing_changes_behind_the_back_of_who_has_just_logged_in()
    {
        var first = await Login();
        var token = first.Welcome.Token;
        // The outcome depends on timing, so the race is run many times.
        for (var i = 0; i < 50; i++)
        {
            await using var second = await TestPlayer.Connect(Server);
            var login = second.Login(token);
            // Started while the login is still under way, so some requests may come before it,
            // others too late.
            Task[] late = [.. Enumerable.Range(0, 20).Select(_ => IPlayers.Over(first).ExchangeGems(new ExchangeGemsArgs { MissingGold = 1 }))];
            await login;
            // Requests that came too late fail, and the empty continuation swallows that. It still
            // waits for the last of them, so that a late change would show in the comparison.
            await Task.WhenAll(late).ContinueWith(static _ => { }, TaskScheduler.Default);
            // An exchange counts either before the welcome was written or not at all. Otherwise
            // the client would show a different amount of gold than the account holds.
            Assert.Equal(second.Welcome.DataPlayer.Gold, await second.Look(static account => account.Player.Data.Gold));
            first = await Login(token);
        }
    }

    [Fact]
    public async Task Strangers_do_nothing_but_log_in()
    {
        await using var stranger = await TestPlayer.Connect(Server);
        var refusal = await Assert.ThrowsAsync<RequestException>(() => IPlayers.Over(stranger).ChangeName(new DefaultArgs { Parameter = "Ann" }));
        Assert.Equal(QuenzaCodes.Unauthorized, refusal.Code);
        // An unknown token is refused and does not lead to a new account.
        refusal = await Assert.ThrowsAsync<RequestException>(() => stranger.Login("0123456789ABCDEF"));
        Assert.Equal(QuenzaCodes.Unauthorized, refusal.Code);
        // The same connection still answers after two refusals, and the health check works without
        // a login.
        Assert.Equal(Now, (long)(await IConnectionHealth.Over(stranger).HealthCheck()).TimestampUtc);
    }
}
