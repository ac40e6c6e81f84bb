using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Upgrades;

/// <summary>An animal's levels with their upgrades, and the player's progress in them.</summary>
public sealed partial class UpgradeTree
{
    private readonly IReadOnlyList<CharacterWeapon> _weapons;
    private readonly Derived<bool> _isOnMania;

    public UpgradeTree(string charId)
    {
        (CharId, OpenedAt) = (charId, Caches.Clock.Now());
        _isOnMania = new(() => Caches.ScheduledDiscountCache.IsCharOnUpgradeMania(charId));
        Animal = Looks.Find(charId, 0)!;
        _weapons = Numbers.GetWeapons(Animal);
        var levels = new List<UpgradeTreeCellViewModel>();
        for (var root = 1; root <= Config.MaxLevel; root++)
            levels.Add(UpgradeTreeCellViewModel.Create(this, root, levels.LastOrDefault()));

        (Levels, Parts) = (levels, [.. levels, new FinalLevelViewModel(this)]);
    }

    [Dependency] internal partial MetagameCacheCollection Caches { get; }
    [Dependency] internal partial CharacterNumbers Numbers { get; }
    [Dependency] internal partial RewardPictures Pictures { get; }
    [Dependency] internal partial CharacterUpgradeSpritesMap Sprites { get; }
    [Dependency] private partial AnimalLooks Looks { get; }

    public string CharId { get; }

    public CharacterObject Animal { get; }

    /// <summary>All levels, the first one first.</summary>
    [Bind] public IReadOnlyList<UpgradeTreeCellViewModel> Levels { get; }

    /// <summary>The levels, followed by the final card.</summary>
    [Bind] public IReadOnlyList<TreePart> Parts { get; }

    /// <summary>The level in the middle of the screen.</summary>
    [Bind] public partial UpgradeTreeCellViewModel? Selected { get; set; }

    public MetagameCharacter Character => field ??= new(Caches.Account, CharId);
    public CharacterUpgrade Upgrade => Caches.InventoryCache.GetCharacterUpgrade(CharId);
    public MetagameCharacterUpgradeConfig Config => Caches.Account.Config.CharacterUpgradeConfig;

    /// <summary>The time by which prices are calculated. It is 0 unless a promotion lowers them, so that the prices are not calculated again each second.</summary>
    public long Now => _isOnMania.Value ? Caches.Clock.Now() : 0;

    /// <summary>The time at which the page was opened, for values that do not change during a visit.</summary>
    public long OpenedAt { get; }

    /// <summary>The highest upgrade that the animal has, such as "2.3".</summary>
    public string LastLevel => Upgrade.Upgrades.LevelsReached.MaxBy(static level => float.Parse(level, CultureInfo.InvariantCulture)) ?? "";

    public CharacterWeapon GetWeapon(string number) => _weapons[(int)WeaponNumberExtensions.GetWeaponNumber(number)];

    /// <summary>Returns how the given nodes raise the animal's values, in the order in which they show.</summary>
    public IReadOnlyList<StatGain> GetGains(IReadOnlyCollection<UpgradeTreeLevelCellViewModel> nodes)
    {
        var (prizes, upgrade) = (nodes.Select(static node => node.Config.Prize).OfType<ConfigCharUpgradePrize>().ToArray(), Upgrade);
        var gains = new List<StatGain>();
        if (nodes.Count(static node => node.IsRoot) is > 0 and var levels)
            gains.Add(Compare("health", "health", GetHealth(Character.Level), GetHealth(Character.Level + levels)));

        foreach (var better in prizes.Where(static prize => prize.Damage.Length > 0).GroupBy(static prize => prize.Damage))
        {
            var weapon = GetWeapon(better.Key);
            var level = (int)upgrade.GetWeapon(weapon.Number).Damage;
            var (now, then) = (CharacterObject.GetDamageForWeapon(level, weapon.Behaviour), CharacterObject.GetDamageForWeapon(level + better.Sum(static prize => (int)prize.Amount), weapon.Behaviour));
            gains.Add(new StatGain("damage", weapon.Icon, now, then - now, weapon));
        }

        var (ground, water) = (prizes.Count(static prize => prize.Speed == "ground"), prizes.Count(static prize => prize.Speed == "water"));
        if (ground > 0)
            gains.Add(Compare("speed_on_ground", "speed_ground", GetSpeed(0, 0).Ground, GetSpeed(ground, 0).Ground));

        if (water > 0)
            gains.Add(Compare("speed_in_water", "speed_water", GetSpeed(0, 0).Water, GetSpeed(0, water).Water));

        return gains;
    }

    private StatGain Compare(string key, string icon, int now, int then) => new(key, Sprites.Find(icon), now, then - now);

    private int GetHealth(int level) => Animal.GetDurabilityModifiers(level, Numbers.Skills).Sum(static line => line.Value);

    private (int Ground, int Water) GetSpeed(int moreOnGround, int moreInWater)
    {
        var lines = Animal.GetSpeedModifiers((int)Upgrade.GroundSpeed + moreOnGround, (int)Upgrade.WaterSpeed + moreInWater, Config);
        return (lines[0].Value, lines[1].Value);
    }
}

/// <summary>A value of an animal, and the amount that an upgrade adds.</summary>
/// <param name="Key">Key of its name.</param>
/// <param name="Weapon">The weapon that the value belongs to; null for the animal's own values.</param>
public sealed record StatGain(string Key, Sprite? Icon, int Value, int Gain, CharacterWeapon? Weapon = null)
{
    [Bind] public AttributeLine Line => new(Icon, Weapon?.Title ?? Localize(Key), $"{Value.ToString("N0", CultureInfo.InvariantCulture)}{Shots}", Upgrade: Amount);

    /// <summary>The gain, such as "+51", or "+5×9" for each of nine shots.</summary>
    public string Amount => $"+{ValueTexts.Write(Gain, format: null)}{Shots}";

    private string Shots => Weapon == null ? "" : CharacterNumbers.WriteShots(Weapon.Behaviour.GetShots(SkillRarity.Unique));
}

/// <summary>The pictures of upgrades, by the keys of the configuration.</summary>
public sealed partial class CharacterUpgradeSpritesMap : DataAsset
{
    [Field] private Dictionary<string, Sprite> _sprites = [];

    public Sprite? Find(string key) => _sprites.GetValueOrDefault(key);
}
