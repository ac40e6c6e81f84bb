using Game.Match.Simulation;

namespace Game.Match.Triggers;

/// <summary>Sets off skills once, at a moment in the course of the match.</summary>
/// <remarks>The event is the tick.</remarks>
public sealed partial class MatchStartTriggerBehaviour : TriggerBehaviour<int>, IGameFixedUpdateObserver
{
    public void FixedUpdateLoop() => CheckTrigger(Tick, once: true);
}
