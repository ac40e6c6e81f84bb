/*
 * Supplies the network data of a lunging weapon: the base class writes its entries first, then the
 * speed is added, 0.4 unless configured otherwise and scaled for the rarity.
 */
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon with which its player lunges forward.</summary>
public sealed partial class MeleeSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _speedMultiplier;
    [Field] private float _speed = 0.4f;

    public override SkillCategory Style => SkillCategory.Melee;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(Scaled(_speed, _speedMultiplier, rarity), NetworkDataType.Speed);
    }
}
