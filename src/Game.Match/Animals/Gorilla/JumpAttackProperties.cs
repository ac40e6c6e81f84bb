using System.Numerics;

namespace Game.Match.Animals;

/// <summary>A leap that ends with a blow.</summary>
/// <param name="PlayerNetId">Who leaps.</param>
/// <param name="TicksDuration">The length of the leap.</param>
/// <param name="Radius">How far the blow reaches.</param>
/// <param name="Direction">Where to, on the ground.</param>
/// <param name="Speed">Units per second.</param>
/// <param name="Damage">Of the blow.</param>
/// <param name="Knockback">How hard it pushes.</param>
public readonly record struct JumpAttackProperties(uint PlayerNetId, short TicksDuration, float Radius, Vector2 Direction, float Speed, short Damage, byte Knockback);
