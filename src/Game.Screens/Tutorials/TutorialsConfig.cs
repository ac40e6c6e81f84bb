/*
 * Defines when each menu tutorial may run and which screens, elements and texts it leads through.
 * TutorialController looks a tutorial up by type, tests its condition on triggering and again
 * before the first step, then matches the steps against the visible screen. A step with CountLeft
 * is an action, done when its count falls below the value noted when the guide began to lead
 * there; steps without one only show the way. Each list must therefore end in a step with
 * CountLeft, since the search for the next action runs forward until it finds one. Helpers below
 * build the runs of steps that several tutorials share.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Loadouts;
using Game.Screens.TrophyRoad;
using Game.Screens.Upgrades;

namespace Game.Screens.Tutorials;

/// <summary>The tutorials of the menus, with their conditions and steps.</summary>
internal static partial class TutorialsConfig
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    /// <summary>
    /// Its ReminderType admits one reminder at a time. The controller sets it back to None when
    /// that tutorial is dropped, so a condition that held at the trigger can fail later.
    /// </summary>
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    /// <summary>
    /// Built once, but conditions, element searches and counts are delegates, so they read the
    /// caches afresh at each call. PresentTrophyRoad has two actions: after the reward at index 1,
    /// the controller moves on to the chest steps at 2 and 3. If no chest can be unlocked by then,
    /// the count is already 0 and the tutorial ends there.
    /// </summary>
    public static IReadOnlyList<Tutorial> Tutorials { get; } =
    [
        .. Remind(ConditionalTutorialType.CharUpgrade, ConditionalTutorialType.CharUpgrade2d,
        [
            .. GoTo(CharSideBarButton.Upgrades, "tutorial_the_upgrade_tree"),
            TutorialStep.On<UpgradeTreeViewController>("tutorial_first_upgrade", static page => page.FindFirstUpgrade()),
            TutorialStep.On<UpgradeTreeConfirmationPopupViewController>("tutorial_first_upgrade", "buy") with { CountLeft = static () => Count(static animal => Caches.InventoryCache.HasReachFirstMiniUpgrade(animal) ? 0 : 1) },
        ]),
        .. Remind(ConditionalTutorialType.ItemEquip, ConditionalTutorialType.ItemEquip2d, [.. GoTo(CharSideBarButton.Items, "tutorial_items"), .. Equip("tutorial_equip_item")]),
        .. Remind(ConditionalTutorialType.WeaponPointsAvailable, ConditionalTutorialType.WeaponPointsAvailable2d, [.. GoTo(CharSideBarButton.Weapons, "tutorial_weapons"), .. SpendPoint()]),
        new(ConditionalTutorialType.PendingChestUnlock, static () => Session.ReminderType == ConditionalTutorialType.PendingChestUnlock, Unlock("tutorial_here_it_is")),
        new(ConditionalTutorialType.PendingChestOpen, static () => Session.ReminderType == ConditionalTutorialType.PendingChestOpen,
        [
            TutorialStep.On<MainMenuController>("tutorial_here_it_is", static home => FindChest(home, static chest => chest.IsUnlocked(Caches.Clock.Now()))) with { CountLeft = CountReadyChests },
        ]),
        new(ConditionalTutorialType.FirstItem, static () => IsNew(ConditionalTutorialType.FirstItem) && new ShownCharacter(Animal).AwaitsFirstItem,
        [
            TutorialStep.On<CharacterStatsSideBarViewController>("tutorial_first_item", static bar => bar.FindWay(CharSideBarButton.Items)),
            .. Equip("tutorial_first_item"),
        ]),
        new(ConditionalTutorialType.FirstWeaponAttribute, static () => IsNew(ConditionalTutorialType.FirstWeaponAttribute) && new ShownCharacter(Animal).AwaitsFirstPoint,
        [
            TutorialStep.On<CharacterStatsSideBarViewController>("tutorial_first_weapon_point", static bar => bar.FindWay(CharSideBarButton.Weapons)),
            .. SpendPoint(),
        ]),
        new(ConditionalTutorialType.PresentTrophyRoad, static () => Caches.ShouldPresentTrophyRoad,
        [
            TutorialStep.On<MainMenuController>("tutorial_trophy_road", "league"),
            TutorialStep.On<TrophyRoadViewController>("tutorial_first_reward", static road => road.FindFirstReward()) with { CountLeft = static () => Caches.PlayerCache.IsRewardCollectible(0) ? 1 : 0 },
            .. Unlock("tutorial_next_chest"),
        ]),
    ];

    /// <summary>The animal whose pages are open, or else the one selected for matches.</summary>
    private static string Animal => Caches.InventoryCache.EditingCharId is { Length: > 0 } shown ? shown : Caches.InventoryCache.SelectedCharId;

    /// <summary>Creates a reminder for each of the two menus with animals.</summary>
    private static IEnumerable<Tutorial> Remind(ConditionalTutorialType ring, ConditionalTutorialType list, IReadOnlyList<TutorialStep> steps) =>
    [
        new(ring, () => Session.ReminderType == ring && !Caches.InventoryCache.IsNewSelectionMenu, steps),
        new(list, () => Session.ReminderType == list && Caches.InventoryCache.IsNewSelectionMenu, steps),
    ];

    /// <summary>The steps from home to a page of the player's animal.</summary>
    private static IEnumerable<TutorialStep> GoTo(CharSideBarButton page, string textKey) =>
    [
        TutorialStep.On<MainMenuController>("tutorial_animals", "animals"),
        TutorialStep.On<SelectionMenuController>("tutorial_choose_animal", static menu => menu.FindTile()),
        TutorialStep.On<SelectionMenuController>("tutorial_animal_details", static menu => menu.FindDetails()),
        TutorialStep.On<CharacterStatsSideBarViewController>(textKey, bar => bar.FindWay(page)),
    ];

    /// <summary>
    /// Leads to an item and then to the button that equips it. Both steps carry the same text,
    /// which the controller says only once in a row; FirstItem also uses it for the side bar, so
    /// there one text covers three steps. The count adds up the places to fill of all unlocked
    /// animals: with 1 and 2 it is 3, and filling one gives 2, which completes the step.
    /// </summary>
    private static IEnumerable<TutorialStep> Equip(string textKey) =>
    [
        TutorialStep.On<ItemsViewController>(textKey, static page => page.FindWearable()),
        TutorialStep.On<ItemsViewController>(textKey, "equip") with { CountLeft = static () => Count(Caches.LoadoutCache.CountPlacesToFill) },
    ];

    /// <summary>
    /// The first text equals that of the side bar step in FirstWeaponAttribute, so it is not
    /// repeated there. In the WeaponPointsAvailable reminders, the side bar says something else and
    /// this text is heard.
    /// </summary>
    private static IEnumerable<TutorialStep> SpendPoint() =>
    [
        TutorialStep.On<WeaponAttributesViewController>("tutorial_first_weapon_point", static page => page.FindTab()),
        TutorialStep.On<WeaponAttributesViewController>("tutorial_spend_point", static page => page.FindAdd()) with { CountLeft = static () => Count(CountPoints) },
    ];

    /// <summary>
    /// Leads to a chest at home and then to the unlock button in its popup. Only the first text
    /// varies, as the steps serve both as a whole tutorial and as the end of the trophy road's. The
    /// count is just 1 or 0, so the action is done only once HasChestToUnlock turns false. Follow
    /// runs when the controller finishes the step, but not when the step is skipped because its
    /// count was 0 from the start.
    /// </summary>
    private static IReadOnlyList<TutorialStep> Unlock(string textKey) =>
    [
        TutorialStep.On<MainMenuController>(textKey, static home => FindChest(home, static chest => Caches.ChestCache.CanUnlockMatchChest(chest.Slot))),
        TutorialStep.On<ChestPopupViewController>("tutorial_remember_time_to_open_chests", "unlock") with
        {
            CountLeft = static () => Caches.ChestCache.HasChestToUnlock ? 1 : 0,

            // Saves the player from being asked for a name directly afterwards.
            Follow = static () => PlayerPreferences.ShouldRequestPlayerName = false,
        },
    ];

    /// <summary>
    /// False until the basic tutorial is complete, and again once the reminder is disabled, which
    /// the controller does when the player finishes or declines FirstItem or FirstWeaponAttribute.
    /// </summary>
    private static bool IsNew(ConditionalTutorialType type) => Caches.PlayerCache.TutorialStep.IsComplete && PlayerPreferences.GetCanShowReminder(type);

    /// <summary>Sums up a count over all animals, since the player may switch to another one.</summary>
    private static int Count(Func<string, int> countFor) => Caches.InventoryCache.GetUnlockedCharacters().Sum(animal => countFor(animal.Id));

    /// <summary>
    /// Uses the same test as the search for the chest in PendingChestOpen, so the guide points only
    /// to a chest that is counted here. It reads the clock at each call, so the result can rise by
    /// itself as chests become ready.
    /// </summary>
    private static int CountReadyChests() => Caches.ChestCache.MatchChests.Count(static chest => chest.IsUnlocked(Caches.Clock.Now()));

    /// <summary>
    /// Adds up the unspent points of all weapons of one animal, so a point spent on any of them
    /// completes the step. With 1 and 2 points on two weapons the sum is 3, and spending one leaves
    /// 2.
    /// </summary>
    private static int CountPoints(string animal)
    {
        var upgrade = Caches.InventoryCache.GetCharacterUpgrade(animal);
        return Enum.GetValues<WeaponNumber>().Sum(weapon => (int)upgrade.GetWeapon(weapon).WeaponPointsAvailable);
    }

    /// <summary>Returns the chest from the highest league among those that match.</summary>
    private static RectTransform? FindChest(MainMenuController home, Func<MetagameChest, bool> isMeant) =>
        Caches.ChestCache.MatchChests.Where(isMeant).MaxBy(static chest => chest.League) is { } chest ? GuidePlace.FindOn(home, $"chest{chest.Slot}") : null;
}
