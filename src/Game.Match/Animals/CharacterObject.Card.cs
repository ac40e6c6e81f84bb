using Game.Account.Characters;
using Game.Match.Configuration;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <remarks>The card shows the values of unique weapons.</remarks>
public sealed partial class CharacterObject
{
    /// <summary>Share by which each level raises the health and the weapons' damage. It matches the effect of levels in a match.</summary>
    public static readonly float GrowthByLevel = LevelDifference.GetDamageMultiplier(1) - 1;

    private const int HighestLevel = 15;
    private const float FirstLevelFactor = 2.6600194f;
    private const float HighestLevelFactor = 8.137059f;

    /// <summary>Inventory of the animal's controller template.</summary>
    public GameInventoryController Inventory => ComponentOf<GameInventoryController>();

    private int MaxHealth => ComponentOf<HealthController>().MaxHealth;

    /// <summary>Returns the animal's three weapons.</summary>
    public List<BaseSkillBehaviour> GetWeapons()
    {
        var inventory = Inventory;
        return [inventory.FirstWeaponBehaviour!, inventory.SecondWeaponBehaviour!, inventory.ThirdWeaponBehaviour!];
    }

    /// <summary>Returns the damage that players see when one hit of the weapon strikes a player of the same level.</summary>
    public static int GetDamageForWeapon(int level, BaseSkillBehaviour weapon, SkillRarity rarity = SkillRarity.Unique) =>
        GetShownHealth(ShotgunDamageAmplifier.GetDamageBetweenPlayers(weapon.Category, weapon.GetDamageFromRarity(rarity)), level);

    /// <summary>Returns ten times the range; 0 for unlimited range.</summary>
    public static int GetRangeForWeapon(BaseSkillBehaviour weapon)
    {
        var range = weapon.GetRangeFromRarity(SkillRarity.Unique);
        return float.IsPositiveInfinity(range) ? 0 : (int)range * 10;
    }

    /// <summary>
    /// Converts health or damage from a match into the values that players see on the
    /// card. There a level raises the health, while in a match it reduces damage.
    /// </summary>
    public static int GetShownHealth(int health, int level) => ConvertValue(health, GrowthByLevel, Math.Max(0, level));

    /// <summary>Returns a value after compound growth by a share per level.</summary>
    public static int ConvertValue(int value, float percentage, int level) => (int)MathF.Round(MathF.Pow(1 + percentage, level) * value);

    public List<CharacterModifier> GetDamageModifiers(int weapon1Level, int weapon2Level, int weapon3Level, GameSkillsConfig skillsConfig)
    {
        int[] levels = [weapon1Level, weapon2Level, weapon3Level];
        return [.. GetWeapons().Select((weapon, index) => LineOf(weapon, GetDamageForWeapon(levels[index], weapon), skillsConfig))];
    }

    /// <summary>Returns the damage of all weapons at the same level, and any bonus damage.</summary>
    public List<CharacterModifier> OldGetDamageModifiers(int level, GameSkillsConfig skillsConfig) =>
        [.. GetDamageModifiers(level, level, level, skillsConfig), .. BonusDamage.Where(static bonus => bonus.Value > 0)];

    public List<CharacterModifier> GetRangeModifiers(GameSkillsConfig skillsConfig) =>
        [.. GetWeapons().Select(weapon => LineOf(weapon, GetRangeForWeapon(weapon), skillsConfig)), .. BonusRange.Where(static bonus => bonus.Value > 0)];

    public List<CharacterModifier> GetDurabilityModifiers(int level, GameSkillsConfig skillsConfig)
    {
        var icon = skillsConfig.GetSkillAttributeMetadata(NetworkDataType.Heal).Sprite;
        return [new() { Sprite = icon, Name = "health", Value = ConvertValue(MaxHealth, GrowthByLevel, level) }, .. BonusDurability.Where(static bonus => bonus.Value > 0)];
    }

    /// <summary>Returns the animal's speed without upgrades.</summary>
    public List<CharacterModifier> GetAgilityModifiers()
    {
        var movement = ComponentOf<MovementController>();
        return SpeedLines(movement.RawSpeed, movement.WaterSpeed);
    }

    /// <summary>Returns the animal's speed with upgrades.</summary>
    public List<CharacterModifier> GetSpeedModifiers(int groundSpeedLevel, int waterSpeedLevel, MetagameCharacterUpgradeConfig upgrades)
    {
        var movement = ComponentOf<MovementController>();
        return SpeedLines(
            movement.GetGroundSpeedForLevel(groundSpeedLevel, upgrades.GroundSpeedProgression, ignoreAdditionalSpeed: true),
            movement.GetWaterSpeedForLevel(waterSpeedLevel, upgrades.WaterSpeedProgression, ignoreAdditionalSpeed: true));
    }

    /// <summary>Returns a damage value that grows linearly with the level, for bars that compare animals.</summary>
    public static float LinearDamage(int level, float baseDamage) =>
        baseDamage * FirstLevelFactor + (baseDamage * HighestLevelFactor - baseDamage * FirstLevelFactor) / HighestLevel * level;

    public float GetLinearDamageStats(int weapon1Level, int weapon2Level, int weapon3Level, int maxLevelInGame)
    {
        int[] levels = [weapon1Level, weapon2Level, weapon3Level];
        return GetWeapons().Select((weapon, index) => LinearDamage(levels[index], weapon.GetShots(SkillRarity.Unique) * GetDamageForWeapon(0, weapon))).Sum() / maxLevelInGame;
    }

    public float GetLinearHealthStats(int level, int maxLevelInGame) => LinearDamage(level, MaxHealth) / maxLevelInGame;

    /// <summary>Returns the speed as shown on screens, which is ten times the real one.</summary>
    internal static int ShownSpeed(float speed) => (int)MathF.Round(speed * 10);

    internal static CharacterModifier LineOf(BaseSkillBehaviour weapon, int value, GameSkillsConfig skillsConfig) => new()
    {
        Sprite = skillsConfig.GetEmptyWeaponSprite(weapon.Category),
        Name = skillsConfig.GetLocalizedSkillName(weapon.Category.ToString()),
        Value = value,
    };

    private static List<CharacterModifier> SpeedLines(float onGround, float inWater) =>
        [new() { Name = "ground_speed", Value = ShownSpeed(onGround) }, new() { Name = "water_speed", Value = ShownSpeed(inWater) }];

    private T ComponentOf<T>() where T : Component =>
        ControllerTemplate!.GetComponent<T>() ?? throw new InvalidOperationException($"The controller of {Key} has no {typeof(T).Name}.");
}
