using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Refers to the landing that the player of this program takes part in, while there is one.</summary>
public sealed class LandingPositionHolder : NetworkBehaviourHolder<LandingController>;
