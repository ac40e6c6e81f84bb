/*
 * Checks how players of a publisher's edition log in, get refused, switch, log out and delete
 * their accounts, with the test class itself acting as the publisher's SDK. The constructor
 * registers the class as the wrapper, so a login that the game asks for takes the next result from
 * a queue, or waits on one shared pending task when the queue is empty. A test queues results,
 * calls Start to bring up an account server and then the game, and works the screens with
 * inherited helpers. LogIn and SwitchTo queue a success themselves and tap until the game has
 * taken it.
 */
using Backend.Hosting;
using Backend.Players;
using Game.Account.Configuration;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Screens;
using Game.Screens.Players;
using Game.Screens.Startup;
using Protos;
using Thicket.Play;
using Thicket.Serve;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Tests;

/// <summary>Players of a publisher's edition, who log in with the publisher's accounts.</summary>
public sealed class PublisherTests : HomecomingTest, ICorvixWrapper, IPublisherAccounts, IOnboarding
{
    private readonly Queue<CorvixLoginResult> _logins = [];
    /// <summary>
    /// The answer to each login that finds the queue empty. It stays pending until a test completes
    /// it, which imitates a publisher who never replies.
    /// </summary>
    private readonly TaskCompletionSource<CorvixLoginResult> _lateLogin = new();
    private AccountHost? _server;
    private bool _isLearning;
    /// <summary>
    /// How many calls of Init still have to fail. It keeps falling below zero, where Init succeeds.
    /// </summary>
    private int _failures;

    /// <summary>
    /// Runs before the body of each test, so the wrapper is in place before Start launches the
    /// game.
    /// </summary>
    public PublisherTests() => Runtime.Set<ICorvixWrapper>(this);

    string ICorvixWrapper.SdkChannel => "oppo";
    string ICorvixWrapper.SubSdkChannel => "";
    int ICorvixWrapper.SupportChannel => 0;
    bool IOnboarding.IsOffered => true;

    private Player Player => Runtime.Get<Player>();

    public override void Dispose()
    {
        // The server goes after the base class has cleaned up, and is null if a test never got as
        // far as Start.
        base.Dispose();
        _server?.Dispose();
    }

    [Fact]
    public void Where_the_server_knows_no_publisher_everybody_finds_his_own_account_on_his_machine()
    {
        // The three taps on "Log in" take these in order: the first shows the error, the second is
        // cancelled, and the third brings Ann home.
        _logins.Enqueue(new CorvixLoginResult("", "", StatusCode.LoginFail));
        _logins.Enqueue(new CorvixLoginResult("", "", StatusCode.LoginCancel));
        _logins.Enqueue(new CorvixLoginResult("ann", "secret", StatusCode.LoginSuccess));
        Start();
        Until(() => Shows("Log in"));
        See("8+");
        Tap("Log in");
        See("The login didn't work. Please try again.");
        GoBack();

        // A player who cancels the login keeps the current account.
        Tap("Log in");
        Tap("Log in");
        Until(() => IsAtHome);
        var (ann, session) = (Player.PublicId, Runtime.Get<PlayerPreferencesVolatile>());
        // Marks the session. The same object is read again after the switch to Bob, so the flag
        // has to be cleared on it and not just be absent from a replacement.
        session.WonNewChar = true;

        SwitchTo("bob");
        Assert.NotEqual(ann, Player.PublicId);
        Assert.False(session.WonNewChar);
        SwitchTo("ann");
        Assert.Equal(ann, Player.PublicId);
    }

    [Fact]
    public void Beginners_log_in_before_they_learn_and_find_what_they_have_reached_on_another_machine()
    {
        // From here HasLoggedIn below decides about tokens. The first login is refused for its
        // token "stolen", although the SDK itself reports a success.
        Runtime.Set<IPublisherAccounts>(this);
        Runtime.Set<IOnboarding>(this);
        _logins.Enqueue(new CorvixLoginResult("ann", "stolen", StatusCode.LoginSuccess));
        _logins.Enqueue(new CorvixLoginResult("ann", "secret", StatusCode.LoginSuccess));
        Start();

        // The account server checks the publisher's token, and refuses a wrong one.
        Until(() => Shows("Log in"));
        Tap("Log in");
        Until(() => Shows("The login didn't work. Please try again.") && CanTap("Try again"));
        Tap("Try again");
        Tap("Log in");
        // Set by IOnboarding.Begin, so the login has led a beginner to the tutorial.
        Until(() => _isLearning);

        // A player who has finished the tutorial goes on from there.
        Player.Save(Player.NotLinked, "");
        App.RestartGame();
        // Waits for the state before the restart to pass, since a home screen that still stands
        // would satisfy the next wait at once.
        Until(() => !IsAtHome);
        Until(() => IsAtHome);
        var ann = Player.PublicId;

        // Without local preferences this machine is like another one, so what Ann has reached has
        // to come from her account.
        Runtime.Get<ProtectedPreferences>().DeleteAll("");
        // Reset so that the last assertion shows whether the tutorial has begun a second time.
        _isLearning = false;
        SwitchTo("ann");
        Assert.Equal((ann, false), (Player.PublicId, _isLearning));
    }

    [Fact]
    public void Whoever_hears_nothing_of_the_publisher_can_try_again()
    {
        Start();
        Until(() => Shows("Log in"));
        // The queue is empty, so this login hangs on _lateLogin. LogIn then needs the screen to
        // accept a second attempt.
        Tap("Log in");
        LogIn("ann");
        // The abandoned first login fails only now. Ann is already let in by the second, so no
        // error may appear.
        _lateLogin.SetResult(new CorvixLoginResult("", "", StatusCode.LoginFail));
        Until(() => IsAtHome);
        Assert.False(Shows("The login didn't work. Please try again."));
    }

    /// <summary>The player may have had no network at the start.</summary>
    [Fact]
    public void Whoever_reaches_the_publisher_late_has_his_faults_reported_as_well()
    {
        var monitor = new CrashMonitor();
        Runtime.Set<ICrashMonitor>(monitor);
        // The first Init throws and the next one succeeds, so the monitor has to be started
        // although the publisher was out of reach at first.
        _failures = 1;
        Start();
        LogIn("ann");
        Until(() => IsAtHome);
        Assert.True(monitor.IsRunning);
    }

    [Fact]
    public void Who_has_logged_in_need_not_do_so_again_when_the_server_has_rested()
    {
        var announcements = new Announcements(Runtime.Options.PersistentFolder);
        // Written before Start, so the server announces an hour of rest from the beginning.
        announcements.Write(new Announcement(RestsUntil: Runtime.Time.UtcNow.TotalSeconds() + 3600));
        Start(isPublic: true);
        LogIn("ann");
        Until(() => Shows("Maintenance") && CanTap("Try again"));
        announcements.Write(new Announcement());
        Thread.Sleep(1100);
        // No further login is queued. If the game asked for one, it would get the pending
        // _lateLogin and never come home.
        Tap("Try again");
        Until(() => IsAtHome);
    }

    [Fact]
    public void Who_deletes_his_account_can_log_in_as_somebody_else()
    {
        Start();
        LogIn("ann");
        Until(() => IsAtHome);
        Runtime.Get<Screens>().Open<DeleteAccountPopupViewController>().Forget();
        Until(() => Shows("confirm") && CanTap("confirm"));
        Tap("confirm");
        Until(() => Top is LoginScreenViewController);
    }

    [Fact]
    public void Whom_the_publisher_logs_out_while_no_menu_is_open_logs_in_again_before_he_comes_home()
    {
        Start();
        LogIn("ann");
        Until(() => IsAtHome);
        App.RestartGame();
        // Catches the moment in which the client is connected but the game is not ready, so no
        // menu is there to react to the logout.
        Until(() => Runtime.Find<IMetagameClient>() is { IsConnected: true } && !App.IsReady);
        Runtime.Get<CorvixClient>().LogoutAndNotify();
        LogIn("bob");
        Until(() => IsAtHome);
        Assert.Equal("bob", Player.UserId);
    }

    [Fact]
    public void An_account_that_comes_after_its_player_has_left_is_not_let_in()
    {
        Start();
        // Wraps the registered client and takes its place, so that Ann's login stops halfway, at
        // the request for the configuration.
        var configs = new SlowConfigs(Runtime.Get<IMetagameConfigClient>());
        Runtime.Set<IMetagameConfigClient>(configs);
        LogIn("ann");
        // An answer, even an unfinished one, means that the game has asked and now waits at the
        // gate.
        Until(() => configs.Answer != null);
        Runtime.Get<CorvixClient>().LogoutAndNotify();
        App.RestartGame();
        Until(() => Shows("Log in"));
        // Ann has left and the login screen is back. Only now does the old request get its answer.
        configs.Gate.SetResult();
        Until(() => configs.Answer!.IsCompleted);
        // Gives the game time to act on the late answer, since the assertion would hold trivially
        // before that.
        Wait(0.1);
        Assert.Null(Runtime.Find<MetagameCacheCollection>());
    }

    void IOnboarding.Begin() => _isLearning = true;
    Task<bool> IPublisherAccounts.HasLoggedIn(string userId, string token, string channel) => Task.FromResult(token == "secret");

    /// <summary>
    /// The count is compared before it is lowered: with 1 the first call sees 1 and fails, and the
    /// second sees 0 and succeeds.
    /// </summary>
    Task ICorvixWrapper.Init() => _failures-- > 0 ? Task.FromException(new PublisherException("Nobody is there.")) : Task.CompletedTask;
    Task<CorvixLoginResult> ICorvixWrapper.Login() => _logins.TryDequeue(out var login) ? Task.FromResult(login) : _lateLogin.Task;
    Task ICorvixWrapper.SwitchAccount() => Task.CompletedTask;

    void ICorvixWrapper.SubmitRoleInfo(CorvixRoleInfo role)
    {
    }

    private void Start(bool isPublic = false)
    {
        // The server gets a free port and is made known before the game begins, so that the game
        // connects to this one.
        AccountServices.Use(_server = new AccountHost(RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!, isPublic));
        AppDelegate.Begin();
    }

    /// <summary>Logs in. The first taps may come before the screen accepts them, so it taps again.</summary>
    private void LogIn(string name)
    {
        var login = new CorvixLoginResult(name, "secret", StatusCode.LoginSuccess);
        _logins.Enqueue(login);
        Until(() =>
        {
            if (Shows("Log in") && CanTap("Log in"))
                Tap("Log in");

            // Ends as soon as the game has taken the result, not when the login is complete.
            // Callers wait for the home screen themselves.
            return !_logins.Contains(login);
        });
    }

    private void SwitchTo(string name)
    {
        // Not awaited, because the test has to go on and supply the login that follows.
        Runtime.Get<CorvixClient>().SwitchAccount().Forget();
        LogIn(name);
        Until(() => IsAtHome);
    }

    private sealed class SlowConfigs(IMetagameConfigClient configs) : IMetagameConfigClient
    {
        public TaskCompletionSource Gate { get; } = new();
        public Task<ConfigGameInfo>? Answer { get; private set; }
        public string GetHash() => configs.GetHash();
        /// <summary>
        /// Keeps the task, so a test can see both that a request has come and when it is finished.
        /// A later request replaces it.
        /// </summary>
        public Task<ConfigGameInfo> GetMetagameConfig(string hash) => Answer = Bring(hash);

        private async Task<ConfigGameInfo> Bring(string hash)
        {
            // Once opened, the gate stays open, and later requests pass straight through.
            await Gate.Task;
            return await configs.GetMetagameConfig(hash);
        }
    }

    private sealed class CrashMonitor : ICrashMonitor
    {
        public bool IsRunning { get; private set; }

        public void Initialize(Action? callback) => IsRunning = true;

        public void FinishInitialization()
        {
        }

        public void Log(string message)
        {
        }

        public void LogMessage(string message, bool screenshot, IReadOnlyDictionary<string, string>? properties, CrashReportSeverity severity)
        {
        }

        public void SetPlayer(string publicId, IReadOnlyDictionary<string, string> sessionProperties)
        {
        }

        public void Quit()
        {
        }
    }
}
