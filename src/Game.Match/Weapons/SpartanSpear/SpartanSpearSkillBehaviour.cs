/*
 * Supplies the numbers of a skill that strikes in successive waves. AddInfoNetworkData lets the
 * base class write first and then adds its own entries, of which only the angle is scaled by
 * rarity.
 */
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that hits in waves, each farther away.</summary>
public sealed partial class SpartanSpearSkillBehaviour : BaseSkillBehaviour
{
    [Field] private short _angle = 60;
    [Field] private float _offset = 2;
    [Field] private SkillRarityMultiplierBehaviour? _angleMultiplier;
    [Field] private float _durationInSeconds = 1.4f;
    [Field] private short _delayBetweenWavesInMillis = 500;
    [Field] private float _waveSize = 3;

    public override SkillCategory Style => SkillCategory.Spartan;

    /// <remarks>The duration is in ticks here, unlike that of other weapons.</remarks>
    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set((short)0, NetworkDataType.StartDelay);
        data.Set(Scaled(_angle, _angleMultiplier, rarity), NetworkDataType.Angle);
        data.Set((short)GameCore.ToTicksFromSeconds(_durationInSeconds), NetworkDataType.Duration);
        // This delay stays in milliseconds, while the duration above is converted to ticks. Code
        // that reads both must convert one of them before comparing.
        data.Set(_delayBetweenWavesInMillis, NetworkDataType.DelayBetweenWaves);
        data.Set(_waveSize, NetworkDataType.WaveSize);
        data.Set(_offset, NetworkDataType.HitOffset);
    }
}
