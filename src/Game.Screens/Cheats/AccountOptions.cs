/*
 * Holds the values that testers set in the debug console for account cheats, and names the buttons
 * that go with them. Pressing a button runs no code here: methods marked with Answers in other
 * classes carry the names of the buttons and may take this object as a parameter. In MomentCheats,
 * ShowContextualOffer reads ContextualOfferIndex that way, while GetAdsSegment writes AdsSegment
 * back for the tester to see. Apart from the number of matches, which goes straight to the player
 * preferences, the values are plain properties that start afresh with each new instance.
 */
using System.ComponentModel;
using Game.Account.Ads;
using Game.Account.Characters;
using Game.Platform.Cheats;
using Game.Platform.Preferences;

namespace Game.Screens.Cheats;

/// <summary>The result that the opening of a chest is made to have.</summary>
public enum OpenChestAnimationType
{
    /// <summary>
    /// Has the value 0, so it is the choice in effect until a tester picks another one.
    /// </summary>
    DefaultFlow,
    AlwaysNewCharNewItem,
    AlwaysNewCharRepeatedItem,
    AlwaysRepeatedCharNewItem,
    AlwaysRepeatedCharRepeatedItem,
}

/// <summary>Selects one of several offers.</summary>
public enum CtxOfferIndex
{
    /// <summary>
    /// Has the value 0, and Ten has 9. ShowContextualOffer turns the number into an array index, so
    /// the order of the members decides which occasion is shown.
    /// </summary>
    One,
    Two,
    Three,
    Four,
    Five,
    Six,
    Seven,
    Eight,
    Nine,
    Ten,
}

/// <summary>The reminder to show.</summary>
public enum TestReminderType
{
    /// <summary>
    /// Preselected, because it has the value 0. MomentCheats.Remind translates the members by name,
    /// so their order is free, but a new member needs its own case there or it shows the character
    /// upgrade.
    /// </summary>
    EquipItem,
    UpgradeItem,
    ChestToOpen,
    ChestToUnlock,
    UpgradeCharacter,
    WeaponUpgrade,
    EquipItem2d,
    UpgradeCharacter2d,
    WeaponUpgrade2d,
}

/// <summary>The cheats for the account and for everything outside of matches.</summary>
[DebugPage(DebugPages.Cheats)]
[Buttons("Playtest", "Setup")]
[Buttons(Tutorial, "CompleteTutorial", "CompleteBaseTutorial", "CompleteSingleBaseTutorialStep", "ResetPlayer", "ResetPlayerToken", "ResetPlayerBackup", "TestTutorialReminder")]
[Buttons(
    Metagame, "UnlockEverything", "GoToLeague", "ShowLeagueCelebration", "GiveTrophies", "GiveCurrencies", "GiveBlastPicks", "UnlockAllSkins", "UnlockAllStickers", "DeleteOfferBundles",
    "GivePointsToRandomPlayers", "WinPointsInEvents", "MakeRandomPlayersWinEventPoints", "GiveCharTokens", "GiveMatchChests", "ShowContextualOffer")]
[Buttons(
    Upgrade, "UnlockAllCharactersWithToken", "UnlockCurrentCharacterWithTokensToLevel", "LevelUpAllCharactersToLevel", "LevelUpCharacterToLevel", "CompleteAllCharactersToLevel",
    "CompleteCurrentCharacterToLevel", "UnlockItemsForAllCharacters", "UnlockItemsForCurrentCharacter", "UnlockAllPrimalInstincts", "RemoveAllPrimalInstincts", "RemovePrimalInstinctsFromCurrentChar")]
[Buttons("Test", "ChangePlayer", "ResetTestPlayers", "RestartGame", "ReloadCaches")]
[Buttons(Ads, "SetAdsSegment", "GetAdsSegment", "ShowInterstitialAd", "CompleteAdsRoad", "ResetAdsRoad", "SkipAdOnRoad")]
[Buttons(Collections, "OpenPack", "ClearCollectionsAssetsCache")]
[Buttons(Liveops, "OpenPopup1", "OpenPopup2", "ClosePopup")]
public sealed class AccountOptions
{
    /// <summary>
    /// These constants serve both as the first argument of Buttons and in Category, which lists a
    /// button next to the values it uses. Changing the text here moves both together.
    /// </summary>
    private const string Tutorial = "Tutorial";
    private const string Metagame = "Metagame";
    private const string Upgrade = "Character Upgrade";
    private const string Ads = "Ads";
    private const string Liveops = "Liveops";
    private const string Collections = "LiveOps Collections";
    private const string Characters = "Characters";

    /// <summary>The number of matches that the game believes the player has played.</summary>
    [Category("Debug")]
    public int NumberOfMatchesPlayed
    {
        // No copy is kept in this class, so the console shows what the preferences hold at the
        // time of reading, including changes made by other code.
        get => PlayerPreferences.NumberOfMatchesPlayed;
        set => PlayerPreferences.NumberOfMatchesPlayed = value;
    }

    [Category(Metagame), UsedBy] public OpenChestAnimationType OpenChestAnimation { get; set; }
    [Category(Metagame), UsedBy] public MetagameRarityType OpenChestItemRarity { get; set; }
    [Category(Metagame), UsedBy] public int DefaultChestType { get; set; } = -1;
    /// <summary>
    /// The names in UsedBy are strings that repeat those in the Buttons attributes, so a button has
    /// to be renamed in both places. The initial value is needed as well: without it the property
    /// would start at 0, below its range of 3 to 20.
    /// </summary>
    [Category(Metagame), NumberRange(3, 20), UsedBy("GoToLeague")] public int League { get; set; } = 3;
    [Category(Metagame), NumberRange(1, 18), UsedBy] public int WeaponOneLevel { get; set; } = 1;
    [Category(Metagame), NumberRange(1, 18), UsedBy] public int WeaponTwoLevel { get; set; } = 1;
    [Category(Metagame), NumberRange(1, 18), UsedBy] public int WeaponThreeLevel { get; set; } = 1;
    [Category(Metagame), NumberRange(1, 20), UsedBy("ShowLeagueCelebration")] public int LeagueCelebrationNumber { get; set; } = 1;
    /// <summary>
    /// Two buttons share this amount, so a value entered for one also applies to the next press of
    /// the other.
    /// </summary>
    [Category(Metagame), UsedBy("GiveTrophies", "GivePointsToRandomPlayers")] public int Trophies { get; set; } = 100;
    [Category(Metagame), UsedBy("ShowContextualOffer")] public CtxOfferIndex ContextualOfferIndex { get; set; }

    /// <summary>
    /// One level serves six buttons, for the current character as well as for all of them. It
    /// starts at 1 because 0 would lie outside the range.
    /// </summary>
    [Category(Upgrade), NumberRange(1, 18), UsedBy(
        "UnlockAllCharactersWithToken", "UnlockCurrentCharacterWithTokensToLevel", "LevelUpAllCharactersToLevel", "LevelUpCharacterToLevel", "CompleteAllCharactersToLevel", "CompleteCurrentCharacterToLevel")]
    public int CharLevel { get; set; } = 1;

    [Category(Upgrade), NumberRange(1, 8), UsedBy("UnlockItemsForAllCharacters", "UnlockItemsForCurrentCharacter")] public int ItemLevel { get; set; } = 1;
    [Category(Tutorial), UsedBy("TestTutorialReminder")] public TestReminderType TestReminder { get; set; }
    /// <summary>
    /// Works in both directions: SetAdsSegment uses the chosen value, and GetAdsSegment overwrites
    /// it with the segment from the ads cache.
    /// </summary>
    [Category(Ads), UsedBy("SetAdsSegment")] public AdsSegment AdsSegment { get; set; }
    [Category(Liveops), NumberRange(0, 100), Increment(1), UsedBy("OpenPopup1", "OpenPopup2")] public int PopupDisplayDelay { get; set; }
    [Category(Collections), UsedBy("OpenPack")] public string PackID { get; set; } = "packID";

    [Category(Liveops), UsedBy] public bool DisablePopups { get; set; }
    [Category(Characters), UsedBy] public bool SelectionMenu2D { get; set; }
    [Category(Characters), UsedBy] public bool IgnoreAbTestSelectionMenu2D { get; set; }
    [UsedBy] public bool EnableReminders { get; set; }
}
