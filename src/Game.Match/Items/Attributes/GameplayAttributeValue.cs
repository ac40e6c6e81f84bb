using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>The value of one attribute of a player.</summary>
/// <param name="Level">The level of the item or upgrade that gave the value.</param>
/// <param name="MaxLevel">The highest possible level.</param>
public readonly record struct GameplayAttributeValue(float Value, uint Level, uint MaxLevel);
