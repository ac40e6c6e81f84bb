using Backend.Hosting;
using Backend.Players;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Players;

/// <summary>Players with accounts at a publisher. In this test their token there is their name, written backwards.</summary>
public sealed class PublisherTests : ServerTest, IPublisherAccounts
{
    private readonly byte[] _key = [1, 2, 3];
    private Task _way = Task.CompletedTask;

    [Fact]
    public async Task Whoever_logs_in_on_another_machine_finds_his_account()
    {
        var found = await Recognise("ann", "nna");
        Assert.Equal("", found.AccessToken);
        var first = await Login("ann", found);

        found = await Recognise("ann", "nna");
        Assert.Equal(first.Welcome.Token, found.AccessToken);
        Assert.Equal(first.Id, (await Login("ann", found)).Id);

        // The client may have missed the answer with its new account, and sends the login again without it.
        Assert.Equal(first.Id, (await Login("ann", new ChinaLoginAnswer { ChinaUserToken = found.ChinaUserToken })).Id);
        Assert.NotEqual(first.Id, (await Login("bob", await Recognise("bob", "bob"))).Id);
    }

    [Fact]
    public async Task A_guest_takes_along_what_he_has_but_nobody_gets_two_accounts()
    {
        var guest = await Login();
        var found = await Recognise("ann", "nna");
        found.AccessToken = guest.Welcome.Token;
        Assert.Equal(guest.Id, (await Login("ann", found)).Id);

        var other = await Login();
        found.AccessToken = other.Welcome.Token;
        Assert.Equal(guest.Id, (await Login("ann", found)).Id);
        Assert.Equal(other.Id, (await Login(other.Welcome.Token)).Id);
    }

    [Fact]
    public async Task Nobody_gets_the_account_of_somebody_else()
    {
        var ann = await Recognise("ann", "nna");
        await Login("ann", ann);
        Assert.Equal(QuenzaCodes.Unauthorized, await Refuse(Recognise("ann", "bob")));

        var bob = await Recognise("bob", "bob");
        Assert.Equal(QuenzaCodes.Unauthorized, await Refuse(Login("ann", bob)));
        Assert.Equal(QuenzaCodes.Unauthorized, await Refuse(Login("", bob)));
    }

    [Fact]
    public async Task Nobody_is_let_in_while_the_publisher_does_not_answer_and_others_do_not_wait()
    {
        _way = Task.FromException(new HttpRequestException("unreachable"));
        Assert.NotEqual(QuenzaCodes.Unauthorized, await Refuse(Recognise("ann", "nna")));
        Assert.Contains("unreachable", Assert.Single(Faults));

        // A publisher that never answers would otherwise keep the server from shutting down.
        _way = new TaskCompletionSource().Task;
        var refusal = Refuse(Recognise("ann", "nna"));
        for (; !refusal.IsCompleted; await Task.Delay(1))
            Wait(1);

        Assert.NotEqual(QuenzaCodes.Unauthorized, await refusal);
        Faults.Clear();
    }

    async Task<bool> IPublisherAccounts.HasLoggedIn(string userId, string token, string channel)
    {
        // Other players can log in while the publisher's answer is pending.
        await Login();
        await _way;
        return token == new string([.. userId.Reverse()]) && channel == "shop";
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Publisher = new PublisherUsers(this, _key) };

    private static async Task<string> Refuse(Task task) => (await Assert.ThrowsAsync<RequestException>(() => task)).Code;

    private async Task<ChinaLoginAnswer> Recognise(string userId, string token)
    {
        await using var stranger = await TestPlayer.Connect(Server);
        return await IPublisherLogin.Over(stranger).ChinaLogin(new ChinaLoginArgs { Uid = userId, Token = token, Channel = "shop" });
    }

    private Task<TestPlayer> Login(string userId, ChinaLoginAnswer found) =>
        Login(new AuthenticatePlayerArgs { AccessToken = found.AccessToken, ChinaUserToken = found.ChinaUserToken, ChinaLoginArgs = new ChinaLoginArgs { Uid = userId } });
}
