using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Says which consumable an action uses.</summary>
public sealed class ConsumesAttribute(SkillSubCategory consumable) : ClassAttribute<ConsumableGameInputSystem, SkillSubCategory>(consumable);
