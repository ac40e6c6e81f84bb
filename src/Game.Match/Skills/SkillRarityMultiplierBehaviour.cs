using Game.Match.Animals;

namespace Game.Match.Skills;

/// <summary>The factors for one value of a weapon in each rarity, relative to its unique form.</summary>
public sealed partial class SkillRarityMultiplierBehaviour : DataAsset
{
    /// <summary>The factors from <see cref="SkillRarity.Uncommon"/> on. The last one holds for all further rarities.</summary>
    [Field] private float[] _multiplier = [0.9f, 0.92f, 0.94f, 0.97f];

    public float ApplyModifier(float value, SkillRarity rarity) => Scales(rarity) ? value * GetMultiplier(rarity) : value;

    public short ApplyModifier(short value, SkillRarity rarity) =>
        Scales(rarity) ? (short)MathF.Round(value * GetMultiplier(rarity)) : value;

    private bool Scales(SkillRarity rarity) => rarity != SkillRarity.Unique && _multiplier.Length > 0;

    private float GetMultiplier(SkillRarity rarity) =>
        rarity < SkillRarity.Uncommon ? 1 : _multiplier[Math.Min(rarity - SkillRarity.Uncommon, _multiplier.Length - 1)];
}
