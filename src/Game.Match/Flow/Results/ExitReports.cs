using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Flow;

/// <summary>Reports players' results to the metagame server until it accepts them.</summary>
public sealed partial class ExitReports(GameNetworkServer server)
{
    private const int TicksBetweenTries = 2 * GameConstants.TicksPerSecond;

    /// <summary>Stores results on disk. Programs that host matches for their own player have none.</summary>
    [Dependency] private partial KeptResults? Kept { get; }

    private readonly Dictionary<string, PlayerExitArgs> _pending = [];
    private readonly List<(PlayerExitArgs Result, Task<PlayerExitAnswer> Answer)> _underWay = [];
    private readonly HashSet<string> _held = [];
    private int _nextTry;

    /// <summary>Whether results still have to reach the metagame server. The match server waits for them before it shuts the match down.</summary>
    public bool HasPending => _pending.Count > 0 || _underWay.Count > 0;

    public void Add(PlayerExitArgs result)
    {
        _pending[result.PlayerID] = result;
        Kept?.Keep(result);
    }

    public PlayerExitArgs? Find(string playerId) => _pending.GetValueOrDefault(playerId);

    /// <summary>Delays a player's report until the match ends.</summary>
    public void Hold(string playerId) => _held.Add(playerId);

    public void Release() => _held.Clear();

    /// <summary>Called each tick.</summary>
    public void Update()
    {
        if (!HasPending || GameCore.Tick < _nextTry)
            return;

        _nextTry = GameCore.Tick + TicksBetweenTries;
        for (var i = _underWay.Count - 1; i >= 0; i--)
        {
            if (!_underWay[i].Answer.IsCompleted)
                continue;

            TakeAnswer(_underWay[i].Result, _underWay[i].Answer);
            _underWay.RemoveAt(i);
        }

        Send();
    }

    /// <summary>Sends all waiting reports at once, because the match ends here.</summary>
    /// <returns>A task that ends when the metagame server has answered all reports, or could not be reached.</returns>
    public Task Finish()
    {
        Release();
        Send();
        return Task.WhenAll(_underWay.Select(static report => report.Answer));
    }

    private void Send()
    {
        foreach (var (playerId, result) in _pending.ToArray())
        {
            if (_held.Contains(playerId))
                continue;

            _pending.Remove(playerId);
            _underWay.Add((result, Send(result, Kept)));
        }
    }

    /// <remarks>Does not continue on the main thread, which may be blocked while the caller waits for this task.</remarks>
    private async Task<PlayerExitAnswer> Send(PlayerExitArgs result, KeptResults? kept)
    {
        var answer = await IMatchRemote.Over(server.QuenzaClusterInterface).PlayerExitRoom(result).ConfigureAwait(false);
        kept?.Forget(result);
        return answer;
    }

    private void TakeAnswer(PlayerExitArgs result, Task<PlayerExitAnswer> answer)
    {
        if (answer.IsCompletedSuccessfully)
            return;

        if (answer.Exception?.InnerException is RequestException { Answer: not null } refusal)
        {
            ServerLog.LogError("[UpdateScores] failed to update player {playerID} score, code: {code}", result.PlayerID, refusal.Code);
            if (Kept != null)
            {
                // The refused result stays on disk, and does not delay the end of the match.
                return;
            }
        }
        else
        {
            ServerLog.LogException(answer.Exception ?? (Exception)new TaskCanceledException(answer), "[UpdateScoresRoutine] failed to update player {playerID} score", result.PlayerID);
        }

        _pending.TryAdd(result.PlayerID, result);
    }
}
