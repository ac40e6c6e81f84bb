using Game.Account;
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Connection;

/// <summary>Turns a fresh connection into a player with everything that he owns.</summary>
/// <param name="end">From then on somebody else may be here, who must not get what is still under way.</param>
public sealed partial class MetagameLoaderClient(Player player, CancellationToken end = default)
{
    private readonly MetagameLoginClient _login = new();

    [Dependency] private partial MetagameClientQueue Requests { get; }
    [Dependency] private partial IMetagameConfigClient Configs { get; }
    [Dependency] private partial PlayedElsewhere Elsewhere { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>What the server said at the last login.</summary>
    public AuthenticatePlayerAnswer? Answer { get; private set; }

    /// <summary>Logs in and builds the player's caches, which from then on everybody gets.</summary>
    /// <remarks>Fails with a <see cref="RequestException"/>: that of the login, or one with the code of the download.</remarks>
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

    /// <summary>Logs in again after the connection was lost, and brings the same caches up to date.</summary>
    /// <returns>The match that the player has not left, if there is one.</returns>
    public async Task<DataMatchInfo?> Reload(MetagameCacheCollection caches)
    {
        Requests.HoldRequests();
        var (answer, config, arrival) = await Fetch();

        // What somebody else has asked for is no concern of this account.
        if (answer.DataPlayer.Id != caches.PlayerCache.PublicId)
            Requests.ClearAllRequests();

        // Also of what he does while it is fetched again, it would not know.
        while (await Requests.CatchUp(end))
            (answer, config, arrival) = await Fetch();

        caches.Clock.SetServerTimestamp((long)answer.TimestampUtc, arrival);
        caches.Account.Config.UpdateConfig(config, caches.Clock.Now());
        caches.Fill(answer, isFirst: false);
        Elsewhere.CatchUp();
        Requests.ResumeRequests();
        return answer.DataMatchInfo;
    }

    /// <returns>With the device's time at which the answer came.</returns>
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
