/*
 * Supplies a bomb weapon's radius and duration, each a base value scaled by an optional multiplier
 * for the rarity, and adds both to the network data after the base class's entries.
 */
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that is thrown and explodes.</summary>
public sealed partial class BombSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _radiusMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _durationMultiplier;
    [Field] private float _radius = 7;
    [Field] private float _durationInSeconds = 1.4f;

    public override SkillCategory Style => SkillCategory.Bomb;

    public float GetRadiusFromRarity(SkillRarity rarity) => Scaled(_radius, _radiusMultiplier, rarity);

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(GetRadiusFromRarity(rarity), NetworkDataType.Radius);
        // Scaled in seconds and converted last, so an unscaled 1.4 goes out as 1400.
        data.Set(ToMilliseconds(Scaled(_durationInSeconds, _durationMultiplier, rarity)), NetworkDataType.Duration);
    }
}
