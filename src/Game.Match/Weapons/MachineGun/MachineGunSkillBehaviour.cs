/*
 * Holds the base values of a burst weapon and writes them, scaled for a rarity, into the network
 * data of the skill. AddInfoNetworkData takes the duration and the bullet interval from the public
 * getters, so both routes give the same numbers. GetShots keeps no count of its own but derives it
 * from the network data.
 */
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon that fires bursts.</summary>
public sealed partial class MachineGunSkillBehaviour : BaseSkillBehaviour
{
    [Field] private bool _soundPerBullet = true;
    [Field] private SkillRarityMultiplierBehaviour? _angleMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _durationMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _bulletsPerMillisecondMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _speedMultiplier;
    [Field] private short _angle = 60;
    [Field] private float _durationInSeconds = 1.4f;
    /// <summary>
    /// An interval in spite of its name, so a lower value fires faster: at 140, a burst of 1400 ms
    /// spans ten intervals.
    /// </summary>
    [Field] private short _bulletsPerMillisecond = 140;
    [Field] private float _speed = 42;

    public override SkillCategory Style => SkillCategory.MachineGun;

    /// <summary>Milliseconds between two bullets.</summary>
    public short GetBulletsPerMsFromRarity(SkillRarity rarity) => Scaled(_bulletsPerMillisecond, _bulletsPerMillisecondMultiplier, rarity);

    public float GetDurationInSecondsFromRarity(SkillRarity rarity) => Scaled(_durationInSeconds, _durationMultiplier, rarity);

    public override int GetShots(SkillRarity rarity) => AimShootProperties.Of(GetNetworkData(rarity), InventorySlotType.None).Shots;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(0.5f, NetworkDataType.Radius);
        // The cast keeps the value a short, as a bare 0 would be an int.
        data.Set((short)0, NetworkDataType.StartDelay);
        data.Set(Scaled(_speed, _speedMultiplier, rarity), NetworkDataType.Speed);
        data.Set(Scaled(_angle, _angleMultiplier, rarity), NetworkDataType.Angle);
        // The duration is in seconds up to here and stored in milliseconds, like the bullet
        // interval: 1.4 becomes 1400.
        data.Set(ToMilliseconds(GetDurationInSecondsFromRarity(rarity)), NetworkDataType.Duration);
        data.Set(GetBulletsPerMsFromRarity(rarity), NetworkDataType.BulletPerMilli);
        data.Set(_soundPerBullet, NetworkDataType.SoundPerBullet);
    }
}
