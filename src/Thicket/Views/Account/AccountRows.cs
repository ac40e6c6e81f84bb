/*
 * Supplies the rows of the account screen: animals, chest slots, missions and deals. Each row
 * holds the caches and a key or object, and works out its bound values at each read, so times,
 * prices and permissions follow the clock and the cache. AccountController creates the rows and
 * gets them back in its handlers.
 */
using System.Globalization;
using Engine;
using Engine.Ui;
using Game.Account.Chests;
using Game.Account.Missions;
using Game.Account.Shop;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Metagame.Shop;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Views;

/// <summary>An animal in the list, owned or not.</summary>
internal sealed partial record OwnAnimal(MetagameCacheCollection Caches, CharacterObject Character)
{
    /// <summary>
    /// An animal that the player does not own has no entry, and shows 0.
    /// </summary>
    [Bind] public int Trophies => Caches.InventoryCache.GetMetagameCharacter(Character.Key)?.Trophies ?? 0;
    [Bind] public bool IsLocked => !Caches.InventoryCache.HasCharacter(Character.Key);
    [Bind] public bool IsSelected => Caches.InventoryCache.SelectedCharId == Character.Key;
}

/// <summary>A slot for a chest from a match.</summary>
internal sealed partial record ChestPlace(MetagameCacheCollection Caches, int Slot)
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    public MetagameChest Chest => Caches.ChestCache.MatchChests[Slot];

    [Bind] public bool HasChest => !Chest.IsNull;
    [Bind] public Sprite? Picture => HasChest ? Pictures.Find(Chest.Type) : null;
    /// <summary>
    /// An empty slot does not count as closed, so it gets neither the gem nor a price.
    /// </summary>
    [Bind] public bool IsClosed => HasChest && !Chest.IsUnlocked(Now);
    /// <summary>
    /// A queued chest counts by its time on the queue, another by its own remaining time.
    /// </summary>
    [Bind] public string Time => TimeTexts.PrettyStringFromSeconds(Chest.IsOnQueue(Now) ? Chest.GetRemainingTimeOnQueue(Now) : Chest.GetRemainingTime(Now));
    /// <summary>
    /// Waiting goes first: a closed chest that can still be started or queued shows the clock and
    /// no price. The gem and the price appear when it can do neither, and the chest once it is
    /// unlocked.
    /// </summary>
    [Bind] public string Icon => CanWait ? "clock" : IsClosed ? "gem" : "chest";
    [Bind] public string Price => CanWait || !IsClosed ? "" : Chest.GetPrice(Now).ToString(CultureInfo.InvariantCulture);
    [Bind] public bool CanTouch => CanWait || Caches.ChestCache.CanOpenMatchChest(Slot);

    private bool CanWait => Caches.ChestCache.CanUnlockMatchChest(Slot) || Caches.ChestCache.CanEnqueueMatchChest(Slot);
    private long Now => Caches.Clock.Now();
}

/// <summary>A mission of today.</summary>
internal sealed partial record ShownMission(MetagameCacheCollection Caches, string Id)
{
    [Bind] public Reward? Reward => Mission?.Reward;
    [Bind] public string Text => Mission?.GetMissionNameLocalized() ?? "";
    /// <summary>
    /// The cast prevents integer division: 3 of 5 gives 0.6, not 0. A score of 7 of 5 is capped at
    /// 1, and a goal of 0 gives 0 instead of a division by zero.
    /// </summary>
    [Bind] public float Progress => Mission is { ScoreToComplete: > 0 } mission ? Math.Min(1, mission.Score / (float)mission.ScoreToComplete) : 0;
    [Bind] public string Score => $"{Mission?.Score} / {Mission?.ScoreToComplete}";
    [Bind] public bool IsDone => Mission?.IsDone == true;
    [Bind] public bool CanClaim => Mission != null && MissionRules.CanClaim(Mission, Caches.Clock.Now());

    /// <summary>
    /// Null when the account has no mission with this ID. The properties then fall back to an empty
    /// text, no progress and nothing to claim.
    /// </summary>
    private MetagameMission? Mission => MissionRules.Find(Caches.Account, Id);
}

/// <summary>A product for gold or gems.</summary>
internal sealed partial record Deal(MetagameCacheCollection Caches, ShopProduct Product)
{
    /// <summary>
    /// Throws without rewards; AccountController lets only products with at least one through.
    /// </summary>
    [Bind] public Reward Reward => Product.Rewards.First();
    [Bind] public string Price => Product.GetFormattedPriceString(Caches.Clock.Now());
    /// <summary>
    /// Translates the currency keys of the shop into icon names. Other keys give no icon.
    /// </summary>
    [Bind] public string Currency => Product.GetCurrencyKeyForPriceButton() switch { "hard" => "gem", "soft" => "coin", _ => "" };
    [Bind] public bool CanBuy => ShopRules.CanBuy(Product, Caches.Clock.Now());
}
