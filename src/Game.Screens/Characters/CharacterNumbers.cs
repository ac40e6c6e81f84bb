using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;
using Game.Metagame;
using Game.Platform.Assets;
using Protos;

namespace Game.Screens.Characters;

/// <summary>A line of a tooltip about an animal.</summary>
/// <param name="Unit">Shown in small letters behind the value.</param>
/// <param name="Upgrade">The gain of the next upgrade, such as "+12".</param>
public sealed record AttributeLine(Sprite? Icon, string Name, string Value, string Unit = "", string Upgrade = "")
{
    [Bind] public bool IsUpgraded => Upgrade.Length > 0;
}

/// <summary>One of the numbers by which players compare animals.</summary>
/// <param name="Key">The text key of its name. The key of its description has "_desc" appended.</param>
/// <param name="Length">Length of its bar, from 0 to 1. The best animal with all upgrades has 1.</param>
/// <param name="MaxLength">Length of the bar when this animal has all upgrades.</param>
public sealed record CharacterStat(string Key, string Icon, int Value, float Length, float MaxLength, IReadOnlyList<AttributeLine> Lines)
{
    [Bind] public string Title => Localize(Key);
    [Bind] public string Description => Localize($"{Key}_desc");

    /// <summary>The value as text. Speed has two values, on land and in water, because upgrades name them separately.</summary>
    [Bind] public string Text => Key == "speed" ? string.Join("+", Lines.Select(static line => line.Value)) : ValueTexts.Write(Value, format: null);
}

/// <summary>Computes the numbers of the player's animals from the same data as matches.</summary>
public sealed partial class CharacterNumbers
{
    /// <summary>The values of the best animal with all upgrades.</summary>
    public const int GreatestHealth = 45000, GreatestDamage = 16400, GreatestSpeed = 94;

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    public GameSkillsConfig Skills { get; } = new(new ContentAssets());

    private MetagameCharacterUpgradeConfig Upgrades => Caches.Account.Config.CharacterUpgradeConfig;

    public CharacterStat GetHealth(CharacterObject animal)
    {
        var own = Own(animal);
        var (level, last) = (LevelOf(animal), Upgrades.MaxLevel - 1);
        var next = own is { IsUnlocked: true, IsReadyForAnUpgrade: true } ? animal.GetDurabilityModifiers(level + 1, Skills) : null;
        return Compose("durability", "heart", animal.GetDurabilityModifiers(level, Skills), next, animal.GetLinearHealthStats(level, GreatestHealth), animal.GetLinearHealthStats(last, GreatestHealth));
    }

    public CharacterStat GetDamage(CharacterObject animal)
    {
        var levels = DamageLevels(animal, []);
        var lines = animal.GetDamageModifiers(levels[0], levels[1], levels[2], Skills);
        var shots = animal.GetWeapons().ConvertAll(static weapon => weapon.GetShots(SkillRarity.Unique));
        var next = FindNext(animal, static prize => prize.Damage.Length > 0) is { } bought ? DamageLevels(animal, bought) : null;
        var damage = Compose(
            "damage",
            "bomb",
            lines,
            next == null ? null : animal.GetDamageModifiers(next[0], next[1], next[2], Skills),
            animal.GetLinearDamageStats(levels[0], levels[1], levels[2], GreatestDamage),
            animal.GetLinearDamageStats(Upgrades.MaxWeapon1Damage, Upgrades.MaxWeapon2Damage, Upgrades.MaxWeapon3Damage, GreatestDamage));
        return damage with
        {
            Value = lines.Zip(shots, static (line, shots) => line.Value * shots).Sum(),
            Lines = [.. damage.Lines.Zip(shots, static (line, shots) => line with { Unit = WriteShots(shots), Upgrade = line.IsUpgraded ? $"{line.Upgrade}{WriteShots(shots)}" : "" })],
        };
    }

    public CharacterStat GetSpeed(CharacterObject animal)
    {
        var upgrade = UpgradesOf(animal);
        var (ground, water) = ((int)upgrade.GroundSpeed, (int)upgrade.WaterSpeed);
        var lines = animal.GetSpeedModifiers(ground, water, Upgrades);
        var next = FindNext(animal, static prize => prize.Speed.Length > 0) is { } bought
            ? animal.GetSpeedModifiers(ground + bought.Count(static prize => prize.Speed == "ground"), water + bought.Count(static prize => prize.Speed == "water"), Upgrades)
            : null;
        var best = animal.GetSpeedModifiers(Upgrades.MaxGroundSpeed, Upgrades.MaxWaterSpeed, Upgrades);
        return Compose("speed", "speed", lines, next, Sum(lines) / (float)GreatestSpeed, Sum(best) / (float)GreatestSpeed);
    }

    public IReadOnlyList<CharacterWeapon> GetWeapons(CharacterObject animal)
    {
        var upgrade = UpgradesOf(animal);
        return
        [
            .. animal.GetWeapons().Select((weapon, index) =>
                new CharacterWeapon((WeaponNumber)index, Skills.GetFirstSubCategorySkillObject(weapon.Category), weapon, upgrade.GetWeapon((WeaponNumber)index), Skills, Upgrades)),
        ];
    }

    /// <summary>The active special of the animal, and its passive talent.</summary>
    public IReadOnlyList<CharacterSkill> GetSkills(CharacterObject animal)
    {
        var inventory = animal.Inventory;
        var special = Skills.GetSkillObjectOrPlain(SkillCategory.Special, inventory.SpecialSkill, inventory.AbilityGraphId);
        return
        [
            new CharacterSkill(true, special.Sprite.FirstOrDefault(), animal.LocalizedActiveName, Localize(animal.ActiveDesc), Describe(special, LevelOf(animal))),
            new CharacterSkill(false, animal.PassiveIcon, Localize(animal.PassiveName), Localize(animal.PassiveDesc), []),
        ];
    }

    private AttributeLine[] Describe(SkillObject special, int level) =>
    [
        .. special.DisplayableActiveAttributes.Select(type =>
        {
            var metadata = Skills.GetSkillAttributeMetadata(type);
            var name = metadata.LocalizationKey.Length > 0 ? Localize(metadata.LocalizationKey) : $"{type}";
            if (metadata.Unit == SkillAttributeUnit.Milliseconds)
                return new AttributeLine(metadata.Sprite, name, Localize("second_abbreviation", metadata.Value(special.GetMilliseconds(type, SkillRarity.None))));

            var value = special.GetNetworkDataValue(type, SkillRarity.None);
            return new AttributeLine(metadata.Sprite, name, metadata.Value(metadata.IsHealth ? CharacterObject.GetShownHealth((int)value, level) : value));
        }),
    ];

    /// <summary>The number of shots of one use, behind the damage of each; empty for a single one.</summary>
    internal static string WriteShots(int shots) => shots > 1 ? $"×{shots}" : "";

    private static int Sum(List<CharacterModifier> lines) => lines.Sum(static line => line.Value);

    private static CharacterStat Compose(string key, string icon, List<CharacterModifier> lines, List<CharacterModifier>? next, float length, float maxLength) =>
        new(key, icon, Sum(lines), length, maxLength, [.. lines.Select(line => new AttributeLine(line.Sprite, Localize(line.Name), ValueTexts.Write(line.Value, format: null), Upgrade: GetGain(line, next)))]);

    private static string GetGain(CharacterModifier line, List<CharacterModifier>? next)
    {
        var gain = next == null ? 0 : next.Find(other => other.Name == line.Name).Value - line.Value;
        return gain >= 1 ? $"+{ValueTexts.Write(gain, format: null)}" : "";
    }

    private int LevelOf(CharacterObject animal) => Own(animal) is { IsUnlocked: true } own ? own.Level : 0;

    private MetagameCharacter Own(CharacterObject animal) => new(Caches.Account, animal.Key);

    private CharacterUpgrade UpgradesOf(CharacterObject animal) => Caches.InventoryCache.GetCharacterUpgrade(animal.Key);

    private int[] DamageLevels(CharacterObject animal, IReadOnlyList<ConfigCharUpgradePrize> bought)
    {
        var upgrade = UpgradesOf(animal);
        int[] levels = [(int)upgrade.Weapon1.Damage, (int)upgrade.Weapon2.Damage, (int)upgrade.Weapon3.Damage];
        foreach (var prize in bought)
            levels[(int)WeaponNumberExtensions.GetWeaponNumber(prize.Damage)] += (int)prize.Amount;

        return levels;
    }

    /// <summary>
    /// The next upgrades that are open to the animal and improve the wanted value; none if the player cannot pay for the last of them.
    /// </summary>
    private List<ConfigCharUpgradePrize>? FindNext(CharacterObject animal, Predicate<ConfigCharUpgradePrize> improves)
    {
        if (!Own(animal).IsUnlocked)
            return null;

        var levels = UpgradesOf(animal).Upgrades.LevelsUnlocked.Select(Upgrades.GetConfigCharUpgradeLevel).OfType<ConfigCharUpgradeLevel>().Where(level => level.Prize != null && improves(level.Prize)).ToList();
        return levels is [.., var last] && Caches.PlayerCache.Gold >= last.GoldCost ? levels.ConvertAll(static level => level.Prize) : null;
    }
}
