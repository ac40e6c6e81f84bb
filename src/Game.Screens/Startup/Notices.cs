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

    private Task _update = Task.CompletedTask, _rest = Task.CompletedTask;
    private MaintenanceNotice? _restNotice;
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
                if (_update.IsCompleted)
                {
                    Analytics.Send(new ShownUpdate());
                    _update = Show(new UpdateNotice(Publisher.StoreLink), end);
                }

                await GameTask.Delay(RecheckSeconds, Clock.Unscaled, end);
                return true;
            case { Event: ConnectionEvent.Maintenance, Error: var error }:
                // It stays as well, and the player comes in by himself as soon as the server lets him.
                if (_rest.IsCompleted)
                    _rest = Show(_restNotice = new MaintenanceNotice(error!.Metadata), end);
                else
                    _restNotice!.Read(error!.Metadata);

                await Task.WhenAny(_rest, GameTask.Delay(double.Lerp(ShortestRestRecheck, LongestRestRecheck, Runtime.Current.Random.NextDouble()), Clock.Unscaled, end));
                end.ThrowIfCancellationRequested();
                return !_rest.IsCompleted || await Restart(end);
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

    /// <summary>Takes the place of an earlier complaint that the connection failed.</summary>
    private Task Show(Notice notice, CancellationToken end)
    {
        Wireframe.CancelConnectionError(AccountConnection.Requester);
        return Screens.Open<NoticeViewController>(notice, on: Wireframe.CurrentLoadingViewController).WaitAsync(end);
    }

    [AnalyticsEvent("ShowForceUpdatePopup")]
    private sealed record ShownUpdate;
}
