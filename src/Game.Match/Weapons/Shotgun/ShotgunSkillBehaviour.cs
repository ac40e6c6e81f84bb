/*
 * Supplies the values of a cone weapon, of which only the angle depends on the rarity here, and
 * writes them into the network data of the skill.
 */
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that hits everything in a short cone.</summary>
public sealed partial class ShotgunSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _angleMultiplier;
    [Field] private short _angle = 60;

    public override SkillCategory Style => SkillCategory.Gun;

    public short GetAngleFromRarity(SkillRarity rarity) => Scaled(_angle, _angleMultiplier, rarity);

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(0.7f, NetworkDataType.Radius);
        data.Set(15f, NetworkDataType.Speed);
        // Written as a short, while the rolling bomb stores a float under this same key.
        data.Set(GetAngleFromRarity(rarity), NetworkDataType.Angle);
    }
}
