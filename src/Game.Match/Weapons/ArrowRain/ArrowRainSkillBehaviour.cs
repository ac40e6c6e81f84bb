using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that causes a rain of arrows.</summary>
public sealed partial class ArrowRainSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _radiusMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _durationMultiplier;
    [Field] private float _radius = 7;
    [Field] private float _durationInSeconds = 1.4f;
    [Field] private float _landingDelayInSeconds = 2;
    [Field] private float _damageIntervalInSeconds = 0.2f;

    public override SkillCategory Style => SkillCategory.ArrowRain;

    public float GetRadiusFromRarity(SkillRarity rarity, float radius) => Scaled(radius, _radiusMultiplier, rarity);

    /// <summary>The duration by rarity. Without a multiplier, the weapon's own duration counts.</summary>
    public float GetDurationFromRarity(SkillRarity rarity, float duration) =>
        _durationMultiplier.Exists() ? _durationMultiplier.ApplyModifier(duration, rarity) : _durationInSeconds;

    public override int GetShots(SkillRarity rarity)
    {
        var data = GetNetworkData(rarity);
        return (int)MathF.Ceiling(data.Get<short>(NetworkDataType.Duration) / (float)data.Get<short>(NetworkDataType.Interval));
    }

    /// <remarks>The duration is in ticks here, unlike that of other weapons.</remarks>
    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(GetRadiusFromRarity(rarity, _radius), NetworkDataType.Radius);
        data.Set(ToTicks(GetDurationFromRarity(rarity, _durationInSeconds)), NetworkDataType.Duration);
        data.Set(ToTicks(_damageIntervalInSeconds), NetworkDataType.Interval);
        data.Set(ToTicks(_landingDelayInSeconds), NetworkDataType.StartDelay);
    }
}
