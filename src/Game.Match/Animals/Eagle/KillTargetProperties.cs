using Engine.Network;

namespace Game.Match.Animals;

/// <summary>Who hunts whom, and for how much more damage.</summary>
[Wire]
public readonly partial record struct KillTargetProperties(uint HunterId, uint TargetId, float DamageBoostPercentage);
