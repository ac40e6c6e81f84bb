using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Values of two dashes in a row.</summary>
/// <param name="PlayerNetId">Network id of the player.</param>
/// <param name="TicksDuration">Ticks from the first dash to the second.</param>
/// <param name="Direction">Horizontal direction of the first dash.</param>
/// <param name="Speed">Strength of each dash.</param>
/// <param name="Tick">Tick for which the player sent the input.</param>
public readonly record struct DoubleDashProperties(uint PlayerNetId, short TicksDuration, Vector2 Direction, float Speed, int Tick);
