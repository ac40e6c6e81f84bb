using Game.Match.Simulation;

namespace Game.Match.Triggers;

/// <summary>Triggers skills once, at a moment of the match.</summary>
/// <remarks>The event's data is the tick.</remarks>
public sealed partial class MatchStartTriggerBehaviour : TriggerBehaviour<int>, IGameFixedUpdateObserver
{
    public void FixedUpdateLoop() => CheckTrigger(Tick, once: true);
}
