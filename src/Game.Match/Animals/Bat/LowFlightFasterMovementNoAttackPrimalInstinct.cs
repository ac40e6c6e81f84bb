/*
 * Raises the special's speed by a fixed amount and its duration by a share, then makes
 * LowFlightController drop its cached properties, without which the flight would keep the old
 * values.
 */
using Game.Match.Instincts;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Makes the bat fly faster and longer.</summary>
public sealed partial class LowFlightFasterMovementNoAttackPrimalInstinct : SkillPrimalInstinct
{
    [Field] private float _speedIncrease = 1.2f;

    /// <summary>Share by which the flight lasts longer.</summary>
    [Field] private float _durationIncrease = 0.4f;

    protected override void Change(NetworkData special)
    {
        special.Set(special.Get<float>(NetworkDataType.Speed) + _speedIncrease, NetworkDataType.Speed);
        // A duration of 2000 becomes about 1.4 * 2000 = 2800. The limit keeps the cast to short
        // from overflowing.
        special.Set((short)Math.Min((1 + _durationIncrease) * special.Get<short>(NetworkDataType.Duration), short.MaxValue), NetworkDataType.Duration);
        GetComponent<LowFlightController>()?.RebuildProperties();
    }
}
