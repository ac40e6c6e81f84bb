using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Names the consumable that an input system uses.</summary>
public sealed class ConsumesAttribute(SkillSubCategory consumable) : ClassAttribute<ConsumableGameInputSystem, SkillSubCategory>(consumable);
