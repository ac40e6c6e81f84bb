using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Matches;

/// <summary>Finds the player a match, and gives him the pass for it.</summary>
[Listens]
public sealed partial class MatchmakingClient : IDisposable
{
    /// <summary>Servers answer twice a second.</summary>
    public const double LongestSilence = 1.2;

    private const double SecondsToFind = 8;

    private readonly List<TaskCompletionSource<FindMatchAnswer>> _searches = [];

    public MatchmakingClient() => Client.Subscribe(IMatchmaking.Found, OnFindMatch);

    /// <summary>The player's match is gone before it began, and the server has found him another one.</summary>
    public event Action<DataMatchInfo>? Moved;

    /// <summary>The player's match server seems to have ended, and there is no match in place of his.</summary>
    public event Action? Vanished;

    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial IMatchmaking Matchmaking { get; }
    [Dependency] private partial Player Player { get; }

    /// <summary>Asks for a match and waits for it. The code of a failure tells what went wrong, and where.</summary>
    /// <param name="gameMode">Its key.</param>
    /// <param name="isPayingEnergy">The match counts for the special event and costs its energy.</param>
    /// <exception cref="RequestException">There is no match: CB, RET, TO or ERR, a hyphen, and one of <see cref="QuenzaCodes"/>.</exception>
    public async Task<DataMatchInfo> FindMatch(string gameMode, bool isPayingEnergy = false)
    {
        var region = PlayerPreferences.Region is "auto" ? PlayerPreferences.AutoRegion : PlayerPreferences.Region;
        var search = new TaskCompletionSource<FindMatchAnswer>();
        _searches.Add(search);
        Ask(new FindMatchArgs { Region = region, Version = BuildInfo.AppVersion, GameMode = gameMode, IsPayingEnergy = isPayingEnergy }, search).Forget();
        try
        {
            var answer = await search.Task;
            if (answer.Code != QuenzaCodes.Ok)
                throw new RequestException($"CB-{answer.Code}");

            PlayerPreferences.HasPendingWinStreakCalculation = true;
            return answer.MatchInfo;
        }
        finally
        {
            _searches.Remove(search);
        }
    }

    /// <summary>What the player shows at a match that was found. Whoever reads the traffic there learns nothing that opens the account.</summary>
    public IPlayerCredentials CreatePass(DataMatchInfo match) => new PlayerCredentials(PlayerPass.Create(Player.AccessToken, Player.PublicId, match.MatchId), Player.PublicId);

    public void Dispose() => Client.Unsubscribe(IMatchmaking.Found);

    /// <summary>Ends the search when it is in vain. The match may come before the word that the server looks for one.</summary>
    private async Task Ask(FindMatchArgs args, TaskCompletionSource<FindMatchAnswer> search)
    {
        try
        {
            await Matchmaking.FindMatch(args);
            await GameTask.Delay(SecondsToFind, Clock.Unscaled);
            search.TrySetException(new RequestException($"TO-{QuenzaCodes.Timeout}"));
        }
        catch (RequestException failure)
        {
            search.TrySetException(new RequestException($"{(failure.Answer == null ? "ERR" : "RET")}-{failure.Code}", failure.Message));
        }
        catch (OperationCanceledException cancellation)
        {
            // Without a connection nobody will ever answer.
            search.TrySetException(new RequestException($"ERR-{QuenzaCodes.Unknown}", cancellation.Message));
        }
    }

    private void OnFindMatch(FindMatchAnswer answer)
    {
        if (_searches.Count == 0 && answer.MatchInfo is { } match)
            Moved?.Invoke(match);
        else if (_searches.Count == 0)
            Vanished?.Invoke();

        foreach (var search in _searches.ToArray())
            search.TrySetResult(answer);
    }
}
