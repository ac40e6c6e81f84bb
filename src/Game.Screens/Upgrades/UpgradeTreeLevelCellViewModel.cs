using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Tutorials;
using Protos;

namespace Game.Screens.Upgrades;

/// <summary>The state of a node in the tree.</summary>
public enum LevelState
{
    Locked,
    Unlocked,
    Reached,

    /// <summary>A level that can be bought together with all missing upgrades before it, once there are enough tokens.</summary>
    LockedUpgradeAll,

    /// <summary>A level that can be bought together with all missing upgrades before it.</summary>
    UnlockedUpgradeAll,
}

/// <summary>The state of the line to a node.</summary>
public enum BridgeState
{
    Closed,
    Open,

    /// <summary>The node has just been unlocked, and the line is filling.</summary>
    Opening,

    Crossed,

    /// <summary>The node has just been reached, and the line is filling.</summary>
    Crossing,
}

/// <summary>A node of an upgrade tree: a level, or one of its upgrades.</summary>
public partial class UpgradeTreeLevelCellViewModel
{
    /// <summary>
    /// Positions of the nodes, from the middle of their level's left edge: the level's own, those on the way to the next level, and those beside it.
    /// </summary>
    private static readonly Vector2[] Places =
    [
        new(190, 20), new(500, 170), new(770, 50), new(1050, 165), new(900, -230), new(610, -245), new(330, -250), new(1190, -230), new(1400, -60), new(1440, 190),
    ];

    private readonly UpgradeTree _tree;
    private readonly UpgradeTreeCellViewModel _level;
    private readonly ConfigCharUpgradeLevel _known;

    internal UpgradeTreeLevelCellViewModel(UpgradeTree tree, UpgradeTreeCellViewModel level, ConfigCharUpgradeLevel config) => (_tree, _level, _known) = (tree, level, config);

    /// <summary>The node's present configuration. Prices may change while the page is open.</summary>
    public ConfigCharUpgradeLevel Config => _tree.Config.GetConfigCharUpgradeLevel(_known.Level) ?? _known;

    public string CharId => _tree.CharId;

    [Bind] public bool IsRoot => Config.IsRootLevel;
    [Bind] public int RootLevel => _level.Level;
    [Bind] public Vector2 Place => Places[Config.MiniLevelValue];
    [Bind] public LevelTier Tier => _level.Tier;

    [Bind] public bool IsReached => _tree.Upgrade.Upgrades.LevelsReached.Contains(Config.Level);
    [Bind] public bool IsUnlocked => _tree.Upgrade.Upgrades.LevelsUnlocked.Contains(Config.Level);

    /// <summary>Whether the player has just bought the node, and its animation is playing.</summary>
    [Bind] public bool IsJustReached => IsReached && _tree.Caches.InventoryCache.GetRecentUpgrade(CharId).LevelReached == Config.Level;

    [Bind] public bool IsJustUnlocked => IsUnlocked && _tree.Caches.InventoryCache.GetRecentUpgrade(CharId).LevelsUnlocked.Contains(Config.Level);

    /// <summary>Whether the level can be bought together with all missing upgrades of the level before.</summary>
    [Bind] public bool IsUpgradeAllEnabled => IsRoot && _tree.Caches.InventoryCache.UpgradeAllEnabled;

    [Bind] public bool IsUpgradeAllAvailable => IsUpgradeAllEnabled && !IsReached && Missing.Count > 0;

    /// <summary>Whether only gold is missing to buy the level with all upgrades before it.</summary>
    [Bind] public bool OffersAll => IsUpgradeAllAvailable && IsNextLevel && HasTokens;

    /// <summary>The upgrades of the level before that the animal does not have.</summary>
    public IReadOnlyList<UpgradeTreeLevelCellViewModel> Missing => IsRoot && _level.Before is { } before ? [.. before.Nodes.Where(static node => !node.IsReached)] : [];

    /// <summary>Whether the level can be bought alone: the animal has all upgrades on the direct way, if not those beside it.</summary>
    [Bind] public bool IsLevelUpAvailable => IsRoot && _tree.Config.GetConfigCharUpgradeLevel(Config.Parent) != null && _tree.Upgrade.Upgrades.LevelsReached.Contains(Config.Parent);

    [Bind]
    public LevelState State => IsReached ? LevelState.Reached
        : !IsUnlocked ? IsUpgradeAllEnabled ? LevelState.LockedUpgradeAll : LevelState.Locked
        : IsUpgradeAllAvailable ? LevelState.UnlockedUpgradeAll
        : LevelState.Unlocked;

    /// <summary>Whether the node can be bought as soon as the player has enough gold.</summary>
    [Bind] public bool IsOpen => State is LevelState.Unlocked or LevelState.UnlockedUpgradeAll;

    [Bind] public bool IsLocked => State is LevelState.Locked or LevelState.LockedUpgradeAll;

    /// <summary>Whether the animal has enough tokens for the level. They are not used up.</summary>
    [Bind] public bool HasTokens => _tree.Character.Amount >= Config.PowerUnitsCost;

    [Bind] public bool IsNextLevel => IsRoot && !IsReached && RootLevel == _tree.Upgrade.GetNextRootLevel();
    [Bind] public int LevelBefore => RootLevel - 1;
    [Bind] public int Tokens => _tree.Character.CurrentAmountOfTokens;
    [Bind] public int TokensNeeded => _tree.Character.AmountOfTokensToUpgrade;

    [Bind] public bool IsFree => Config.GoldCost + Config.PowerUnitsCost == 0;
    /// <summary>Shows the amount that the upgrade adds, until the player has bought it.</summary>
    [Bind] public bool ShowsBenefit => !IsRoot && !IsReached && Benefit.Length > 0;

    [Bind] public bool IsGift => IsFree && !IsReached;

    /// <summary>The present price in gold.</summary>
    [Bind] public int Price => UpgradeRules.GetPrice(_tree.Caches.Account, CharId, Config, _tree.Now);

    [Bind] public int OriginalPrice => (int)Config.GoldCost;
    [Bind] public int PriceOfAll => UpgradeRules.GetPriceOfAll(_tree.Caches.Account, CharId, Config, _tree.Now);
    [Bind] public int OriginalPriceOfAll => Missing.Sum(static node => node.OriginalPrice);
    [Bind] public bool IsDiscounted => !IsReached && (Price < OriginalPrice || (IsUpgradeAllAvailable && PriceOfAll < OriginalPriceOfAll));
    [Bind] public bool ShowsPrice => !IsRoot && !IsReached && !IsFree;
    [Bind] public string PriceText => Write(Price);
    [Bind] public Color PriceColor => _tree.Caches.PlayerCache.Gold >= Price ? Color.White : new Color(1, 0.6f, 0.58f);

    /// <summary>The reward of the upgrade, or its replacement if the player has it already.</summary>
    [Bind] public Reward? Gift => UpgradeRules.GetGift(_tree.Caches.Account, CharId, Config) is not { } gift ? null : IsReached ? gift : RandomRewards.Foresee(_tree.Caches.Account, gift, _tree.OpenedAt);

    [Bind]
    public Sprite? Picture => IsRoot ? _tree.Pictures.FindPhoto(CharId, 0)
        : WeaponNumber.Length > 0 ? _tree.GetWeapon(WeaponNumber).Icon
        : Config.HasSpeedImprovementAsReward ? _tree.Sprites.Find($"speed_{Config.Prize.Speed}")
        : Gift is { } gift ? _tree.Pictures.Find(gift)
        : _tree.Sprites.Find(Config.Prize?.Reward ?? "");

    /// <summary>An icon that says how a weapon improves.</summary>
    [Bind]
    public Sprite? Mark => Config.HasDoubleDamageImprovementAsReward ? _tree.Sprites.Find("damage_x2")
        : Config.HasDamageImprovementAsReward ? _tree.Sprites.Find("damage")
        : Config.HasAttributeImprovementAsReward ? _tree.Sprites.Find("attribute")
        : null;

    /// <summary>Highlights the most valuable upgrades.</summary>
    [Bind]
    public bool IsSpecial => Config.HasSpeedImprovementAsReward || Config.HasAnItemSlotAsReward || Config.HasAPrimalInstinctSlotAsReward || Config.HasSkinAsReward || Config.HasStickerAsReward
        || Config.HasDoubleDamageImprovementAsReward || (Config.HasItemAsReward && Config.Prize.Info == "rarity_3");

    /// <summary>The name beside the node.</summary>
    [Bind]
    public string Title => IsRoot ? Localize("level_n", RootLevel)
        : WeaponNumber.Length > 0 ? _tree.GetWeapon(WeaponNumber).Title
        : Localize(Config.HasSpeedImprovementAsReward ? "speed" : RewardKey);

    [Bind]
    public string Description => Localize(IsRoot ? "health"
        : Config.HasDamageImprovementAsReward ? "damage"
        : Config.HasAttributeImprovementAsReward ? "points"
        : !Config.HasSpeedImprovementAsReward ? "unlock"
        : IsForWater ? "speed_in_water" : "speed_on_ground");

    /// <summary>The amount that the upgrade adds to a value, such as "+51".</summary>
    [Bind] public string Benefit => Gains is [var gain, ..] ? gain.Amount : Config.HasAttributeImprovementAsReward ? $"+{Config.Prize.Amount}" : "";

    [Bind]
    public string PopupTitle => IsRoot ? Localize("upgrade_to_level", RootLevel)
        : Config.HasDamageImprovementAsReward ? Localize("weapon_damage")
        : Config.HasSpeedImprovementAsReward ? Localize("char_speed")
        : Config.HasAttributeImprovementAsReward ? Localize("weapon_points", _tree.GetWeapon(WeaponNumber).Title)
        : Localize(RewardKey);

    /// <summary>A further explanation in the popup.</summary>
    [Bind]
    public string PopupDescription => Config.HasAttributeImprovementAsReward ? Localize("weapon_point", _tree.GetWeapon(WeaponNumber).Title, Config.Prize.Amount)
        : Gift is { IsCurrency: true } ? Localize("upgrade_gives_money")
        : Gift != null ? Localize(Config.HasItemAsReward ? "upgrade_gives_item" : Config.HasSkinAsReward ? "upgrade_gives_skin" : "upgrade_gives_sticker")
        : IsRoot || Gains.Count > 0 ? ""
        : Localize($"{RewardKey}_desc");

    [Bind] public IReadOnlyList<StatGain> Gains => _tree.GetGains([this]);

    /// <summary>The gains of the level together with all missing upgrades before it.</summary>
    [Bind] public IReadOnlyList<StatGain> GainsOfAll => _tree.GetGains([.. Missing, this]);

    /// <summary>The ends of the line that leads to the node; null for the first level.</summary>
    [Bind]
    public Bridge? Bridge
    {
        get
        {
            var isBefore = IsRoot;
            if ((isBefore ? _level.Before : _level)?.Nodes.FirstOrDefault(node => node.Config.Level == Config.Parent) is not { } parent)
                return null;

            var from = parent.Place - new Vector2(isBefore ? _level.Before!.Width : 0, 0);
            var way = Vector2.Normalize(Place - from);
            return new Bridge(from + way * parent.Radius, Place - way * Radius);
        }
    }

    [Bind]
    public BridgeState BridgeState => IsReached ? IsJustReached ? BridgeState.Crossing : BridgeState.Crossed
        : !IsUnlocked ? BridgeState.Closed
        : IsJustUnlocked ? BridgeState.Opening
        : BridgeState.Open;

    public override string ToString() => $"{CharId} {Config.Level}";

    private float Radius => IsRoot ? 138 : 98;

    private bool IsForWater => Config.Prize.Speed == "water";

    private string WeaponNumber => Config.Prize is { } prize ? prize.Damage.Length > 0 ? prize.Damage : prize.Skill : "";

    private string RewardKey => Gift is { IsCurrency: true } money ? money.Type : Config.HasStickerAsReward ? "emote" : Config.HasItemAsReward ? $"item_{Config.Prize.Info}" : Config.Prize?.Reward ?? "";

    /// <summary>Formats a price in gold.</summary>
    internal static string Write(int price) => price == 0 ? Localize("free") : ValueTexts.Write(price, format: null);
}

/// <summary>The node of a level itself.</summary>
public sealed class RootLevelCellViewModel : UpgradeTreeLevelCellViewModel
{
    internal RootLevelCellViewModel(UpgradeTree tree, UpgradeTreeCellViewModel level, ConfigCharUpgradeLevel config)
        : base(tree, level, config)
    {
    }
}

/// <summary>The ends of the line between two nodes, at their edges.</summary>
public readonly record struct Bridge(Vector2 From, Vector2 To);
