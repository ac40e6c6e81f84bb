using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>What the bots of a match find out together.</summary>
public sealed class BotCommonData
{
    private readonly List<SceneObject> _playersNotInGuardRange = [];
    private readonly Dictionary<SceneObject, int> _lastShots = [];
    private int _tick;

    public void NoteShotAt(SceneObject player) => _lastShots[player] = GameCore.Tick;

    /// <summary>Since when no bot has shot at a player.</summary>
    public int GetTicksSpared(SceneObject player) =>
        Math.Min(GameCore.Tick - _lastShots.GetValueOrDefault(player), GameCore.MatchReferee!.TicksSinceMatchStarted);

    /// <summary>Players whom no guard has an eye on; the answer is good for a second, whoever asks. Do not change the list.</summary>
    /// <param name="range">How near a guard must be.</param>
    /// <param name="safety">Players who burn already do not count.</param>
    /// <param name="tick">Now.</param>
    public List<SceneObject> GetPlayersNotInGuardRange(float range, BotSafety safety, int tick)
    {
        if (tick - _tick < GameConstants.TicksPerSecond)
            return _playersNotInGuardRange;

        _tick = tick;
        _playersNotInGuardRange.Clear();
        var players = GameCore.MatchReferee!.PlayersCollection;
        for (var i = 0; i < players.AllInGamePlayers.Count; i++)
        {
            var player = players.AllInGamePlayers[i];
            if (safety.IsRedZoneSafe(player.Transform.Position) && !IsGuarded(player, players.GuardsInGame, range))
                _playersNotInGuardRange.Add(player);
        }

        return _playersNotInGuardRange;
    }

    private static bool IsGuarded(SceneObject player, IReadOnlyList<SceneObject> guards, float range)
    {
        for (var i = 0; i < guards.Count; i++)
        {
            if (Vector3.DistanceSquared(guards[i].Transform.Position, player.Transform.Position) <= range * range)
                return true;
        }

        return false;
    }
}
