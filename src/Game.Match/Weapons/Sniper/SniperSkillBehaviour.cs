using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that takes time to aim and has a long range.</summary>
public sealed partial class SniperSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _angleMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _durationMultiplier;
    [Field] private short _angle = 60;
    [Field] private float _durationInSeconds = 1.4f;
    [Field] public float AimDurationInSeconds { get; private set; } = 16;

    /// <summary>Whether the unique weapon has a laser, which shows its aim to all players. Its spread shrinks while it is aimed.</summary>
    [Field] private bool _hasLaser;

    public override SkillCategory Style => SkillCategory.Spear;

    /// <summary>Whether the weapon is aimed before it fires. All others of this kind fire at once.</summary>
    public bool IsAimed(SkillRarity rarity) => _hasLaser && rarity == SkillRarity.Unique;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(0.8f, NetworkDataType.Radius);
        data.Set(0f, NetworkDataType.MoveSpeed);
        data.Set(39f, NetworkDataType.Speed);
        data.Set(Scaled(_angle, _angleMultiplier, rarity), NetworkDataType.Angle);
        data.Set(ToMilliseconds(Scaled(_durationInSeconds, _durationMultiplier, rarity)), NetworkDataType.Duration);
        data.Set(ToMilliseconds(AimDurationInSeconds), NetworkDataType.AimDuration);
        if (!IsAimed(rarity))
            return;

        data.Set((byte)SkillAimType.DynamicAngle, NetworkDataType.AimType);
        data.Set(true, NetworkDataType.HasLaser);
    }
}
