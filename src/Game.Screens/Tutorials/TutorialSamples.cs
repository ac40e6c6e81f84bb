/*
 * Prepares and starts one menu tutorial at a time on a sample account. Furnish writes preferences
 * and account data first, because a tutorial is accepted only if its condition holds when it is
 * triggered. Enter then brings up the screen where the first step can be found, and Trigger hands
 * the type to the menu hints. The steps share one animal, so the page that opens belongs to the
 * animal that was given the item or point.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Startup;
using Protos;

namespace Game.Screens.Tutorials;

/// <summary>Accounts in a state that triggers a certain tutorial of the menus.</summary>
public static partial class TutorialSamples
{
    /// <summary>
    /// Id of the animal that Furnish earns and selects and whose details Enter shows; changing it
    /// moves both together.
    /// </summary>
    private const string Fox = "cat";

    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private static partial IMenuHints Hints { get; }
    [Dependency] private static partial Screens Screens { get; }

    /// <summary>Fills an account with the first trophies and a chest.</summary>
    public static void Furnish(PlayerAccount account, ConditionalTutorialType type)
    {
        // Resets the tutorial, which a developer may have finished before.
        PlayerPreferences.SetInt($"CanShowReminder_{type}", 1);
        // Taken from the end of the type's name: ItemEquip2d gives true, ItemEquip gives false.
        PlayerPreferences.SeesAnimalsAsCards = $"{type}".EndsWith("2d", StringComparison.Ordinal);
        if (type != ConditionalTutorialType.PresentTrophyRoad)
            PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);

        // Earn has to come before Find, whose result is used below without a null check.
        CharacterRules.Earn(account, Fox, 1);
        CharacterRules.Select(account, Fox);
        var (fox, upgrade, player) = (CharacterRules.Find(account, Fox)!, UpgradeRules.GetOrCreate(account, Fox), account.Player.Data);
        (player.Tutorial, player.League, player.Trophies, player.SeasonMaxTrophies, player.MaxTrophies) = ((uint)MetagameTutorialStepType.Complete, 1, 88, 88, 88);
        (fox.Trophies, fox.SeasonMaxTrophies, fox.LoadoutSize) = (78, 78, 1);
        var chest = new DataChest { Type = "chest_1", League = 1 };
        // Types without a case, such as CharUpgrade or PendingChestUnlock, get only the common
        // trophies and a chest with no unlock time set.
        switch (type)
        {
            case ConditionalTutorialType.ItemEquip or ConditionalTutorialType.ItemEquip2d or ConditionalTutorialType.FirstItem:
                ItemRules.Earn(account, "trophy_belt", Fox, 1, 0);
                break;
            case ConditionalTutorialType.WeaponPointsAvailable or ConditionalTutorialType.WeaponPointsAvailable2d or ConditionalTutorialType.FirstWeaponAttribute:
                upgrade.Weapon3.WeaponPointsAvailable = 1;
                break;
            case ConditionalTutorialType.PendingChestOpen:
                chest.UnlockTimestamp = 1;
                break;
        }

        // Fills four places, of which only the first holds a chest with a type and league.
        account.Chests.Data.MatchChests.Add([chest, new DataChest(), new DataChest(), new DataChest()]);
    }

    /// <summary>Opens the screen on which the tutorial begins, from home.</summary>
    public static void Enter(ConditionalTutorialType type)
    {
        // These two tutorials have their first step on the side bar of an animal's details. The
        // others begin on the main menu, so they need no navigation.
        if (type is ConditionalTutorialType.FirstItem or ConditionalTutorialType.FirstWeaponAttribute)
            Screens.Open<SelectionMenuController>(setup: static animals => animals.ShowDetails(Fox, CharSideBarButton.Info)).Forget();
    }

    /// <summary>Starts the tutorial like the screens do, or like a reminder that the player has accepted.</summary>
    public static void Trigger(ConditionalTutorialType type)
    {
        // The conditions of the other tutorials compare ReminderType with their own type, and
        // TriggerTutorial tests them at once, so it must be set before the call. Otherwise the
        // trigger is ignored without an error.
        if (type is not (ConditionalTutorialType.FirstItem or ConditionalTutorialType.FirstWeaponAttribute or ConditionalTutorialType.PresentTrophyRoad))
            Session.ReminderType = type;

        Hints.TriggerTutorial(type);
    }
}
