using Game.Platform.Publisher;
using Game.Platform.Reporting;

namespace Game.Platform.Tests.Publisher;

public sealed class CorvixClientTests : RuntimeTest, ICorvixWrapper
{
    private bool _isReachable = true;
    private bool? _isLogined;

    string ICorvixWrapper.SdkChannel => "duoku";
    string ICorvixWrapper.SubSdkChannel => "Duoku-7";
    int ICorvixWrapper.SupportChannel => 3;

    [Fact]
    public async Task A_guest_is_recognised_and_asked_for_nothing()
    {
        var login = await Runtime.Get<CorvixClient>().Login();
        Assert.True(login.Success);
        Assert.NotEmpty(Runtime.Get<CorvixClient>().SdkChannel);
        Assert.DoesNotContain(login.Token, login.ToString());
        Assert.Equal(login.UserId, (await new CorvixNull().Login()).UserId);
    }

    [Fact]
    public void A_failed_start_is_tried_again()
    {
        Runtime.Set<ICorvixWrapper>(this);
        var client = Runtime.Get<CorvixClient>();
        _isReachable = false;
        Assert.True(client.Init().IsFaulted);
        Assert.False(client.Initialized);
        Assert.Equal("", client.SdkChannel);
        Assert.Null(Runtime.Find<IPublisherClient>());

        _isReachable = true;
        Assert.True(client.Init().IsCompletedSuccessfully);
        Assert.Same(client, Runtime.Find<IPublisherClient>());
        Assert.True(client.IsDuokuChannel);
    }

    [Fact]
    public async Task Who_is_no_longer_logged_in_there_is_logged_out_here()
    {
        Runtime.Set<ICorvixWrapper>(this);
        var client = Runtime.Get<CorvixClient>();
        var logouts = 0;
        client.OnLogout += () => logouts++;
        client.Accept(await client.Login());
        Assert.True(client.IsLogged());

        _isLogined = false;
        Assert.False(client.IsLogged());
        Assert.Equal("", client.Token);
        Assert.Equal(1, logouts);
    }

    Task ICorvixWrapper.Init() => _isReachable ? Task.CompletedTask : Task.FromException(new PublisherException("Nobody answers."));
    Task<CorvixLoginResult> ICorvixWrapper.Login() => Task.FromResult(new CorvixLoginResult("ann", "secret", StatusCode.LoginSuccess));
    bool? ICorvixWrapper.IsLogined() => _isLogined;
    Task ICorvixWrapper.SwitchAccount() => Task.CompletedTask;

    void ICorvixWrapper.SubmitRoleInfo(CorvixRoleInfo role)
    {
    }
}
