/*
 * Describes the testers' debug page through attributes: Buttons lists commands by name under a
 * heading, and Category puts a property or method under one. The commands are answered elsewhere
 * by name; OfflineCheats, for instance, answers those for setup, tutorial and player resets. Most
 * properties only hold a value in this instance, and UsedBy names the buttons that the value is
 * for. The methods act at once, some by forwarding to ServerOptions or ContentOptions. Renaming a
 * button therefore means changing its text here, in UsedBy and where it is answered.
 */
using System.ComponentModel;
using Game.Account.Ads;
using Game.Match.Animals;
using Game.Platform.Cheats;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.Cheats;

/// <summary>Tools with which testers change their account and the game as a whole.</summary>
[DebugPage(DebugPages.QA)]
[Buttons(Setup, "Lv3SoloSetup", "Lv3TeamSetup", "MidLevelSetup", "HighLevelSetup", "UnlockEverything")]
[Buttons(
    Progression, "CompleteTutorial", "CompleteBaseTutorial", "ResetPlayer", "ResetPlayerBackup", "ResetPlayerToken", "RestartGame", "GiveTrophies", "SetTrophyRoadScore", "GoToLeague", "ChangeDSI")]
[Buttons(
    Characters, "UnlockAllCharactersWithToken", "UnlockCurrentCharacterWithTokensToLevel", "LevelUpAllCharactersToLevel", "LevelUpCharacterToLevel", "CompleteAllCharactersToLevel",
    "CompleteCurrentCharacterToLevel", "GiveCharTokens")]
[Buttons("Customization", "UnlockAllSkins", "UnlockAllStickers")]
[Buttons("Primal Instincts", "UnlockAllPrimalInstincts", "RemoveAllPrimalInstincts", "RemovePrimalInstinctsFromCurrentChar")]
[Buttons(Items, "UnlockItemsForAllCharacters", "UnlockItemsForCurrentCharacter")]
[Buttons(Metagame, "GiveMultipleRewards", "GiveCurrencies", "GiveBlastPicks", "TriggerRating")]
[Buttons("Chests", "GiveMatchChests")]
[Buttons("Live Events", "WinPointsInEvents", "MakeRandomPlayersWinEventPoints", "ToggleLiveopsLogs")]
[Buttons(
    "SagaMap", "SagaMapExpirySagaMap", "SagaMapClearSagaMapProgress", "SagaMapClearSagaMapLevelProgress", "SagaMapIncreaseMissionScore", "SagaMapCompleteMission", "SagaMapCompleteLevel",
    "SagaMapCompleteMissionsSimulatingMatch", "SagaMapUnlockAllLevels", "SagaMapCompleteAllLevels")]
[Buttons(Collections, "OpenPack", "ClearCollectionsAssetsCache")]
[Buttons(Reminders, "TestTutorialReminder")]
[Buttons(Ads, "SetAdsSegment", "GetAdsSegment", "ShowInterstitialAd", "ShowRewardedAd", "CompleteAdsRoad", "ResetAdsRoad", "SkipAdOnRoad")]
[Buttons("Offers", "DeleteOfferBundles")]
[Buttons(PlayPass, "ExecuteGooglePlayPassWorker")]
[Buttons(Mocks, "MockPlayerStatusCache")]
[Buttons(Dependencies, "OnDependencyLoaded")]
[Buttons(LocalMatches, "LocalMatch", "TDMMatch")]
[Buttons(Logging, "LogFilterApply")]
public sealed partial class QaOptions
{
    // These constants name headings that occur more than once, so that buttons and the options
    // that belong to them share exactly the same text. Headings that occur once are written out in
    // their attribute.
    private const string Setup = "Setup";
    private const string Progression = "Progression";
    private const string Characters = "Characters";
    private const string Items = "Items";
    private const string Metagame = "Metagame";
    // The heading differs from the constant's name, so search for this text when looking for it on
    // the page.
    private const string Collections = "LiveOps Collections";
    private const string Reminders = "Reminders";
    private const string Ads = "Ads";
    private const string PlayPass = "Google Play Pass";
    private const string Mocks = "Mocks";
    private const string Dependencies = "Dependencies";
    private const string LocalMatches = "Local Match";
    private const string Logging = "Logging";
    // Heads only methods of this class; no Buttons attribute refers to it.
    private const string Debug = "Debug";

    [Dependency] private partial ContentOptions Content { get; }
    // The other page's object, to which the networking switch and two of the debug methods
    // forward, so that both pages act on the same state.
    [Dependency] private partial ServerOptions Servers { get; }

    // UsedBy without names ties an option to no particular button. It starts at the enum's zero
    // value, as do the other enum options without an initializer.
    [Category(Setup), UsedBy] public CharacterEnum SetupCharacter { get; set; }
    [Category(Setup), UsedBy] public bool SetupCharSelectedInCheat { get; set; }
    [Category(Setup), UsedBy] public bool SkipLeagueCelebrations { get; set; }
    [Category(Setup), UsedBy] public bool DisableExceptionCrash { get; set; }
    // Starts empty rather than null, so readers need no null check until something assigns null.
    [Category(Setup), UsedBy] public string Nickname { get; set; } = "";

    // One amount serves two buttons: with the default, both GiveTrophies and SetTrophyRoadScore
    // work with 100.
    [Category(Progression), UsedBy("GiveTrophies", "SetTrophyRoadScore")] public int Trophies { get; set; } = 100;
    // The default must lie within the range; 3 is its lowest value.
    [Category(Progression), NumberRange(3, 20), UsedBy("GoToLeague")] public int League { get; set; } = 3;
    // Has no range, so negative numbers can be entered, and it starts at 0.
    [Category(Progression), UsedBy("ChangeDSI")] public int DSI { get; set; }

    // One target level shared by six buttons, those for all animals as well as those for a single
    // one. Changing it for one button changes it for the others too.
    [Category(Characters), NumberRange(1, 19), UsedBy(
        "UnlockAllCharactersWithToken", "UnlockCurrentCharacterWithTokensToLevel", "LevelUpAllCharactersToLevel", "LevelUpCharacterToLevel", "CompleteAllCharactersToLevel", "CompleteCurrentCharacterToLevel")]
    public int CharLevel { get; set; } = 1;

    // The three weapon levels have the same range as CharLevel but are separate values; setting
    // CharLevel does not move them.
    [Category(Characters), NumberRange(1, 19), UsedBy] public int WeaponOneLevel { get; set; } = 1;
    [Category(Characters), NumberRange(1, 19), UsedBy] public int WeaponTwoLevel { get; set; } = 1;
    [Category(Characters), NumberRange(1, 19), UsedBy] public int WeaponThreeLevel { get; set; } = 1;
    [Category(Characters), UsedBy] public bool SelectionMenu2D { get; set; }
    [Category(Characters), UsedBy] public bool IgnoreAbTestSelectionMenu2D { get; set; }
    // Items stop at level 12 while animals go up to 19, so a level taken from CharLevel may be out
    // of range here.
    [Category(Items), NumberRange(1, 12), UsedBy("UnlockItemsForAllCharacters", "UnlockItemsForCurrentCharacter")] public int ItemLevel { get; set; } = 1;
    [Category("Exclusion From Unlocks"), UsedBy] public CharacterEnum CharacterToExclude { get; set; }
    // Filled in beforehand, so that OpenPack has a pack to name even if the tester types nothing.
    [Category(Collections), UsedBy("OpenPack")] public string PackID { get; set; } = "PackBronze";
    [Category(Metagame), UsedBy] public bool DisablePopups { get; set; }
    [Category(Reminders), UsedBy] public bool EnableReminders { get; set; }
    [Category(Reminders), UsedBy("TestTutorialReminder")] public TestReminderType TestReminder { get; set; }
    [Category("AssetCatalog"), UsedBy] public bool ShowOffersWhileDownloading { get; set; }
    [Category(Ads), UsedBy("SetAdsSegment")] public AdsSegment AdsSegment { get; set; }
    // Changing the value does nothing by itself; the button named in UsedBy has to be pressed
    // afterwards. The same holds for the other options that name a button.
    [Category(PlayPass), UsedBy("ExecuteGooglePlayPassWorker")] public bool IsOnGooglePlayPass { get; set; }
    [Category(Mocks), UsedBy("MockPlayerStatusCache")] public bool IsMockPlayerStatusEnabled { get; set; }
    [Category(Dependencies), UsedBy("OnDependencyLoaded")] public DependencyName DependencyLoaded { get; set; }
    [Category(LocalMatches), UsedBy] public bool ZeroCooldown { get; set; }
    // ServerOptions has an option and a button of the same names on its own page. The two
    // properties are independent, so a level chosen there does not appear here.
    [Category(Logging), UsedBy("LogFilterApply")] public LogType FilterLogs { get; set; } = LogType.Info;

    /// <inheritdoc cref="ServerOptions.UseCustomGameServerIp"/>
    [Category("Networking")] public bool UseCustomGameServerIp { get => Servers.UseCustomGameServerIp; set => Servers.UseCustomGameServerIp = value; }

    // Clears the backup preferences directly, whereas the ResetPlayerBackup button reaches
    // OfflineCheats, which resets the backup of the current player.
    [Category(Progression)] public void ResetAllBackupsInAllStacks() => BackupPrefs.Clear();

    [Category(Metagame)] public void DeleteAssetBundlesCache() => Content.DeleteAssetBundlesCache();

    /// <inheritdoc cref="ServerOptions.SendExceptionLog"/>
    [Category(Debug)] public void SendExceptionLog() => Servers.SendExceptionLog();

    /// <summary>Throws an exception that is not handled.</summary>
    [Category(Debug)] public void NullReferenceExceptionInsideCallback() => throw new NullReferenceException();

    /// <inheritdoc cref="ServerOptions.RaiseFakeException"/>
    [Category(Debug)] public void ThrowException() => Servers.RaiseFakeException();

    // These do not crash the program; they only write the report that such a crash would leave.
    [Category(Debug)] public void EngineAbort() => Report("abort");
    // Differs from EngineAbort only in the kind that the report carries.
    [Category(Debug)] public void EngineFatalError() => Report("fatal error");
    [Category(Debug)] public void MemoryAccessViolation() => Report("access violation");

    // Puts the kind both in the message and in a separate field, so reports can be told apart
    // without parsing text: EngineAbort gives "Test failure: abort" and Kind = "abort". The
    // severity is Error although the method called is the one for information.
    private static void Report(string kind) =>
        ObservabilityToolsWrapper.LogMessageInfo($"Test failure: {kind}", screenshot: false, new Dictionary<string, string> { ["Kind"] = kind }, CrashReportSeverity.Error);
}
