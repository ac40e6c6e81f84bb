/*
 * Runs the client's PlayerJourney against a real server over local connections, with this class as
 * the tool that shows popups. Begin writes a journey of two steps and logs in; BeginAgain opens a
 * listener, puts a proxy in front of it and starts the client. Happen raises game events, the
 * server decides which popup is due, and the client asks the tool to show it and reports back. The
 * tests compare what was shown with what the server has recorded as passed, also across a cut
 * connection, a refused popup and a match.
 */
using System.Net;
using System.Net.Sockets;
using Backend.Hosting;
using Backend.Journeys;
using Backend.Web;
using Game.Account.Connection;
using Game.LiveOps.Journeys;
using Game.LiveOps.Popups;
using Game.Metagame.Connection;
using Game.Platform.Logs;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Tests.Journeys;

/// <summary>A client follows a journey of popups that the server leads.</summary>
public sealed partial class JourneyPlayTests : BothSidesTest, IPopupTool
{
    /// <summary>
    /// Shared by both sides: the server reads the journey from it and the client keeps its own
    /// files there.
    /// </summary>
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("journeys");
    private readonly List<string> _shown = [];
    private readonly List<string> _fetched = [];
    private AccountListener? _listener;
    private PlayerJourney? _journey;
    /// <summary>
    /// Filled by the proxy's background work and emptied of life by Cut, so access is locked.
    /// </summary>
    private readonly List<TcpClient> _calls = [];
    private TcpListener? _door;
    /// <summary>
    /// The error that the next attempt to show a popup meets, once.
    /// </summary>
    private string? _obstacle;
    private int _begun;

    public event Action<string>? OnPopupShowSuccess;
    public event Action<string, string>? OnPopupShowError;

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    /// <summary>
    /// A clone, so the test reads a state that the server no longer changes.
    /// </summary>
    private JourneyRecord Record => Look(static account => account.Get<JourneyRecord>().Data.Clone());
    /// <summary>
    /// Joins the passed popups in order, such as "ab"; Single throws unless there is exactly one
    /// journey.
    /// </summary>
    private string Passed => Record.Journeys.Values.Single().Passed.Aggregate("", static (all, popup) => all + popup);

    /// <summary>
    /// Stops the client first, then the lines and the server. The folder goes last, because the
    /// others use files in it.
    /// </summary>
    public override void Dispose()
    {
        _journey?.Dispose();
        Cut();
        _listener?.Dispose();
        base.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void Each_popup_comes_once_when_its_event_has_happened()
    {
        Begin();
        // Only the popup of the current step is announced; b follows when a has passed.
        Assert.Equal((1, "a"), (_begun, string.Concat(_fetched)));
        // The first step waits for "End", so this event must not bring the popup.
        Happen("Other");
        Happen("End");
        Until(() => Passed == "a");
        Assert.Equal(["a"], _shown);

        // The server sends the next step as a push.
        Until(() => _fetched.Contains("b"));
        Report(new PlayerExitArgs());

        // A late answer may have restored the state before the push; the client then asks again.
        Until(() =>
        {
            Wait(seconds: 1);
            Happen("End");
            return Passed == "ab";
        });
        // Leaves ample time for a wrong repetition to appear.
        Wait(seconds: 100);
        Frames(5);
        Assert.Equal(["a", "b"], _shown);
        Assert.Equal(1, _begun);
    }

    [Fact]
    public void Who_has_seen_a_popup_while_the_line_was_cut_never_sees_it_again()
    {
        Begin();
        _obstacle = "page-failed-to-load";
        Happen("End");
        // After a failed page the popup stays due and the client may try again.
        Until(() => Record.Journeys["j"].Due == "a" && _obstacle == null);
        Assert.Empty(_shown);

        // From here the client has only what it already knows; it must show the popup without the
        // server.
        Cut();
        Until(() =>
        {
            Wait(seconds: 1);
            return _shown.Count > 0;
        });
        Wait(seconds: 20);
        _journey!.Dispose();
        // The popup was seen, but the server couldn't be told.
        Assert.Equal("", Passed);

        BeginAgain();
        // The report survived the client in a pj_ file, which disappears once the server has it.
        Until(() => Passed == "a" && Directory.GetFiles(_folder.FullName, "pj_*").Length == 0);
        Wait(seconds: 100);
        Frames(5);
        Assert.Equal(["a"], _shown);
    }

    [Fact]
    public void A_popup_that_must_wait_comes_when_home_lets_it()
    {
        Begin();
        _obstacle = "disabled-popup-by-game";
        Happen("End");
        Until(() => _obstacle == null);
        // Unlike a page that failed to load, a popup refused by the game isn't tried again by the
        // client, even in 200 seconds.
        for (var i = 0; i < 20; i++)
            Wait(seconds: 10);

        Assert.Empty(_shown);
        // Plays the part of the home screen, which shows the popup without being asked by the
        // client.
        Show("a");
        Until(() => Passed == "a");
    }

    [Fact]
    public void During_a_match_the_network_is_left_alone()
    {
        Begin();
        Session.InGameplay = true;
        Happen("End");
        Wait(seconds: 100);
        Frames(20);
        // Nothing is due, so the server hasn't heard of the event; it is delivered after the
        // match.
        Assert.Equal("", Record.Journeys["j"].Due);
        Session.InGameplay = false;
        Until(() => Passed == "a");
    }

    void IPopupTool.ShowPopup(string popupId, string? impression)
    {
        if (_obstacle is { } obstacle)
        {
            // Cleared before the event is raised, so an attempt made from the handler already
            // succeeds.
            _obstacle = null;
            OnPopupShowError?.Invoke(popupId, obstacle);
        }
        else
        {
            Show(popupId);
        }
    }

    /// <summary>
    /// Adds only new ids, so the list keeps the order of arrival without duplicates.
    /// </summary>
    void IPopupTool.UpdatePopupList(IReadOnlyList<string> popupIds) => _fetched.AddRange(popupIds.Except(_fetched));

    bool IPopupTool.IsPopupDownloaded(string popupId) => _fetched.Contains(popupId);

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Files = new EditedFiles(_folder.FullName, static _ => null) };

    /// <summary>
    /// The value "1" meets the criterion of the first step, which compares x with 1.
    /// </summary>
    private static void Happen(string name) => Analytics.SendEvent(name, new Dictionary<string, string> { ["x"] = "1" });

    private void Show(string popupId)
    {
        _shown.Add(popupId);
        OnPopupShowSuccess?.Invoke(popupId);
    }

    private void Begin()
    {
        // Step a has a criterion, step b only needs the event. The file lies in the folder that
        // Configure hands to the server.
        File.WriteAllText(Path.Combine(_folder.FullName, JourneyBook.File), """{"journeys": [{"id": "j", "steps": [{"popup": "a", "event": "End", "criteria": [["!event.x", "$EQ", 1]]}, {"popup": "b", "event": "End"}]}]}""");
        Login();
        BeginAgain();
    }

    private void BeginAgain()
    {
        // Also used after Cut, so a new listener and a new proxy are opened each time.
        _listener = AccountListener.OpenLocal(Task.FromResult(Server));
        var id = Account.Player.Data.Id;
        // The client gets the proxy's port, not the listener's, or Cut would have no effect on it.
        var config = new PlayerJourneyConfig { Url = $"http://127.0.0.1:{Open(_listener.Port)}", ApiToken = PlayerPass.Create(Token, id, PlayerPass.LiveOps) };
        var before = _begun;
        Session.PlayerJourney = _journey = PlayerJourney.Begin(config, id, this, new LiveopsMetagameClient(), _folder.FullName, new NullLogger(), () => _begun++);
        // Compares with the count from before, because an earlier client may have begun already.
        Until(() => _begun > before);
    }

    /// <summary>Puts a proxy between client and server, whose connections the test can cut.</summary>
    private int Open(int port)
    {
        // Port 0 lets the system choose a free one, which can be read only after Start.
        _door = new TcpListener(IPAddress.Loopback, 0);
        _door.Start();
        Carry(_door, port).Forget();
        return ((IPEndPoint)_door.LocalEndpoint).Port;
    }

    private void Cut()
    {
        // The door closes first, so no new connection slips in while the others are cut. A second
        // call, as from Dispose, does no harm.
        _door?.Dispose();
        lock (_calls)
            _calls.ForEach(static call => call.Dispose());
    }

    private async Task Carry(TcpListener door, int port)
    {
        try
        {
            while (true)
            {
                var (near, far) = (await door.AcceptTcpClientAsync().ConfigureAwait(false), new TcpClient());
                // Listed before the far side connects, so Cut also reaches a connection that is
                // still being made.
                lock (_calls)
                    _calls.AddRange([near, far]);

                await far.ConnectAsync(IPAddress.Loopback, port).ConfigureAwait(false);
                // One copy for each direction; neither is awaited, so the loop can take the next
                // connection.
                Copy(near, far).Forget();
                Copy(far, near).Forget();
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // The connection was cut.
        }
    }

    private static async Task Copy(TcpClient from, TcpClient to)
    {
        try
        {
            await from.GetStream().CopyToAsync(to.GetStream()).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The connection was cut.
        }
    }
}
