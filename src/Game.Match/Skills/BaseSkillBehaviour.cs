using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Match.Skills;

/// <summary>The values of one character for one kind of weapon.</summary>
public abstract partial class BaseSkillBehaviour : DataAsset
{
    private const float MillisecondsPerSecond = 1000;
    private const float TicksPerSecond = 20;

    [Field] public SkillCategory Category { get; private set; } = SkillCategory.Bow;
    [Field(Alias = "abilitySystemItem")] public AbilityGraphItem? AbilityGraph { get; private set; }
    [Field] private SkillRarityMultiplierBehaviour? _rangeMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _cooldownMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _damageMultiplier;
    [Field] private SkillRarityMultiplierBehaviour? _knockBackMultiplier;
    [Field] private float _range = 10;
    [Field] private float _cooldownInSeconds = 3;
    [Field] private short _damage = 400;
    [Field] private byte _knockBack = 10;
    [Field] private bool _dropOnDie = true;
    [Field] private SkillAimType _aimType;
    [Field] private int _maxCharges = 1;
    [Field] private short _delayBetweenCharges;
    [Field] private WeaponSoundBehaviour? _weaponSoundBehaviour;

    /// <summary>The look of the weapon in this character's hands; null for its usual look.</summary>
    [Field] public SkillObject? Look { get; private set; }

    /// <summary>The locks that do not prevent the use of the weapon.</summary>
    [Field] public List<LockOrigin> LockOriginImmunities { get; set; } = [];

    /// <summary>Milliseconds from the first to the last charge.</summary>
    [Field] public short SkillTotalDuration { get; set; }

    /// <summary>A suffix that distinguishes styles with the same category and kind.</summary>
    [Field] public string StyleNameKeyComplement { get; set; } = "";

    /// <summary>The style of this behaviour, named by a category.</summary>
    public abstract SkillCategory Style { get; }

    /// <summary>The localization key of the style's name.</summary>
    [TextKey]
    public string StyleNameKey => (string.IsNullOrWhiteSpace(StyleNameKeyComplement)
        ? $"weapon-style-{Category}-{Style}"
        : $"weapon-style-{Category}-{Style}-{StyleNameKeyComplement}").ToLowerInvariant();

    public float GetRangeFromRarity(SkillRarity rarity) => Scaled(_range, _rangeMultiplier, rarity);

    public float GetCooldownInSecondsFromRarity(SkillRarity rarity) => Scaled(_cooldownInSeconds, _cooldownMultiplier, rarity);

    public short GetDamageFromRarity(SkillRarity rarity) => Scaled(_damage, _damageMultiplier, rarity);

    /// <summary>How many times one use can do the weapon's damage to somebody who stays in its way.</summary>
    public virtual int GetShots(SkillRarity rarity) => 1;

    public SoundEvent GetSoundEvent(SoundType type) => _weaponSoundBehaviour.Exists() ? _weaponSoundBehaviour.GetSoundEvent(type) : default;

    /// <summary>Writes the weapon's values for a rarity. The order of the keys is part of the wire format.</summary>
    public virtual void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        data.Set(GetRangeFromRarity(rarity), NetworkDataType.Range);
        data.Set(ToMilliseconds(GetCooldownInSecondsFromRarity(rarity)), NetworkDataType.Cooldown);
        data.Set(GetDamageFromRarity(rarity), NetworkDataType.Damage);
        data.Set((byte)Scaled((short)_knockBack, _knockBackMultiplier, rarity), NetworkDataType.Knockback);
        data.Set(_dropOnDie, NetworkDataType.DropOnDie);
        data.Set((byte)_maxCharges, NetworkDataType.MaxCharges);
        data.Set(_delayBetweenCharges, NetworkDataType.DelayBetweenCharges);
        if (_delayBetweenCharges > 0)
            data.Set(SkillTotalDuration, NetworkDataType.SkillTotalDuration);

        data.Set((byte)_aimType, NetworkDataType.AimType);
        if (AbilityGraph.Exists())
            data.Set(AbilityGraph.Id, NetworkDataType.AbilityGraphId);
    }

    /// <summary>The weapon's values as matches use them.</summary>
    protected NetworkData GetNetworkData(SkillRarity rarity)
    {
        var data = new NetworkData();
        AddInfoNetworkData(rarity, data);
        return data;
    }

    protected static float Scaled(float value, SkillRarityMultiplierBehaviour? multiplier, SkillRarity rarity) =>
        multiplier.Exists() ? multiplier.ApplyModifier(value, rarity) : value;

    protected static short Scaled(short value, SkillRarityMultiplierBehaviour? multiplier, SkillRarity rarity) =>
        multiplier.Exists() ? multiplier.ApplyModifier(value, rarity) : value;

    protected static short ToMilliseconds(float seconds) => ToShort(seconds * MillisecondsPerSecond);

    protected static short ToTicks(float seconds) => ToShort(seconds * TicksPerSecond);

    /// <summary>Rounds half to even, and clamps values that are too large for the data.</summary>
    private static short ToShort(float value) => (short)Math.Clamp(MathF.Round(value), short.MinValue, short.MaxValue);
}
