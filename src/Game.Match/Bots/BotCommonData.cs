using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Data that all bots of a match share.</summary>
public sealed class BotCommonData
{
    private readonly List<SceneObject> _playersNotInGuardRange = [];
    private readonly Dictionary<SceneObject, int> _lastShots = [];
    private int _tick;

    public void NoteShotAt(SceneObject player) => _lastShots[player] = GameCore.Tick;

    /// <summary>Ticks since a bot last shot at the player.</summary>
    public int GetTicksSpared(SceneObject player) =>
        Math.Min(GameCore.Tick - _lastShots.GetValueOrDefault(player), GameCore.MatchReferee!.TicksSinceMatchStarted);

    /// <summary>
    /// Returns the players who have no guard near them. The result is cached for a second, whatever the arguments; do not change the list.
    /// </summary>
    /// <param name="range">Distance in world units within which a guard must be.</param>
    /// <param name="safety">Excludes players who are already in the fire.</param>
    /// <param name="tick">The present tick.</param>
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
