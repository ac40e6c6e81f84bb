using Engine.Rendering;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>What a dropped skill of one rarity looks like, besides its model.</summary>
/// <param name="Texture">Painted on the model; none for the model's own colours.</param>
/// <param name="GlowColor">The colour of the rarity's light.</param>
/// <param name="RarityEffect">The light itself, out of a pool.</param>
/// <param name="RarityOpacity">How strong the light is, from 0 to 1.</param>
/// <param name="CenterY">The height around which it floats.</param>
/// <param name="AmplitudeY">How far it floats up and down.</param>
/// <param name="NotAvailableY">Its height for a player who has no use for it.</param>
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
