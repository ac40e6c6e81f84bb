using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that hits all around its player.</summary>
public sealed partial class RoundMeleeSkillBehaviour : BaseSkillBehaviour
{
    [Field] private short _swingAngle = 360;

    public override SkillCategory Style => SkillCategory.RoundMelee;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(_swingAngle, NetworkDataType.Angle);
    }
}
