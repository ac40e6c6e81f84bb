using Game.Metagame.Players;
using Game.Platform.Publisher;
using Game.Screens.Startup;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Players of a publisher who asks for their accounts.</summary>
public sealed class PublisherTests : HomecomingTest, ICorvixWrapper
{
    private readonly AccountHost _server;
    private readonly Queue<CorvixLoginResult> _logins = new([new("", "", StatusCode.LoginFail), new("", "", StatusCode.LoginCancel), new("ann", "secret", StatusCode.LoginSuccess)]);

    public PublisherTests()
    {
        Runtime.Set<ICorvixWrapper>(this);
        AccountServices.Use(_server = new AccountHost(RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!));
        AppDelegate.Begin();
    }

    string ICorvixWrapper.SdkChannel => "oppo";
    string ICorvixWrapper.SubSdkChannel => "";
    int ICorvixWrapper.SupportChannel => 0;

    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void Everybody_who_logs_in_finds_his_own_account()
    {
        Until(() => Shows("Log in"));
        See("8+");
        Tap("Log in");
        See("The login did not work. Please try again.");
        Tap("Try again");

        // Who thinks better of it finds everything as it was.
        Tap("Log in");
        Tap("Log in");
        Until(() => IsAtHome);
        var ann = Runtime.Get<Player>().PublicId;

        SwitchTo("bob");
        Assert.NotEqual(ann, Runtime.Get<Player>().PublicId);
        SwitchTo("ann");
        Assert.Equal(ann, Runtime.Get<Player>().PublicId);
    }

    Task ICorvixWrapper.Init() => Task.CompletedTask;
    Task<CorvixLoginResult> ICorvixWrapper.Login() => Task.FromResult(_logins.Dequeue());
    Task ICorvixWrapper.SwitchAccount() => Task.CompletedTask;

    void ICorvixWrapper.SubmitRoleInfo(CorvixRoleInfo role)
    {
    }

    private void SwitchTo(string name)
    {
        _logins.Enqueue(new CorvixLoginResult(name, "secret", StatusCode.LoginSuccess));
        Runtime.Get<CorvixClient>().SwitchAccount().Forget();
        Until(() => Shows("Log in"));
        Tap("Log in");
        Until(() => IsAtHome);
    }
}
