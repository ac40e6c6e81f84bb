using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Missions;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Metagame;
using Game.Metagame.Ads;
using Game.Metagame.Events;
using Game.Metagame.Missions;
using Game.Metagame.Shop;
using Game.Metagame.Teams;
using Game.Platform.Ads;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Ads;
using Game.Screens.Characters;
using Game.Screens.Events;
using Game.Screens.Home;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Startup;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Results;

/// <summary>Shows the player's rewards after each match that counts. From here the player goes home, or plays again.</summary>
[Screen, Measured(Segment = "SummaryScreenView")]
public sealed partial class SummaryScreenViewController : SceneViewControllerImplementation<SummaryScreenView>, IAbout<SummaryScreenModel>
{
    /// <summary>Seconds that the other members of a team have to agree to play again.</summary>
    private const int SecondsToGetReady = 10;

    private const string DefaultChest = "chest_0";
    private const int MostEvents = 3;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameTeamClient Team { get; }
    [Dependency] private partial MetagameAdsClient AdsClient { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient LiveEvents { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial AdOffers AdOffers { get; }
    [Dependency] private partial MatchEntry Entry { get; }
    [Dependency] private partial SeasonDelegate Seasons { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }

    private readonly Observable<double> _readyUntil = new();
    private TeamRequestWatch? _requests;
    private ShownCharacter? _shown;
    private bool _hasLeft;

    [Bind] public SummaryScreenModel Model { get; private set; } = null!;

    [Bind] public CharacterObject? Animal => Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacterByKey(Model.CharId, Character?.ActiveSkin ?? 0);

    [Bind] public bool HasWon => Model.HasWon;

    [Bind] public PreviewPose Pose => HasWon ? PreviewPose.Win : PreviewPose.Store;

    [Bind]
    public string Place =>
        Model.IsDeathmatch ? Localize(Assets.Load<DeathmatchStylesheet>()!.GetCustomizationFromRanking(Model.Match.RankPosition).Key)
        : HasWon ? Localize("victory")
        : Localize(Model.Match.TeamSize > 1 ? "player_death_message" : "results_view_place_prefix", Model.Match.RankPosition);

    /// <summary>The names of the player's team mates. Each has a rank of their own, by the moment in which they were beaten.</summary>
    [Bind] public string Mates => Model.Mates.Count > 0 ? Localize("summary_mates", string.Join(", ", Model.Mates)) : "";

    /// <summary>Tells who or what has beaten the player. In a team, the names of the team mates take this place.</summary>
    [Bind] public string Defeat => Model.Mates.Count == 0 && !Model.IsDeathmatch && Model.BeatenBy.Length > 0 ? Localize("summary_beaten_by", Model.BeatenBy) : "";

    /// <summary>The animal as the player has dressed it, with its progress to the next level.</summary>
    [Bind] public ShownCharacter? Shown => Character == null ? null : _shown ??= new ShownCharacter(Model.CharId);

    /// <summary>The next reward on the animal's own road.</summary>
    [Bind] public Sprite? Prize => Shown?.Prize;

    /// <summary>Includes the prizes of this match once its trophies are counted. Until then, they would fill the bar.</summary>
    [Bind]
    public int PrizesToClaim => Character is { } character
        ? Caches.Account.Config.TrophyRoadConfig.RewardsToClaim(HasCountedTrophies ? character.SeasonMaxTrophies : Model.BestCharTrophies, character.TrophyRoadClaimed, out _)
        : 0;

    [Bind] public TabBar<SummaryScreenTabType> Tabs { get; } = new(new(SummaryScreenTabType.DailyMissions, "missions"), new(SummaryScreenTabType.Events, "events"));

    /// <summary>The running events. The next one to end comes first.</summary>
    [Bind]
    public IReadOnlyList<SummaryEvent> Events =>
        [.. Caches.LiveOpsEventsCache.ActiveEvents().OrderBy(static evt => evt.EndsAt).Take(MostEvents).Select(evt => new SummaryEvent(evt, Model.EventScores.GetValueOrDefault(evt.Id, evt.Score), evt.Score, evt.Progress))];

    /// <summary>Key of a text that explains the welcome bonus. It takes the place of missions and events, which new players do not have yet.</summary>
    [Bind, TextKey] public string WelcomeKey => Model.MatchType != MatchType.TutorialMatch ? "" : Caches.PlayerCache.TutorialStep.IsComplete ? "welcome_bonus_ends" : "welcome_bonus_explained";

    [Bind] public bool HasEvents => Events.Count > 0;
    [Bind] public bool HasMissions => Caches.MissionsCache.GetTodayMissions().Count > 0;
    [Bind] public bool HasTabs => HasEvents && HasMissions;
    [Bind] public bool ShowsEvents => HasEvents && (!HasMissions || Tabs.Selected == SummaryScreenTabType.Events);
    [Bind] public bool ShowsMissions => HasMissions && !ShowsEvents;

    /// <summary>Whether the animal has earned its very first title. It is celebrated at home, so that the player cannot play again at once.</summary>
    [Bind] public bool HasFirstTitle => Character is { PrestigeTitle: not PrestigeTitle.None } && !PlayerPreferences.HaveEverReachedAPrestigeTitle();

    /// <summary>Whether the player can play again at once: only after playing alone, in a mode of the play menu.</summary>
    [Bind]
    public bool ShowPlayAgainButton =>
        !HasFirstTitle && !ShowPlayEventAgainButton && Downloads is not { HasAssetsToDownload: true }
        && Model is { MatchType: not MatchType.TutorialMatch, LastMatchGameMode.TeamSize: 1 }
        && Caches.TeamCache.ActualGameMode?.Type == Model.LastMatchGameMode.Type
        && Caches.PlayerCache.Trophies > Caches.Account.Config.TrophyRoadConfig.MinEventLeagueTrophies;

    /// <summary>Whether the player can play another match of the event. After its last prize, ordinary matches bring as much, and cost no energy.</summary>
    [Bind]
    public bool ShowPlayEventAgainButton =>
        Model.IsPayingEnergy && Caches.LiveOpsEventsCache.SpecialEvent is { } special && !special.HasReachedAllMilestones() && Downloads is not { HasAssetsToDownload: true };

    [Bind] public bool CanPlayAgain => ShowPlayAgainButton || ShowPlayEventAgainButton;

    /// <summary>Key of the button's label. A player who is ready to play again can cancel that.</summary>
    [Bind] public string PlayAgainKey => SecondsLeft > 0 ? "cancel" : ShowPlayEventAgainButton ? "play_event_again" : "play_again";

    [Bind, TextKey] public string ExitKey => EventToVisit == null ? "to_menu" : "to_event";

    [Bind] public uint EventEnergyCost => Caches.LiveOpsEventsCache.SpecialEvent?.EventEnergy?.EnergyCost ?? 0;
    [Bind] public bool ShowMultiplyRewardsButton => !HasMultiplied && Model.Gold.TotalGoldReceived > 0 && Caches.AdsCache.CanMultiplyRewards && Ads.IsReady(AdPlacement.MultiplyRewards);
    [Bind] public bool ShowMatchStatsButton => Model.Overview != null;
    [Bind] public partial bool HasMultiplied { get; private set; }

    /// <summary>Whether the server has not answered yet after an ad for more gold.</summary>
    [Bind] public bool IsWaiting => Ads.IsWaitingReward;

    [Bind] public partial bool ShowsOverview { get; private set; }
    [Bind] private partial bool HasCountedTrophies { get; set; }

    /// <summary>The seconds that the team mates have left to agree; 0 if the player has not asked to play again.</summary>
    [Bind] public int SecondsLeft => Math.Max(0, (int)(_readyUntil.Value - Caches.Clock.Now()));

    private MetagameCharacter? Character => Caches.InventoryCache.GetMetagameCharacter(Model.CharId);

    /// <summary>The event whose page opens next: after one of its matches, unless the first title is celebrated at home.</summary>
    private Event? EventToVisit => Model.Event is { IsEventMatch: true, Event: var played } && !HasFirstTitle ? played : null;

    private bool IsInTeam => Caches.TeamCache.ActualTeam is { IsValid: true, Size: > 1 } && Model.Match.TeamSize > 1;

    Type IAbout.ModelType => typeof(SummaryScreenModel);

    void IAbout.Take(object model) => Model = (SummaryScreenModel)model;

    protected override void Present()
    {
        base.Present();
        (Session.IsSummaryScreen, Session.ScreenID) = (true, ScreenID.GameplaySummary);
        ViewInstance.Results.Setup(Model, Caches.Account.IsEconomyGroupOne);
        ViewInstance.Chests.Setup(Model, FindChest());
        ViewInstance.Missions.Setup(Caches.MissionsCache.GetTodayMissions(), Model.MissionScores, Caches.SubscriptionCache.IsSubscriber);
        if (Model.Overview is { } overview)
            ViewInstance.Overview.Setup(overview.Players, overview.BlueTeamScore, overview.RedTeamScore);

        ShowPedestal();
        _requests = new TeamRequestWatch(ExitGamePlay);

        // The tab with events shows first if the match has completed a milestone, whose rewards can be claimed.
        if (Events.Any(shown => shown.Event.CompletedMilestoneWithPoints(shown.Score - shown.Before) > 0))
            Tabs.Selected = SummaryScreenTabType.Events;

        Tabs[SummaryScreenTabType.DailyMissions].News = Caches.MissionsCache.CountClaimable(Caches.MissionsCache.GetTodayMissions());
        ViewInstance.Present(Model.TrophiesDelta, ShowEventBadge, Seasons.ShowSeasonEndedPopup);
        if (ShowMultiplyRewardsButton)
            AdOffers.Offer(AdPlacement.MultiplyRewards, ScreenName);
    }

    /// <summary>Shows the number of rewards that can be claimed in all events.</summary>
    private void ShowEventBadge() => Tabs[SummaryScreenTabType.Events].News = Caches.LiveOpsEventsCache.CountAvailableRewards();

    protected override void Dismiss()
    {
        Session.IsSummaryScreen = false;
        _requests?.Dispose();
        base.Dismiss();
    }

    /// <summary>Closes only the overview. To leave the summary, the player has to choose one of the buttons.</summary>
    protected override void OnBackPressed()
    {
        if (ShowsOverview)
            ToggleOverview();
    }

    private Sprite? FindChest()
    {
        var pictures = Assets.Load<RewardPictures>()!;
        var chest = pictures.Find(Model.Match.Chest ?? "");
        return chest.Exists() ? chest : pictures.Find(DefaultChest);
    }

    /// <summary>Shows the pedestal with the trophies from before the match.</summary>
    private void ShowPedestal()
    {
        if (Character is not { } character)
            return;

        var (from, to) = Caches.Account.Config.TrophyRoadConfig.GetTrophiesInterval(character.TrophyRoadClaimed);
        ViewInstance.Pedestal.OnFinishedAnimation += () => HasCountedTrophies = true;
        ViewInstance.Pedestal.SetupPedestalMastery(character.PrestigeTitle, Model.CharTrophies, Model.BestCharTrophies, from, to);
    }

    [Handler] private void ExitGamePlay() => Exit(EventToVisit is { Id: var played } ? menus => menus.Go<LiveEventsController>(events => events.SelectEvent(played)) : static menus => menus.GoHome());

    /// <summary>Goes home, and opens the missions there so that the player can claim their rewards.</summary>
    [Handler] private void CollectMissions() => Exit(static menus => menus.Go<MainMenuController>(static home => home.BeginsWithMissions = true));

    private void Exit(Action<NavigationViewController> go)
    {
        if (_hasLeft)
            return;

        _hasLeft = true;
        if (IsInTeam && Caches.TeamCache.IsPlayerReady)
            Team.SendNotReady().Forget();

        Report("menu");
        if (Caches.PlayerCache.HasReachedNewLeague())
            Shop.FetchOffers().Forget();

        Analytics.Send(new Left());

        // At the end of the tutorial the player gets a real account, and the game restarts with it.
        if (Model.MatchType == MatchType.TutorialMatch && Caches.PlayerCache.TutorialStep.IsComplete && App != null)
            App.RestartGame();
        else
            Entry.GoTo(go);
    }

    [Handler]
    private void PlayAgain()
    {
        // After a match the home page joins new events. A player who skips it joins them here.
        LiveEvents.Join().Forget();
        if (IsInTeam)
        {
            if (Caches.TeamCache.IsPlayerReady)
            {
                ExitGamePlay();
                return;
            }

            Team.SendReady().Forget();
            _readyUntil.Value = Caches.Clock.Now() + SecondsToGetReady;
            ViewInstance.StartRoutine(WaitForTeam());
            return;
        }

        if (ShowPlayEventAgainButton && !Caches.PlayerCache.HasEnoughEnergyToEvent)
        {
            Entry.GoTo(static menus => menus.Go<ShopViewController>(static shop => shop.ScrollToSection(ShopSectionType.Events)));
            return;
        }

        Report("playagain");
        Entry.Play(new MatchWish { IsPayingEnergy = ShowPlayEventAgainButton, GameModeSlotsGroup = Session.GameModeSlotsGroup });
    }

    /// <summary>Waits for the team mates. If the team's match starts meanwhile, it replaces this screen.</summary>
    private IEnumerator<Wait> WaitForTeam()
    {
        while (SecondsLeft > 0)
            yield return Wait.Seconds(0.1f);

        if (Wireframe.CurrentViewController == this)
            ExitGamePlay();
    }

    [Handler] private void ToggleOverview() => ShowsOverview = !ShowsOverview;

    [Handler]
    private void WatchAd() => MultiplyGold().Forget();

    private async Task MultiplyGold()
    {
        if (Ads.IsWatchingAd || Ads.IsWaitingReward)
            return;

        if (!await AdOffers.Watch(AdPlacement.MultiplyRewards))
            return;

        Ads.IsWaitingReward = true;
        try
        {
            var multiplier = await AdsClient.MultiplyRewardsUsingAds(Model.MatchId, Model.Gold.TotalGoldReceived);
            HasMultiplied = true;
            if (ViewInstance.Exists())
                ViewInstance.Multiply(multiplier).Forget();
        }
        catch (RequestException failure)
        {
            Log.Error($"[Ads] Failed to request double rewards. [ERR-{failure.Code}]: {failure.Message}");
            Wireframe.ShowMessage("error_message", ToastMessageType.Error);
        }
        finally
        {
            Ads.IsWaitingReward = false;
        }
    }

    private void Report(string button) => Analytics.Send(new Clicked(
        button, Model.MatchId, Model.LastMatchGameMode?.Type ?? GameModeType.Onboarding, Model.Match.RankPosition, $"char_{Model.CharId}",
        Character?.Trophies ?? 0, Caches.PlayerCache.Trophies, Caches.PlayerCache.League, Character?.Level ?? 0));

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        EventSamples.Furnish(account);
        account.Inventory.Data.Characters.Clear();
        account.Inventory.Data.SelectedCharId = "lion";
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "lion", IsUnlocked = true, Trophies = 52, MaxTrophies = 52, SeasonMaxTrophies = 52 });
        account.Inventory.Touch();
        (string Type, int Score, bool IsForSubscribers)[] missions = [("win_round", 1, false), ("kill_animals", 4, false), ("open_match_chest", 1, false), ("kill_guards", 1, true)];
        foreach (var (type, score, isForSubscribers) in missions)
            account.Get<DataMissions>().Data.Missions.Add(new Mission { Id = $"{account.Get<DataMissions>().Data.Missions.Count}", Type = type, Score = score, SubscriberOnly = isForSubscribers, Day = MissionRules.GetToday(account), Difficulty = account.Get<DataMissions>().Data.Missions.Count % 3 });
    }

    [Sample]
    private static SummaryScreenModel Sample() => new("match", MatchType.MultiplayerSolo, new MatchEndedStruct
    {
        RankPosition = 1,
        Kills = 4,
        TrophiesDelta = 6,
        Gold = 86,
        TimeSurvivedInSeconds = 247,
        Chest = "chest_2",
        TeamSize = 1,
        ChestUnitsGained = 8,
        ChestUnitsBonus = 2,
        ChestUnitsGainNeeded = 7,
    }, "lion")
    {
        TrophiesDelta = 12,
        CharTrophies = 40,
        League = 3,
        PreviousStars = 3,
        HadEmptyChestSlot = true,
        BattlePassPoints = 8,
        Gold = new GoldMetadata(60, 26, 12, 0, 1.4f, 1.15f, 0),
        LastMatchGameMode = new MetagameGameMode(new DataGameMode { Key = "solo", TeamSize = 1 }, 0, 0, 0),
        EventScores = new Dictionary<string, int> { ["daily-1"] = 22, ["weekly-1"] = 8 },
    };

    [AnalyticsEvent("ExitGamePlay")]
    private sealed record Left;

    [AnalyticsEvent("GameplayInterface_MatchSummaryButtonClick")]
    private sealed record Clicked(
        [property: AnalyticsKey("ButtonName")] string ButtonName, string MatchId, GameModeType GameMode, int Placement, string Character, int TrophiesCharacter, int TrophiesPlayer, int League, int Level);
}
