using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Matches;

/// <summary>Finds matches for the player, and creates the pass to enter them.</summary>
[Listens]
public sealed partial class MatchmakingClient : IDisposable
{
    /// <summary>Seconds of silence after which a match server counts as gone. It normally answers twice a second.</summary>
    public const double LongestSilence = 1.2;

    private const double SecondsToFind = 8;

    private readonly List<TaskCompletionSource<FindMatchAnswer>> _searches = [];

    public MatchmakingClient() => Client.Subscribe(IMatchmaking.Found, OnFindMatch);

    /// <summary>Raised when the match has vanished before its start, and the server has found another one.</summary>
    public event Action<DataMatchInfo>? Moved;

    /// <summary>Raised when the match server has probably ended, and there is no other match.</summary>
    public event Action? Vanished;

    /// <summary>Whether the player is waiting for a match.</summary>
    public bool IsSearching => _searches.Count > 0;

    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial IMatchmaking Matchmaking { get; }
    [Dependency] private partial Player Player { get; }

    /// <summary>Requests a match and waits for it.</summary>
    /// <param name="gameMode">The key of the game mode.</param>
    /// <param name="isPayingEnergy">True if the match counts for the special event and costs its energy.</param>
    /// <exception cref="RequestException">No match was found. The code tells where it failed
    /// (CB, RET, TO or ERR), then a hyphen and one of the <see cref="QuenzaCodes"/>.</exception>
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

    /// <summary>The player's credentials for a match. They do not reveal the
    /// account's token to others who can read the match's network traffic.</summary>
    public IPlayerCredentials CreatePass(DataMatchInfo match) => new PlayerCredentials(PlayerPass.Create(Player.AccessToken, Player.PublicId, match.MatchId), Player.PublicId);

    public void Dispose() => Client.Unsubscribe(IMatchmaking.Found);

    /// <summary>Sends the request, and ends the search if it fails or takes too
    /// long. The match may arrive before the answer to this request.</summary>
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
            // The connection is lost, so no answer will come.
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
