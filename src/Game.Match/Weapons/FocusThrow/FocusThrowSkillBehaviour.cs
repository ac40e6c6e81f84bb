/*
 * Holds the tuning of a focus throw and writes it, adjusted for rarity, into the network data from
 * which FocusThrowGameInputSystem reads the radii and the delay.
 */
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that hits a place in a circle, which shrinks while its player aims.</summary>
public sealed partial class FocusThrowSkillBehaviour : BaseSkillBehaviour
{
    [Field] private SkillRarityMultiplierBehaviour? _radiusMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _durationMultiplier;
    [Field] private float _radius = 7;
    [Field] private float _minRadius = 2;
    [Field] private float _durationInSeconds = 1.4f;
    [Field] public float AimDurationInSeconds { get; private set; } = 16;
    [Field] private float _damageDelayInSeconds = 2;

    public override SkillCategory Style => SkillCategory.FocusThrow;

    /// <summary>
    /// Serves both radii, so the wide and the smallest circle follow the same multiplier.
    /// </summary>
    public float GetRadiusFromRarity(SkillRarity rarity, float radius) => Scaled(radius, _radiusMultiplier, rarity);

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(GetRadiusFromRarity(rarity, _radius), NetworkDataType.Radius);
        data.Set(GetRadiusFromRarity(rarity, _minRadius), NetworkDataType.MinValue);
        data.Set(ToMilliseconds(Scaled(_durationInSeconds, _durationMultiplier, rarity)), NetworkDataType.Duration);
        data.Set(ToMilliseconds(AimDurationInSeconds), NetworkDataType.AimDuration);
        // In ticks, unlike the two durations above in milliseconds, because the controller adds it
        // to the spawn tick.
        data.Set(ToTicks(_damageDelayInSeconds), NetworkDataType.StartDelay);
    }
}
