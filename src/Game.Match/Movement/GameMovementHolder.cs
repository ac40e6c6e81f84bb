using Game.Match.Simulation;
using Game.Platform.Reporting;

namespace Game.Match.Movement;

/// <summary>Holds the local player's movement, and reports how often the server had to correct it.</summary>
public sealed partial class GameMovementHolder : NetworkBehaviourHolder<MovementController>
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private int _desyncCount;
    private int _lastDesyncCount;

    /// <summary>Returns the number of corrections since the last call.</summary>
    public int GetLastDesyncCount()
    {
        var since = _desyncCount - _lastDesyncCount;
        _lastDesyncCount = _desyncCount;
        return since;
    }

    protected override void OnBehaviourStart()
    {
        if (!IsLocal)
            return;

        // After watching another player, the holder gets a controller back to which it has subscribed already.
        Behaviour!.OnMovementDesync -= Report;
        Behaviour.OnMovementDesync += Report;
    }

    private void Report(int tick, float positionError, string character, int ping, string matchId)
    {
        _desyncCount++;
        Analytics.Send(new Corrected(tick, positionError, ping, character, matchId));
    }

    [AnalyticsEvent("MovementDesync")]
    private sealed record Corrected([property: AnalyticsKey("Tick")] int Tick, [property: AnalyticsKey("Error")] float Error, int Ping, string Character, string MatchId);
}
