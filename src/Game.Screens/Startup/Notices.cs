using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Screens.Bans;
using Game.Screens.Navigation;
using Game.Screens.Support;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Startup;

/// <summary>Handles errors of the server after which an immediate retry is useless, such as maintenance or a ban.</summary>
internal sealed partial class Notices
{
    private const double RecheckSeconds = 30;

    /// <summary>Limits in seconds for the random time until a server in maintenance is asked again, so that not all players come back at once.</summary>
    private const double ShortestRestRecheck = 20, LongestRestRecheck = 40;

    private NoticeViewController? _screen;
    private Task _shown = Task.CompletedTask;
    private BanController? _ban;
    private TaskCompletionSource _readBan = new();

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial IAppDelegate App { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial IServerTrust? Trust { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial OperatorPages Pages { get; }

    /// <summary>Shows a notice on the loading screen, and completes when the game may connect again.</summary>
    /// <returns>False if there is no special notice for the error.</returns>
    public async Task<bool> Tell(Interruption interruption, CancellationToken end)
    {
        switch (interruption)
        {
            case { Event: ConnectionEvent.UpdateNeeded }:
                // The notice stays open while the game retries in the background, since the server may change its mind.
                if (_shown.IsCompleted || _screen?.Notice is not UpdateNotice)
                {
                    Analytics.Send(new ShownUpdate());
                    _ = Show(new UpdateNotice(Publisher.StoreLink), end);
                }

                await GameTask.Delay(RecheckSeconds, Clock.Unscaled, end);
                return true;
            case { Event: ConnectionEvent.Maintenance, Error: var error }:
                // This notice stays open, too. The player gets in as soon as the server allows it.
                return await AwaitEndOfRest(Show(new MaintenanceNotice(error!.Metadata), end), end);
            case { Event: ConnectionEvent.Failed, Error.Code: not QuenzaCodes.Unauthorized } when !_shown.IsCompleted && _screen?.Notice is MaintenanceNotice { MinutesLeft: > 0 }:
                // During the maintenance the server can also be unreachable for a while.
                return await AwaitEndOfRest(_shown, end);
            case { Event: ConnectionEvent.Migration }:
                await Show(new MigrationNotice(), end);
                return await Restart(end);
            case { Event: ConnectionEvent.Failed, Error.Code: QuenzaCodes.Unauthorized }:
                var isNew = Trust is KnownServers known && known.FindIdentity(Servers.MetagameUrl) == null;
                var notice = Show(isNew ? new NewServerNotice(Servers.MetagameUrl, (KnownServers)Trust!) : new StrangerNotice(Servers.MetagameUrl), end);

                // The stranger may be the login page of a hotel's network, which is gone as soon as the player has logged in there.
                await Task.WhenAny(notice, GameTask.Delay(RecheckSeconds, Clock.Unscaled, end));
                end.ThrowIfCancellationRequested();
                return true;
            case { Event: null, Error: { Code: QuenzaCodes.Banned, Answer: AuthenticatePlayerAnswer answer } }:
                return await TellBan(answer, end);
            case { Event: null, Error.Code: QuenzaCodes.Unauthorized }:
                // A token in a wrong format can never have come from a server, so that no server will ever accept it.
                if (Player.HasServerAccount && !LoginToken.IsProper(Player.AccessToken))
                    Player.Reset();

                Publisher.LogoutAndNotify();
                Publisher.ShowErrorMessage = true;
                return await Restart(end);
            default:
                return false;
        }
    }

    /// <summary>Shows a ban. The notice stays open while the game retries in the background, since the ban may end or be lifted.</summary>
    private async Task<bool> TellBan(AuthenticatePlayerAnswer answer, CancellationToken end)
    {
        await Pages.Load();
        if (_ban?.Update(answer.DataPlayer?.Ban) != true)
        {
            _readBan = new TaskCompletionSource();
            Wireframe.CancelConnectionError(AccountConnection.Requester);
            _ban = Wireframe.PresentBanPopup(answer, _readBan.SetResult);
            if (_ban == null)
                return false;
        }

        await Task.WhenAny(_readBan.Task, GameTask.Delay(RecheckSeconds, Clock.Unscaled, end));
        end.ThrowIfCancellationRequested();
        return true;
    }

    /// <summary>Restarts the game, and never completes. All callers end with this run.</summary>
    private Task<bool> Restart(CancellationToken end)
    {
        App.RestartGame();
        return new TaskCompletionSource<bool>().Task.WaitAsync(end);
    }

    /// <returns>True when it is time to ask the server again. If the player closes the notice before, the game restarts.</returns>
    private async Task<bool> AwaitEndOfRest(Task notice, CancellationToken end)
    {
        await Task.WhenAny(notice, GameTask.Delay(double.Lerp(ShortestRestRecheck, LongestRestRecheck, Runtime.Current.Random.NextDouble()), Clock.Unscaled, end));
        end.ThrowIfCancellationRequested();
        return !notice.IsCompleted || await Restart(end);
    }

    /// <summary>Shows a notice in place of the present one, and closes the message that the connection failed.</summary>
    /// <returns>Completes once the player has closed the notice.</returns>
    private Task Show(Notice notice, CancellationToken end)
    {
        Wireframe.CancelConnectionError(AccountConnection.Requester);
        if (_shown.IsCompleted)
            _shown = Screens.Open<NoticeViewController>(notice, screen => _screen = screen, on: Wireframe.CurrentLoadingViewController).WaitAsync(end);
        else
            _screen!.Latest = notice;

        return _shown;
    }

    [AnalyticsEvent("ShowForceUpdatePopup")]
    private sealed record ShownUpdate;
}
