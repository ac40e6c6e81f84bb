using Engine.Network;

namespace Game.Match.Animals;

/// <summary>The eagle, its prey, and the additional damage.</summary>
[Wire]
public readonly partial record struct KillTargetProperties(uint HunterId, uint TargetId, float DamageBoostPercentage);
