using Game.Match.Core;

namespace Game.Match.Characters;

/// <summary>Marks networked obstacles.</summary>
public sealed partial class ObstacleEntity : GameNetworkBehaviour;
