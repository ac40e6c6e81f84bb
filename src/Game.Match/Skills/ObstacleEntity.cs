using Game.Match.Simulation;

namespace Game.Match.Skills;

/// <summary>Marks networked obstacles.</summary>
public sealed partial class ObstacleEntity : GameNetworkBehaviour;
