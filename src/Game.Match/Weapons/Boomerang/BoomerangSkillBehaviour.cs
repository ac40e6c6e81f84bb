using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that returns to its thrower.</summary>
public sealed partial class BoomerangSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _speedMultiplier;
    [Field] private float _radius = 0.9f;

    /// <summary>Distance in world units that the boomerang flies in a tick.</summary>
    [Field] private float _speed = 0.8f;

    public override SkillCategory Style => SkillCategory.Boomerang;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(_radius, NetworkDataType.Radius);
        data.Set(Scaled(_speed, _speedMultiplier, rarity), NetworkDataType.Speed);
    }
}
