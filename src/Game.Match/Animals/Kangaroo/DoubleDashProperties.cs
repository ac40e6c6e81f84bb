using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Two dashes, one after the other.</summary>
/// <param name="PlayerNetId">Who dashes.</param>
/// <param name="TicksDuration">The ticks from the first to the second.</param>
/// <param name="Direction">Of the first one, on the ground.</param>
/// <param name="Speed">The strength of each.</param>
/// <param name="Tick">The tick that the player meant.</param>
public readonly record struct DoubleDashProperties(uint PlayerNetId, short TicksDuration, Vector2 Direction, float Speed, int Tick);
