using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Platform.Preferences;

namespace Game.Metagame.Tutorials;

/// <summary>Selects the reminder that the menus show before a match.</summary>
public static class ConditionalTutorialExtension
{
    extension(ConditionalTutorialType type)
    {
        public bool IsOnTutorialReminder => type != ConditionalTutorialType.None;
    }

    extension(MetagameCacheCollection caches)
    {
        /// <summary>True if the player has just won the first chest after the tutorial,
        /// and has not yet been shown the rewards of the trophy road.</summary>
        public bool ShouldPresentTrophyRoad =>
            caches.PlayerCache.TutorialStep.IsComplete && PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad)
            && caches.PlayerCache.IsRewardCollectible(0) && caches.InventoryCache.IsCharacterRewardCollectible(caches.InventoryCache.SelectedCharId, 0)
            && caches.ChestCache is { SlotsWithChests: 1, HasChestToUnlock: true };

        /// <summary>True if the character has a free slot, and more items that it could equip than it wears.</summary>
        public bool CanEquipItemsForBattle(string charKey)
        {
            var loadouts = caches.LoadoutCache;
            return loadouts.HasEmptySlot(charKey) && loadouts.GetLoadoutByChar(charKey).ItemKeys.Count < loadouts.FindItemsToEquip(charKey).Count();
        }

        /// <summary>The first applicable reminder that may be shown, such as a chest that was not opened.</summary>
        public ConditionalTutorialType GetBeforeBattleTutorialReminder()
        {
            var (charId, chests) = (caches.InventoryCache.SelectedCharId, caches.ChestCache);
            if (!caches.InventoryCache.HasReachFirstMiniUpgrade(charId) && caches.PlayerCache.TutorialStep.IsComplete && CanShow(ConditionalTutorialType.CharUpgrade, ConditionalTutorialType.CharUpgrade2d))
                return caches.Choose(ConditionalTutorialType.CharUpgrade, ConditionalTutorialType.CharUpgrade2d);

            if (caches.CanEquipItemsForBattle(charId) && CanShow(ConditionalTutorialType.ItemEquip, ConditionalTutorialType.ItemEquip2d))
                return caches.Choose(ConditionalTutorialType.ItemEquip, ConditionalTutorialType.ItemEquip2d);

            if (chests.HasChestToUnlock && CanShow(ConditionalTutorialType.PendingChestUnlock))
                return ConditionalTutorialType.PendingChestUnlock;

            if (chests.HasChestToOpen && CanShow(ConditionalTutorialType.PendingChestOpen))
                return ConditionalTutorialType.PendingChestOpen;

            if (!chests.HasEmptyChestSlot && chests.MatchChests.Any(chest => chests.CanOpenMatchChest(chest.Slot)) && CanShow(ConditionalTutorialType.ChestsSlotsFull))
                return ConditionalTutorialType.ChestsSlotsFull;

            var upgrade = caches.InventoryCache.GetCharacterUpgrade(charId);
            var hasPoints = Enum.GetValues<WeaponNumber>().Any(weapon => upgrade.GetWeapon(weapon).WeaponPointsAvailable > 0);
            return hasPoints && CanShow(ConditionalTutorialType.WeaponPointsAvailable, ConditionalTutorialType.WeaponPointsAvailable2d)
                ? caches.Choose(ConditionalTutorialType.WeaponPointsAvailable, ConditionalTutorialType.WeaponPointsAvailable2d)
                : ConditionalTutorialType.None;
        }
    }

    private static bool CanShow(params ReadOnlySpan<ConditionalTutorialType> types)
    {
        foreach (var type in types)
        {
            if (!PlayerPreferences.GetCanShowReminder(type))
                return false;
        }

        return true;
    }

    /// <summary>Selects the reminder for the present menu. The old and the new menu for choosing animals each have their own reminders.</summary>
    private static ConditionalTutorialType Choose(this MetagameCacheCollection caches, ConditionalTutorialType old, ConditionalTutorialType flat) =>
        caches.InventoryCache.IsNewSelectionMenu ? flat : old;
}
