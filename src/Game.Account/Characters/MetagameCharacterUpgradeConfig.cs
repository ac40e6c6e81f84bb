using System.Globalization;
using Protos;

namespace Game.Account.Characters;

/// <summary>The upgrade tree that all characters share, and each character's weapons.</summary>
/// <remarks>A level's name is "3.0", and its upgrades are "3.1" to "3.9".</remarks>
public sealed class MetagameCharacterUpgradeConfig
{
    private const int MostStepsOfLevel = 9;

    private readonly OrderedDictionary<string, ConfigCharUpgradeLevel> _levels = [];
    private readonly Dictionary<string, ConfigCharUpgradeWeaponAttribute> _attributes = [];
    private ConfigCharUpgrade _config = new();

    /// <summary>All levels and upgrades, from the lowest.</summary>
    public IReadOnlyList<ConfigCharUpgradeLevel> Levels => _config.Levels;

    public int MaxLevel => (int)_config.MaxLevel;
    public int TotalUpgrades => _config.Levels.Count;
    public int MinPlayerLeagueToUpgradeAll => (int)_config.MinPlayerLeagueToUpgradeAll;

    /// <summary>The level that unlocks the primal instinct; 0 if none does.</summary>
    public int PrimalInstinctSlotLevelRequired =>
        _config.Levels.FirstOrDefault(static level => level.Prize?.Reward == "primal_instinct_unlock") is { } found ? RootOf(found.Level) : 0;

    public int MaxGroundSpeed => _config.Levels.Count(static level => level.Prize?.Speed == "ground");
    public int MaxWaterSpeed => _config.Levels.Count(static level => level.Prize?.Speed == "water");

    public int MaxWeapon1Damage => GetMaxDamage(WeaponNumber.Weapon1);
    public int MaxWeapon2Damage => GetMaxDamage(WeaponNumber.Weapon2);
    public int MaxWeapon3Damage => GetMaxDamage(WeaponNumber.Weapon3);

    /// <summary>Multipliers of the speed on ground, from level 1.</summary>
    public IReadOnlyList<float> GroundSpeedProgression => _config.GroundSpeedProgression;

    /// <summary>Multipliers of the speed in water, from level 1.</summary>
    public IReadOnlyList<float> WaterSpeedProgression => _config.WaterSpeedProgression;

    public void UpdateConfig(ConfigCharUpgrade? config)
    {
        if (config == null)
            return;

        _config = config;
        _levels.Clear();
        foreach (var level in config.Levels)
            _levels.Add(level.Level, level);

        // If several characters have the same weapon, the first one's entry counts.
        _attributes.Clear();
        foreach (var weapon in config.CharWeapons.Values.SelectMany(static weapons => weapons.ConfigCharUpgradeWeapon).DistinctBy(static weapon => weapon.WeaponId))
        {
            foreach (var attribute in weapon.Attributes)
                _attributes[GetWeaponAttributeKey(weapon.WeaponId, attribute.AttributeId)] = attribute;
        }
    }

    public static string GetWeaponAttributeKey(string weaponId, string attributeId) => $"weapon_{weaponId}_attribute_{attributeId}";

    public ConfigCharUpgradeWeaponAttribute? GetAttribute(string weaponId, string attributeId) =>
        _attributes.GetValueOrDefault(GetWeaponAttributeKey(weaponId, attributeId));

    public ConfigCharUpgradeLevel? GetConfigCharUpgradeLevel(string level) => _levels.GetValueOrDefault(level);

    /// <summary>A level and its upgrades.</summary>
    public IEnumerable<ConfigCharUpgradeLevel> GetConfigCharUpgradePerLevel(string level) =>
        from name in Enumerable.Range(1, MostStepsOfLevel).Select(step => $"{RootOf(level)}.{step}").Prepend(level)
        let found = GetConfigCharUpgradeLevel(name)
        where found != null
        select found;

    /// <summary>The total number of tokens that a level requires.</summary>
    public int PowerUnitsRequiredByLevel(int level) => level < 1 || level > MaxLevel ? 0 : (int)(GetConfigCharUpgradeLevel($"{level}.0")?.PowerUnitsCost ?? 0);

    /// <summary>The number of tokens that a level requires beyond those of the level before.</summary>
    public int DeltaPowerUnitsRequiredByLevel(int level) =>
        level > MaxLevel ? 0 : PowerUnitsRequiredByLevel(level) - (level < 2 ? 0 : PowerUnitsRequiredByLevel(level - 1));

    /// <summary>The number of tokens that the player has beyond those of the level before.</summary>
    public int DeltaAmount(int currentPowerUnits, int level) =>
        level > MaxLevel ? 0 : currentPowerUnits - (level < 2 ? 0 : PowerUnitsRequiredByLevel(level - 1));

    public int GetRemainingAmountToMax(int currentPowerUnits) => Math.Max(0, PowerUnitsRequiredByLevel(MaxLevel) - currentPowerUnits);

    public int GetSkinIdForChar(string charId) => _config.SkinRewardIds.TryGetValue(charId, out var skin) ? skin : 0;

    public IReadOnlyList<ConfigCharUpgradeWeapon> GetWeaponsForChar(string charId) =>
        _config.CharWeapons.TryGetValue(charId, out var weapons) ? weapons.ConfigCharUpgradeWeapon : [];

    /// <summary>The lowest node of the tree that gives an item.</summary>
    public ConfigCharUpgradeLevel? GetFirstItemRewardLevel() =>
        _levels.Values.Where(static level => level.Prize?.Reward == "item").MinBy(static level => float.Parse(level.Level, CultureInfo.InvariantCulture));

    /// <summary>The points for a weapon in the whole tree.</summary>
    public int GetMaxPoints(WeaponNumber weapon) =>
        _config.Levels.Where(level => level.HasAttributeImprovementAsReward && WeaponNumberExtensions.GetWeaponNumber(level.Prize.Skill) == weapon).Sum(static level => (int)level.Prize.Amount);

    private int GetMaxDamage(WeaponNumber weapon) =>
        _config.Levels.Where(level => level.HasDamageImprovementAsReward && WeaponNumberExtensions.GetWeaponNumber(level.Prize.Damage) == weapon).Sum(static level => (int)level.Prize.Amount);

    private static int RootOf(string level) => int.Parse(level.Split('.')[0], CultureInfo.InvariantCulture);
}
