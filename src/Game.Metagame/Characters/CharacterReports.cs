/*
 * Turns changes to the player's characters, items and skins into analytics events. The public and
 * internal methods fill one of the private records at the end of the class and hand it to
 * `Analytics`; the attribute on the record names the event. Several methods add details from
 * `Caches` at the moment of the call, so their place before or after the cache's own update
 * decides what is reported. `UpgradeTree` may also tell `Attribution` about a level.
 */
using System.Collections.Immutable;
using Game.Account.Characters;
using Game.Metagame.Shop;
using Game.Platform.Reporting;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Characters;

/// <summary>Sends analytics events about characters: new possessions and upgrades.</summary>
public sealed partial class CharacterReports
{
    /// <summary>Upgrades after this one on a level are optional.</summary>
    private const int LastCriticalStep = 4;

    /// <summary>
    /// Protobuf's JSON leaves out fields with default values unless told otherwise. With this
    /// setting, a count of 0 is written too.
    /// </summary>
    private static readonly JsonFormatter Json = new(JsonFormatter.Settings.Default.WithFormatDefaultValues(true));

    /// <summary>The levels, from 1, that are reported for attribution when the first character reaches them.</summary>
    private static readonly ImmutableArray<int> CountedLevels = [3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 15];

    [Dependency] private partial GameAnalytics Analytics { get; }
    /// <summary>
    /// If null, only the level report in `UpgradeTree` is skipped; its analytics event is still
    /// sent.
    /// </summary>
    [Dependency] private static partial IAttribution? Attribution { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Only here does the id get a prefix: "x" is sent as "char_x". Item and instinct keys go out
    /// unchanged, and the skin events carry the bare character id.
    /// </summary>
    public void UnlockCharacter(string charId) => Analytics.Send(new AssetUnlocked($"char_{charId}", "char"));
    public void UnlockItem(string itemKey) => Analytics.Send(new AssetUnlocked(itemKey, "item"));
    public void UnlockPrimalInstinct(string instinct) => Analytics.Send(new AssetUnlocked(instinct, "primal"));
    public void UnlockSkin(string charId, uint skinId) => Analytics.Send(new SkinUnlocked(charId, skinId));
    public void ChangeCharacterActiveSkin(string charId, uint skinId) => Analytics.Send(new SkinWorn(charId, skinId));

    /// <summary>
    /// An empty `before` is sent as null, not as a description of no items. An empty `after` is
    /// still described.
    /// </summary>
    public void ChangeLoadout(string charId, IReadOnlyCollection<string> before, IReadOnlyCollection<string> after) =>
        Analytics.Send(new LoadoutChanged(charId, before.Count > 0 ? Caches.DescribeItems(charId, before) : null, Caches.DescribeItems(charId, after)));

    /// <summary>Reports a new distribution of weapon points.</summary>
    public void UpgradeWeapon(string charId)
    {
        // Read from the cache, so the new distribution must be there before this call. All three
        // weapons are sent, whichever changed.
        var upgrade = Caches.InventoryCache.GetCharacterUpgrade(charId);
        Analytics.Send(new WeaponsUpgraded(charId, Json.Format(upgrade.Weapon1), Json.Format(upgrade.Weapon2), Json.Format(upgrade.Weapon3)));
    }

    /// <summary>Reports a purchase in the upgrade tree.</summary>
    /// <param name="node">The purchased node.</param>
    /// <param name="prizes">The prizes of this node, and of all nodes bought together with it.</param>
    /// <param name="price">The price in gold.</param>
    /// <param name="tokens">The tokens required for the next level.</param>
    /// <param name="lastLevel">The last node that the character had reached before.</param>
    public void UpgradeTree(string charId, ConfigCharUpgradeLevel node, IEnumerable<ConfigCharUpgradePrize> prizes, bool isAll, int price, int tokens, string lastLevel)
    {
        var isMajor = node.IsRootLevel;
        (string Kind, string Name)[] parts =
        [
            .. prizes.SelectMany(static prize => new[] { ("damage", prize.Damage), ("skill", prize.Skill), ("speed", prize.Speed), ("reward", prize.Reward) }).Where(static part => !string.IsNullOrWhiteSpace(part.Item2)),
        ];
        // The two joined lists run in parallel: one prize with damage "a" and speed "b" gives
        // "damage,speed" and "a,b". Step 4 is still "critical", step 5 "optional". A minor node
        // sends 0 tokens, whatever the caller passed.
        Analytics.Send(new TreeUpgraded(
            charId, price, isMajor ? tokens : 0, isMajor ? "major" : "minor", node.RootLevelValue, node.Level,
            string.Join(',', parts.Select(static part => part.Kind)), string.Join(',', parts.Select(static part => part.Name)), node.MiniLevelValue <= LastCriticalStep ? "critical" : "optional",
            isMajor ? "tokens" : "soft", Caches.InventoryCache.GetMetagameCharacter(charId)?.LevelForUI ?? 0, isAll, lastLevel));
        // The cache must still hold the levels from before the purchase: one unlocked character
        // already at level 5 suppresses the report for 5.
        if (isMajor && CountedLevels.Contains(node.RootLevelValue) && Caches.InventoryCache.GetUnlockedCharacters().TrueForAll(character => character.Level < node.RootLevelValue))
            Attribution?.LogCharacterLevel(node.RootLevelValue);
    }

    /// <summary>
    /// The level comes from `item`, but the cost from the cached item, or 0 if the cache has none.
    /// </summary>
    internal void UpgradeItem(DataItem item) =>
        Analytics.Send(new ItemRaised(item.BelongsTo, item.Key, (int)item.Level, Caches.ItemCache.GetItem(item.Key, item.BelongsTo)?.AmountOfTokensToUpgrade ?? 0));

    [AnalyticsEvent("UnlockAsset")]
    private sealed record AssetUnlocked(string ItemName, string Kind);

    [AnalyticsEvent("UnlockCharacterSkin")]
    private sealed record SkinUnlocked(string CharacterId, uint SkinId);

    [AnalyticsEvent("ChangeCharacterActiveSkin")]
    private sealed record SkinWorn(string CharacterId, uint SkinId);

    [AnalyticsEvent("ChangedItemOnLoadout")]
    private sealed record LoadoutChanged(string Character, string? ItemsBefore, string ItemsAfter);

    /// <summary>
    /// Without `property:`, the attribute would belong to the constructor's parameter and not to
    /// the property.
    /// </summary>
    [AnalyticsEvent("UpgradeItem")]
    private sealed record ItemRaised([property: AnalyticsKey("char_name")] string Character, [property: AnalyticsKey("item_name")] string Item, [property: AnalyticsKey("level_after")] int LevelAfter, int Cost);

    [AnalyticsEvent("UpgradeWeapon")]
    private sealed record WeaponsUpgraded([property: AnalyticsKey("char_name")] string Character, string Weapon1, string Weapon2, string Weapon3);

    /// <summary>
    /// Filled by position with many neighbouring strings, so two swapped arguments would still
    /// compile.
    /// </summary>
    [AnalyticsEvent("SkillTreeUpgrade")]
    private sealed record TreeUpgraded(
        [property: AnalyticsKey("char_name")] string Character, int Cost, [property: AnalyticsKey("tokens_cost")] int Tokens, string Kind, [property: AnalyticsKey("major_level")] int MajorLevel,
        [property: AnalyticsKey("node_reached")] string Node, [property: AnalyticsKey("prize_type")] string PrizeTypes, [property: AnalyticsKey("prize_name")] string PrizeNames, string Path, string Currency,
        [property: AnalyticsKey("current_level")] int Level, [property: AnalyticsKey("upgrade_all")] bool IsAll, [property: AnalyticsKey("last_upgraded_level")] string LastLevel);
}
