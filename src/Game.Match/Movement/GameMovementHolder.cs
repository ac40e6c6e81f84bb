using Game.Match.Analytics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Refers to the local player's movement and reports how often the server had to correct it.</summary>
public sealed class GameMovementHolder(IAnalytics analytics) : NetworkBehaviourHolder<MovementController>
{
    private int _desyncCount;
    private int _lastDesyncCount;

    /// <summary>Corrections since the last question.</summary>
    public int GetLastDesyncCount()
    {
        var since = _desyncCount - _lastDesyncCount;
        _lastDesyncCount = _desyncCount;
        return since;
    }

    protected override void OnBehaviourStart()
    {
        if (IsLocal)
            Behaviour!.OnMovementDesync += Report;
    }

    private void Report(int tick, float positionError, string character, int ping, string matchId)
    {
        _desyncCount++;
        analytics.MovementDesync(tick, positionError, character, ping, matchId);
    }
}
