using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>The landing in which the player on this client takes part; none outside of the lobby.</summary>
public sealed class LandingPositionHolder : NetworkBehaviourHolder<LandingController>;
