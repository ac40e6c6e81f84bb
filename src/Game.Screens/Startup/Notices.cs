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

/// <summary>Finds the answer to what a server has to say to everybody who comes, where it does not help to try again at once.</summary>
internal sealed partial class Notices
{
    private const double RecheckSeconds = 30;

    /// <summary>Seconds until a resting server is asked again. Players spread over them, and do not come back all at once.</summary>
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

    /// <summary>Tells the player on the loading screen, and ends when the game may connect again.</summary>
    /// <returns>False when there is nothing more to say than that the connection failed.</returns>
    public async Task<bool> Tell(Interruption interruption, CancellationToken end)
    {
        switch (interruption)
        {
            case { Event: ConnectionEvent.UpdateNeeded }:
                // It stays while the game asks again now and then, since the server may change its mind.
                if (_shown.IsCompleted || _screen?.Notice is not UpdateNotice)
                {
                    Analytics.Send(new ShownUpdate());
                    _ = Show(new UpdateNotice(Publisher.StoreLink), end);
                }

                await GameTask.Delay(RecheckSeconds, Clock.Unscaled, end);
                return true;
            case { Event: ConnectionEvent.Maintenance, Error: var error }:
                // It stays as well, and the player comes in by himself as soon as the server lets him.
                return await AwaitEndOfRest(Show(new MaintenanceNotice(error!.Metadata), end), end);
            case { Event: ConnectionEvent.Failed, Error.Code: not QuenzaCodes.Unauthorized } when !_shown.IsCompleted && _screen?.Notice is MaintenanceNotice { MinutesLeft: > 0 }:
                // A server that rests is also away for a while.
                return await AwaitEndOfRest(_shown, end);
            case { Event: ConnectionEvent.Migration }:
                await Show(new MigrationNotice(), end);
                return await Restart(end);
            case { Event: ConnectionEvent.Failed, Error.Code: QuenzaCodes.Unauthorized }:
                var isNew = Trust is KnownServers { IsWary: true } known && known.FindIdentity(Servers.MetagameUrl) == null;
                await Show(isNew ? new NewServerNotice(Servers.MetagameUrl, (KnownServers)Trust!) : new StrangerNotice(Servers.MetagameUrl), end);
                return true;
            case { Event: null, Error: { Code: QuenzaCodes.Banned, Answer: AuthenticatePlayerAnswer answer } }:
                return await TellBan(answer, end);
            case { Event: null, Error.Code: QuenzaCodes.Unauthorized }:
                // No server can have given such a token, and none will ever take it.
                if (Player.HasServerAccount && !LoginToken.IsProper(Player.AccessToken))
                    Player.Reset();

                Publisher.LogoutAndNotify();
                Publisher.ShowErrorMessage = true;
                return await Restart(end);
            default:
                return false;
        }
    }

    /// <summary>A ban ends by itself, or is taken back. So its notice stays while the game asks again now and then.</summary>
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

    /// <summary>Never goes on, since everything that waits here ends with the run.</summary>
    private Task<bool> Restart(CancellationToken end)
    {
        App.RestartGame();
        return new TaskCompletionSource<bool>().Task.WaitAsync(end);
    }

    /// <returns>True when it is time to ask again. A player who does not want to wait begins anew.</returns>
    private async Task<bool> AwaitEndOfRest(Task notice, CancellationToken end)
    {
        await Task.WhenAny(notice, GameTask.Delay(double.Lerp(ShortestRestRecheck, LongestRestRecheck, Runtime.Current.Random.NextDouble()), Clock.Unscaled, end));
        end.ThrowIfCancellationRequested();
        return !notice.IsCompleted || await Restart(end);
    }

    /// <summary>Shows a notice in place of the one that the player sees, and of an earlier complaint that the connection failed.</summary>
    /// <returns>Ends once the player has closed it.</returns>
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
