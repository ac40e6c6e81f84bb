using Engine.Rendering;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Look of a dropped skill, apart from its model.</summary>
/// <param name="Texture">Texture of the model; null for the model's own colours.</param>
/// <param name="GlowColor">Colour of the glow.</param>
/// <param name="RarityEffect">Glow effect of the rarity, from an object pool.</param>
/// <param name="RarityOpacity">Opacity of the glow, from 0 to 1.</param>
/// <param name="CenterY">Middle height of the floating motion, in world units.</param>
/// <param name="AmplitudeY">Amplitude of the floating motion, in world units.</param>
/// <param name="NotAvailableY">Height for players who have no use for the item, in world units.</param>
public readonly record struct DroppableLook(
    SkillCategory Category,
    SkillRarity Rarity,
    string Title,
    Texture? Texture,
    Color RarityColor,
    Color GlowColor,
    SceneObject? RarityEffect,
    float RarityOpacity,
    float CenterY,
    float AmplitudeY,
    float NotAvailableY,
    DropOrigin Origin);
