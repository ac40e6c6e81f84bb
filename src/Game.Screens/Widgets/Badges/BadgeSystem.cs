/*
 * Gives each badge type one number, worked out from the account's caches, the mailbox, the clan
 * chat or the preferences. A badge asks GetBadgeNumber inside a reaction; the first request for a
 * type creates a derived count, which later requests share. Count picks the calculation for the
 * type, and the small methods below it supply the parts. Whatever a calculation reads decides when
 * its badge changes, so values should be read inside it and not stored beforehand.
 */
using Game.Account.Characters;
using Game.Account.Clans;
using Game.LiveOps.Inbox;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Metagame.Shop;
using Game.Platform.Preferences;

namespace Game.Screens.Widgets;

/// <summary>Counts the new things behind buttons: new animals, affordable upgrades, unread mails.</summary>
/// <remarks>Badges update themselves when a count changes. Each count is calculated once, no matter how many badges show it.</remarks>
public sealed partial class BadgeSystem
{
    [Dependency] private partial MetagameCacheCollection? Caches { get; }
    [Dependency] private partial IMailbox? Mailbox { get; }
    [Dependency] private partial IClanChat Chat { get; }

    private readonly Dictionary<BadgeType, Derived<int>> _counts = [];

    public int GetBadgeNumber(BadgeType type)
    {
        // The caches are looked up inside the calculation, not when the entry is made. A badge
        // that asks before they exist gets 0, for mailbox and chat types too, and the same entry
        // can give the real count later.
        if (!_counts.TryGetValue(type, out var count))
            _counts[type] = count = new Derived<int>(() => Caches is { } caches ? Count(type, caches) : 0);

        return count.Value;
    }

    /// <summary>
    /// Some types count things, others only say yes or no through One, and a type without a case
    /// gives 0. Similar types differ in their unit: an animal with three affordable levels and no
    /// places to fill adds 3 to CharUpgrade, but at most 1 to CharOrItemUpgrade, which counts
    /// animals.
    /// </summary>
    private int Count(BadgeType type, MetagameCacheCollection caches) => type switch
    {
        BadgeType.StoreFreeItem => caches.ShopCache.CountFreeOffersAvailable(),
        BadgeType.NewChar => CountNewCharacters(caches),
        BadgeType.CharUpgrade => caches.InventoryCache.GetUnlockedCharacters().Sum(character => CountUpgrades(caches, character)),
        BadgeType.StoreNewOffer => CountNewOffers(caches.ShopCache.Seen),
        BadgeType.PiggyBankFull => One(caches.ShopCache.Seen.HasNewDailyDeals && caches.PiggyBankCache.IsFull),
        BadgeType.StoreUnseenFreeItems => One(caches.ShopCache.Seen.HasNewFreeItem),
        BadgeType.StoreUnseenItems => CountNewOffers(caches.ShopCache.Seen) + One(caches.ShopCache.Seen.HasNewFreeItem) + One(caches.SubscriptionCache.ShouldShowSubscriptionTutorial),
        BadgeType.SettingsPlayerName => One(caches.PlayerCache.ShouldChangeName),
        BadgeType.CharOrItemUpgrade => caches.InventoryCache.GetUnlockedCharacters().Count(character => character.IsReadyForAnUpgrade && UpgradeRules.CanBuyAnything(caches.Account, character.Id, caches.Clock.Now())),
        BadgeType.NewCharOrItem => CountNewCharacters(caches) + caches.ItemCache.CountNewItems(),
        BadgeType.NewItem => caches.ItemCache.CountNewItems(),
        BadgeType.SocialNewInteraction => Chat.UnreadCount,
        BadgeType.SocialAvailableInteraction => caches.ClanCache.Helps.Eligible.Count,
        BadgeType.SocialTeamInviteAvailable => One(caches.TeamCache.ActualTeam.Size < 2 && Chat.Messages.Any(message => message.Requestor?.PublicId != caches.PlayerCache.PublicId && ChatInvitations.IsOpen(message))),
        BadgeType.SocialClanPackageAvailable => caches.ClanCache.Packages.All.Count(purchase => IsOpen(caches, purchase)),
        BadgeType.ClanJoinRequests => caches.ClanCache is { HasClan: true, PlayerInfo.Rank: MetagameClanConfig.Owner } clan ? clan.ClanApplications.Count : 0,
        BadgeType.FriendRequests => caches.FriendsCache.RequestsReceivedList.Count,
        BadgeType.UnreadInbox => FindMailbox()?.UnreadCount ?? 0,
        BadgeType.UnreadInboxNews => FindMailbox()?.CountUnread(MailCategory.News) ?? 0,
        BadgeType.UnreadInboxPersonal => FindMailbox()?.CountUnread(MailCategory.Personal) ?? 0,
        BadgeType.UnreadInboxCommunity => FindMailbox()?.CountUnread(MailCategory.Community) ?? 0,
        BadgeType.UnreadInboxVideos => FindMailbox()?.CountUnread(MailCategory.Videos) ?? 0,
        BadgeType.CheckLeaderBoardForTheFirstTime => One(caches.PlayerCache.HasSeenLeaderBoards()),
        BadgeType.LiveOpsEventsPrizeAvailable => caches.LiveOpsEventsCache.GetRewardsAndUnseenCount(),
        BadgeType.AdsToWatch => One(caches.AdsCache.IsUpdated && caches.AdsCache.AmountOfWatchedAds < caches.AdsCache.WatchedAdsLimit),
        BadgeType.CollectionAlbumNewsCount => PlayerPreferences.GetCollectionAlbumNews().Count,
        _ => 0,
    };

    /// <summary>
    /// Returns null while there is no mailbox, which the callers turn into 0. It must be called
    /// within a calculation, as the time read here counts only for the calculation that is running.
    /// </summary>
    private IMailbox? FindMailbox()
    {
        // The mailbox may be created later. Reading the time makes the badge ask again.
        if (Mailbox == null)
            _ = Runtime.Current.Time.UtcNow;

        return Mailbox;
    }

    private static int One(bool isThere) => isThere ? 1 : 0;

    private static int CountNewCharacters(MetagameCacheCollection caches) => caches.InventoryCache.GetUnlockedCharacters().Count(static character => character.IsNew);

    /// <summary>
    /// Counts sorts of offers, not single offers, so the result is 0 to 3: new daily deals and two
    /// new League offers give 2.
    /// </summary>
    private static int CountNewOffers(SeenOffers seen) => One(seen.HasNewDailyDeals) + One(seen.FindNew(OfferKind.League) != null) + One(seen.FindNew(OfferKind.Huge) != null);

    /// <summary>
    /// Adds the levels available for the animal's amount and the player's gold to the loadout
    /// places to fill, so 2 levels and 1 place give 3. Each animal is measured against the whole
    /// gold, so the sum over several animals may exceed what the gold buys together.
    /// </summary>
    private static int CountUpgrades(MetagameCacheCollection caches, MetagameCharacter character) =>
        caches.InventoryCache.GetCharacterUpgrade(character.Id).GetLevelsAvailable(caches.Account.Config.CharacterUpgradeConfig, character.Amount, caches.PlayerCache.Gold)
            + caches.LoadoutCache.CountPlacesToFill(character.Id);

    /// <summary>
    /// A package counts until it is claimed or its time is reached; at exactly ExpiresAt it is
    /// already closed. The player's own packages never count.
    /// </summary>
    private static bool IsOpen(MetagameCacheCollection caches, Protos.ClanPurchase purchase) =>
        !caches.ClanCache.Packages.IsOwn(purchase) && !purchase.Claimed && caches.Clock.Now() < purchase.ExpiresAt;
}
