using Game.Account;
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Connection;

/// <summary>Logs a player in and loads the account.</summary>
/// <param name="end">Cancelled when the player changes. Requests still under way must not affect the next player.</param>
public sealed partial class MetagameLoaderClient(Player player, CancellationToken end = default)
{
    private readonly MetagameLoginClient _login = new();

    [Dependency] private partial MetagameClientQueue Requests { get; }
    [Dependency] private partial IMetagameConfigClient Configs { get; }
    [Dependency] private partial PlayedElsewhere Elsewhere { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>The server's answer to the last login.</summary>
    public AuthenticatePlayerAnswer? Answer { get; private set; }

    /// <summary>Logs in and creates the player's caches, which screens and clients use from then on.</summary>
    /// <remarks>Throws a <see cref="RequestException"/> if the login or the download of the configuration fails.</remarks>
    public async Task<MetagameCacheCollection> Load()
    {
        var (answer, config, arrival) = await Fetch();
        var clock = new SafeClock((long)answer.TimestampUtc, arrival);
        var caches = new MetagameCacheCollection(new PlayerAccount(new MetagameConfigCollection(config, clock.Now())), clock);
        caches.Fill(answer, isFirst: true);
        caches.Serve();
        ListensAttribute.MakeAll();
        Requests.ResumeRequests();
        return caches;
    }

    /// <summary>Logs in again after a lost connection, and updates the existing caches.</summary>
    /// <returns>The match that the player has not left; null if there is none.</returns>
    public async Task<DataMatchInfo?> Reload(MetagameCacheCollection caches)
    {
        Requests.HoldRequests();
        var questions = caches.TeamCache.Questions;
        var (answer, config, arrival) = await Fetch();

        // The open requests belong to another account. Drop them.
        if (answer.DataPlayer.Id != caches.PlayerCache.PublicId)
            Requests.ClearAllRequests();

        // Complete all open changes, then load the account again. Repeat if the player has made further changes meanwhile.
        while (await Requests.CatchUp(end))
            (answer, config, arrival) = await Fetch();

        caches.Clock.SetServerTimestamp((long)answer.TimestampUtc, arrival);
        caches.Account.Config.UpdateConfig(config, caches.Clock.Now());
        caches.Fill(answer, isFirst: false);
        caches.TeamCache.Forget(questions);
        Elsewhere.CatchUp();
        Requests.ResumeRequests();
        Requests.UndoCancelled();
        return answer.DataMatchInfo;
    }

    /// <returns>The answer, the configuration, and the device's time at which the answer arrived.</returns>
    private async Task<(AuthenticatePlayerAnswer Answer, ConfigGameInfo Config, DateTime Arrival)> Fetch()
    {
        try
        {
            Answer = null;
            Answer = await _login.AuthenticatePlayer(player);
            var arrival = Runtime.Current.Time.UtcNow;
            player.Accept(Answer.Token, Answer.DataPlayer.Id);
            var config = await Configs.GetMetagameConfig(Answer.ConfigHash);
            end.ThrowIfCancellationRequested();
            return (Answer, config, arrival);
        }
        catch (RequestException)
        {
            Analytics.Send(new FailedToLoad());
            throw;
        }
    }

    [AnalyticsEvent("MetagameFailedToConnect")]
    private sealed record FailedToLoad;
}
