using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>One attribute of a player.</summary>
/// <param name="Level">The level that gave the value.</param>
/// <param name="MaxLevel">The highest level there is.</param>
public readonly record struct GameplayAttributeValue(float Value, uint Level, uint MaxLevel);
