using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Platform.Preferences;

namespace Game.Metagame.Tutorials;

/// <summary>Chooses what the menus remind players of before a match.</summary>
public static class ConditionalTutorialExtension
{
    extension(ConditionalTutorialType type)
    {
        public bool IsOnTutorialReminder => type != ConditionalTutorialType.None;
    }

    extension(MetagameCacheCollection caches)
    {
        /// <summary>The player has just won his first chest outside of the tutorial, and nobody has shown him yet what else his trophies bring.</summary>
        public bool ShouldPresentTrophyRoad =>
            caches.PlayerCache.TutorialStep.IsComplete && PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad)
            && caches.PlayerCache.IsRewardCollectible(0) && caches.InventoryCache.IsCharacterRewardCollectible(caches.InventoryCache.SelectedCharId, 0)
            && caches.ChestCache is { SlotsWithChests: 1, HasChestToUnlock: true };

        /// <summary>The character has more items to choose from than he carries, and could carry more.</summary>
        public bool CanEquipItemsForBattle(string charKey)
        {
            var carried = caches.LoadoutCache.GetLoadoutByChar(charKey).ItemKeys;
            var others = caches.ItemCache.AvailableItemsForChar(charKey).Distinct().Except(carried).Count();
            return caches.LoadoutCache.HasEmptySlot(charKey)
                && carried.Count < others
                && carried.Count < (caches.InventoryCache.GetMetagameCharacter(charKey)?.LoadoutSize ?? 0);
        }

        /// <summary>What the player has forgotten, if anything; the first of these that may be shown.</summary>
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

            if (!chests.HasEmptyChestSlot && CanShow(ConditionalTutorialType.ChestsSlotsFull))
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

    /// <summary>Each menu for choosing animals has reminders of its own.</summary>
    private static ConditionalTutorialType Choose(this MetagameCacheCollection caches, ConditionalTutorialType old, ConditionalTutorialType flat) =>
        caches.InventoryCache.IsNewSelectionMenu ? flat : old;
}
