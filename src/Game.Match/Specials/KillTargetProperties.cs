using Engine.Network;

namespace Game.Match.Specials;

/// <summary>Who hunts whom, and for how much more damage.</summary>
[Wire]
public readonly partial record struct KillTargetProperties(uint HunterId, uint TargetId, float DamageBoostPercentage);
