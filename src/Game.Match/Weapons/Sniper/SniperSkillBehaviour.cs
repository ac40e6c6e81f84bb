using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>A weapon that takes time to aim and hits far away.</summary>
public sealed partial class SniperSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _angleMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _durationMultiplier;
    [Field] private short _angle = 60;
    [Field] private float _durationInSeconds = 1.4f;
    [Field] public float AimDurationInSeconds { get; private set; } = 16;

    public override SkillCategory Style => SkillCategory.Spear;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(0.8f, NetworkDataType.Radius);
        data.Set(0f, NetworkDataType.MoveSpeed);
        data.Set(39f, NetworkDataType.Speed);
        data.Set(Scaled(_angle, _angleMultiplier, rarity), NetworkDataType.Angle);
        data.Set(ToMilliseconds(Scaled(_durationInSeconds, _durationMultiplier, rarity)), NetworkDataType.Duration);
        data.Set(ToMilliseconds(AimDurationInSeconds), NetworkDataType.AimDuration);
    }
}
