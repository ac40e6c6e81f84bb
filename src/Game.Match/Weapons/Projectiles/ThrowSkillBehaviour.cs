/*
 * Supplies the radius and speed that ProjectileLauncher later reads from a shot's NetworkData.
 */
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that fires one projectile.</summary>
public sealed partial class ThrowSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _speedMultiplier;
    [Field] private float _speed = 42;

    public override SkillCategory Style => SkillCategory.Bow;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        // The radius is the same for each rarity, whereas the speed goes through Scaled with its
        // optional multiplier.
        data.Set(0.5f, NetworkDataType.Radius);
        data.Set(Scaled(_speed, _speedMultiplier, rarity), NetworkDataType.Speed);
    }
}
