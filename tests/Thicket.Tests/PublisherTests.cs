using Backend.Players;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Screens.Startup;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Players of a publisher who asks for their accounts.</summary>
public sealed class PublisherTests : HomecomingTest, ICorvixWrapper, IPublisherAccounts, IOnboarding
{
    private readonly Queue<CorvixLoginResult> _logins = [];
    private AccountHost? _server;
    private bool _isLearning;

    public PublisherTests() => Runtime.Set<ICorvixWrapper>(this);

    string ICorvixWrapper.SdkChannel => "oppo";
    string ICorvixWrapper.SubSdkChannel => "";
    int ICorvixWrapper.SupportChannel => 0;
    bool IOnboarding.IsOffered => true;

    private Player Player => Runtime.Get<Player>();

    public override void Dispose()
    {
        base.Dispose();
        _server?.Dispose();
    }

    [Fact]
    public void Where_the_server_knows_no_publisher_everybody_finds_his_own_account_on_his_machine()
    {
        _logins.Enqueue(new CorvixLoginResult("", "", StatusCode.LoginFail));
        _logins.Enqueue(new CorvixLoginResult("", "", StatusCode.LoginCancel));
        _logins.Enqueue(new CorvixLoginResult("ann", "secret", StatusCode.LoginSuccess));
        Start();
        Until(() => Shows("Log in"));
        See("8+");
        Tap("Log in");
        See("The login did not work. Please try again.");
        Tap("Try again");

        // Who thinks better of it finds everything as it was.
        Tap("Log in");
        Tap("Log in");
        Until(() => IsAtHome);
        var ann = Player.PublicId;

        SwitchTo("bob");
        Assert.NotEqual(ann, Player.PublicId);
        SwitchTo("ann");
        Assert.Equal(ann, Player.PublicId);
    }

    [Fact]
    public void Beginners_log_in_before_they_learn_and_find_what_they_have_reached_on_another_machine()
    {
        Runtime.Set<IPublisherAccounts>(this);
        Runtime.Set<IOnboarding>(this);
        _logins.Enqueue(new CorvixLoginResult("ann", "stolen", StatusCode.LoginSuccess));
        _logins.Enqueue(new CorvixLoginResult("ann", "secret", StatusCode.LoginSuccess));
        Start();

        // The server does not believe everything.
        Until(() => Shows("Log in"));
        Tap("Log in");
        Until(() => Shows("The login did not work. Please try again.") && CanTap("Try again"));
        Tap("Try again");
        Tap("Log in");
        Until(() => _isLearning);

        // Whoever has learnt to play goes on from there.
        Player.Save(Player.NotLinked, "");
        App.RestartGame();
        Until(() => !IsAtHome);
        Until(() => IsAtHome);
        var ann = Player.PublicId;

        Runtime.Get<ProtectedPreferences>().DeleteAll("");
        _isLearning = false;
        SwitchTo("ann");
        Assert.Equal((ann, false), (Player.PublicId, _isLearning));
    }

    void IOnboarding.Begin() => _isLearning = true;
    Task<bool> IPublisherAccounts.HasLoggedIn(string userId, string token, string channel) => Task.FromResult(token == "secret");

    Task ICorvixWrapper.Init() => Task.CompletedTask;
    Task<CorvixLoginResult> ICorvixWrapper.Login() => Task.FromResult(_logins.Dequeue());
    Task ICorvixWrapper.SwitchAccount() => Task.CompletedTask;

    void ICorvixWrapper.SubmitRoleInfo(CorvixRoleInfo role)
    {
    }

    private void Start()
    {
        AccountServices.Use(_server = new AccountHost(RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!));
        AppDelegate.Begin();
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
