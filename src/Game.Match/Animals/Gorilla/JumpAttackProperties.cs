using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Values of a leap with an attack on landing.</summary>
/// <param name="PlayerNetId">Network id of the player.</param>
/// <param name="TicksDuration">Ticks of the leap.</param>
/// <param name="Radius">Radius of the attack in world units.</param>
/// <param name="Direction">Horizontal direction.</param>
/// <param name="Speed">Speed in world units per second.</param>
/// <param name="Damage">Damage of the attack.</param>
/// <param name="Knockback">Strength of the knockback.</param>
public readonly record struct JumpAttackProperties(uint PlayerNetId, short TicksDuration, float Radius, Vector2 Direction, float Speed, short Damage, byte Knockback);
