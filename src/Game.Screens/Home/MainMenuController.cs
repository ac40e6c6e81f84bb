using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Modes;
using Game.Account.Tutorials;
using Game.LiveOps.Inbox;
using Game.LiveOps.Popups;
using Game.Metagame;
using Game.Metagame.Ads;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Ads;
using Game.Platform.Phases;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Screens.Ads;
using Game.Screens.BattlePass;
using Game.Screens.Characters;
using Game.Screens.Friends;
using Game.Screens.Matches;
using Game.Screens.Measurements;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.PiggyBank;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Teams;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Home;

/// <summary>The home screen: the player's animal with its team, and the buttons to all features.</summary>
[Screen, Page, HomePage, ShowsWallet(WalletPanels.Common | WalletPanels.Energy | WalletPanels.Settings), Measured("MainMenuController", Segment = "MainMenuView")]
public sealed partial class MainMenuController : ViewControllerImplementation<MainMenuView>
{
    private const float SecondsBeforeRoad = 0.25f;
    private const string FirstSight = "home";
    private const string FirstAnimal = "cat";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameStateObserverController Phases { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial AdOffers AdOffers { get; }
    [Dependency] private partial FriendsApiService Friends { get; }
    [Dependency] private partial MetagameAdsClient AdsClient { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial AnimalLooks Animals { get; }
    [Dependency] private partial PopupTool? Popups { get; }
    [Dependency] private partial IMailbox? Mailbox { get; }
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial HomeCalls Calls { get; }

    private readonly PlayRoad _road = new();
    private readonly WinStreak _streak = new();
    private readonly HomeNotices _notices;
    private readonly Derived<int> _animalNews;
    private IDisposable? _guide;
    private IReadOnlyList<IDisposable> _refreshes = [];
    private CancellationTokenSource _visit = new();

    /// <summary>Whether the player has just arrived, and no notice has been chosen yet.</summary>
    private bool _isArriving;

    /// <summary>Whether the previous screen still covers the home screen.</summary>
    private bool _isCovered;

    public MainMenuController() => (_notices, _animalNews) = (new HomeNotices(this), new Derived<int>(CountAnimalsWithNews));

    [Bind] public HomeTeam Team { get; } = new();

    [Bind, Dependency] public partial HomeDoors Doors { get; }

    [Bind, Dependency] public partial HomeGrowth Growth { get; }

    [Bind] public bool IsInTutorial => !Caches.PlayerCache.TutorialStep.IsComplete;

    /// <summary>Whether the animals are open. Players learn about upgrades after their first match.</summary>
    [Bind] public bool KnowsAnimals => Caches.PlayerCache.TutorialStep is MetagameTutorialStepType.MatchBot2 or MetagameTutorialStepType.Complete;

    /// <summary>The slots for chests; none before the first match.</summary>
    [Bind] public IReadOnlyList<MetagameChest> Chests => Caches.PlayerCache.TutorialStep == MetagameTutorialStepType.MatchBot1 ? [] : Caches.ChestCache.MatchChests;

    [Bind] public bool HasBattlePass => Growth.HasPresents && Caches.BattlePassRoadCache.IsActive;

    /// <summary>Whether to show the progress to the next chest. Without slots, matches bring no chests.</summary>
    [Bind] public bool ShowsStars => Chests.Count > 0;

    /// <summary>The progress to the next chest.</summary>
    [Bind] public int ChestStars => Caches.ChestCache.MatchChestUnits;

    [Bind] public bool HasChestsFull => !Caches.ChestCache.HasEmptyChestSlot;

    /// <summary>The number of unseen items in the shop. For newcomers only free items count.</summary>
    [Bind] public int ShopNews => Badges.GetBadgeNumber(Calls.IsHomeNew ? BadgeType.StoreUnseenFreeItems : BadgeType.StoreUnseenItems);

    /// <summary>
    /// The number of animals that are new or can be upgraded: those with enough tokens for another level, and the selected one, if any of
    /// their upgrades is affordable. For newcomers, all animals with something to do count, as their tutorial has explained.
    /// </summary>
    [Bind] public int AnimalNews => _animalNews.Value;

    /// <summary>Whether the road of ads is open.</summary>
    [Bind] public bool HasAds => Growth.HasEverything && AdsPopupViewController.IsOpen;

    [Bind] public bool HasAd => HasAds && AdsPopupViewController.HasAd;

    /// <summary>Whether to mark the ads, until the player has seen the rewards of the day. Newcomers are not told of them.</summary>
    [Bind] public bool HasAdNews => HasAds && AdsPopupViewController.HasNews && !Calls.IsHomeNew;

    /// <summary>Whether there is anything in the drawer at the edge. For newcomers, only a subscriber's daily reward is.</summary>
    [Bind] public bool HasThingsAside => Growth.HasEverything || Caches.SubscriptionCache.ShouldDisplaySubscriptionPerks;

    /// <summary>Whether there is something to do in the drawer at the edge, which is closed while the team needs the space.</summary>
    [Bind] public bool HasNewsAside => HasAdNews || (!Calls.IsHomeNew && Doors.HasNewsAside) || Caches.SubscriptionCache is { ShouldDisplaySubscriptionPerks: true, HasDailyRewardAvailable: true };

    [Bind] public bool HasFreeChest => Growth.HasPresents && Caches.ChestCache.FreeChest != null;

    /// <summary>The energy for a match, if the team has selected the special event.</summary>
    [Bind] public uint EnergyCost => IsEventBattle ? Caches.LiveOpsEventsCache.SpecialEvent?.EventEnergy?.EnergyCost ?? 0 : 0;

    /// <summary>The special event, which has a button of its own in place of the one for all events.</summary>
    [Bind] public Protos.Event? SpecialEvent => Doors.Events == null ? null : Caches.LiveOpsEventsCache.SpecialEvent;

    [Bind] public bool HasPlainEvents => Doors.Events != null && SpecialEvent == null;

    [Bind] public bool IsEventBattle => Caches.TeamCache.ActualGameMode?.Type.IsEventGameMode() == true;

    /// <summary>Whether the player is in a team and not marked as ready.</summary>
    [Bind] public bool IsWaitedFor => Team.HasMates && !Team.IsReady;

    [Bind] public bool IsReady => Team.HasMates && Team.IsReady;

    [Bind] public float WaysAlpha => Menus.WaysAlpha;

    internal HomeChests Opening { get; } = new();

    internal LeaguePanel League => ViewInstance.League;

    /// <summary>Whether the home screen is open and nothing covers it.</summary>
    internal bool IsUncovered => IsForemost && Popups is not { IsShowing: true };

    /// <summary>Whether no other screen covers the home screen. A remote popup may.</summary>
    internal bool IsForemost => !_isArriving && !_isCovered && Wireframe.CurrentLoadingViewController == null && ViewInstance.Exists() && ViewInstance.SceneObject.ActiveInHierarchy && GetTopMostViewController() == this;

    /// <summary>Whether to open the missions first, because the player has come to claim their rewards.</summary>
    internal bool BeginsWithMissions { private get; set; }

    /// <summary>The previous screen.</summary>
    internal ScreenID Before { get; private set; }

    protected override void Present()
    {
        base.Present();
        Cover().Forget();
        Phases.SetGameState(GameState.MainMenu);
        Growth.Note();
        (Before, Session.ScreenID, _isArriving) = (Session.ScreenID, ScreenID.MainMenu, true);
        _visit = new CancellationTokenSource();
        League.Hold();
        Caches.ShopCache.AddCacheObserverCallback(_notices.ShowOfferOfTheMoment);
        Caches.PlayerCache.AddCacheObserverCallback(_notices.ShowWarning);
        Caches.SeasonCache.AddCacheObserverCallback(_notices.ShowSeason);
        _streak.Count(hasWon: false);
        Friends.Refresh().Forget();
        Mailbox?.Load();
        _refreshes = Doors.KeepFresh(ViewInstance);
        StartTheme();
        ReplaceUnknownAnimal();

        // After a double tap on an animal in the previous screen, the second tap would hit the battle button.
        if (Session.MainMenuPlayCharVO && Menus.CameFrom<SelectionMenuController>())
            Events.CalmFingers();
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (!_isArriving)
            return;

        _isArriving = false;
        Welcome(_visit.Token).Forget();
    }

    protected override void Dismiss()
    {
        _isArriving = false;
        _visit.Cancel();
        foreach (var refresh in _refreshes)
            refresh.Dispose();

        _guide?.Dispose();
        _guide = null;
        Caches.ShopCache.RemoveObserverCallback(_notices.ShowOfferOfTheMoment);
        Caches.PlayerCache.RemoveObserverCallback(_notices.ShowWarning);
        Caches.SeasonCache.RemoveObserverCallback(_notices.ShowSeason);
        Phases.UnsetGameState(GameState.MainMenu);
        base.Dismiss();
    }

    public override void Destroy()
    {
        if (_guide != null || Phases.CurrentState.HasFlag(GameState.MainMenu))
            Dismiss();

        base.Destroy();
    }

    /// <summary>Lets the trophies fly to the panel, and then opens the road of the new league.</summary>
    internal async Task CelebrateLeague()
    {
        using (InputBlock.OutsideMatches())
        {
            League.Celebrate();
            await GameTask.Until(() => !League.Exists() || !League.IsCelebrating);
            await GameTask.Delay(SecondsBeforeRoad);
        }

        if (IsPresent && ViewInstance.Exists() && GetTopMostViewController() == this)
            await OpenRoads(new ProgressWish(ProgressionTabType.Leagues));
    }

    /// <summary>Opens a road, and shows the notices that follow from it.</summary>
    internal async Task OpenRoads(ProgressWish wish)
    {
        if (IsInTutorial)
            return;

        await Screens.Open<ProgressionViewController>(wish);
        if (IsPresent && ViewInstance.Exists() && GetTopMostViewController() == this)
            _notices.ShowAfterRoads();

        // Reminders of the road end with the first visit, unless its first reward is still unclaimed.
        if (!Caches.ShouldPresentTrophyRoad)
            PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
    }

    private int CountAnimalsWithNews() => Caches.InventoryCache.GetUnlockedCharacters().Count(HasNews);

    private bool HasNews(MetagameCharacter animal)
    {
        var isSelected = animal.Id == Caches.InventoryCache.SelectedCharId;
        if (animal.IsNew && !isSelected)
            return true;

        return !IsInTutorial && Calls.IsHomeNew
            ? new ShownCharacter(animal.Id).ThingsToDo > 0
            : (animal.IsReadyForAnUpgrade || (isSelected && !IsInTutorial)) && UpgradeRules.CanBuyAnything(Caches.Account, animal.Id, Caches.Clock.Now());
    }

    /// <summary>Covers the home screen until the player's animal is loaded.</summary>
    private async Task Cover()
    {
        if (ViewInstance.Stage.IsWhole)
            return;

        if (Wireframe.CurrentLoadingViewController == null && await ArrivesSoon())
            return;

        Wireframe.PresentLoadingView(FirstSight);
        await ViewInstance.Stage.WhenWhole();
        Wireframe.DismissLoading(FirstSight);
    }

    /// <summary>Waits a moment with the previous screen in view, because a short loading screen would only flicker.</summary>
    private async Task<bool> ArrivesSoon()
    {
        _isCovered = true;
        await GameTask.Until(() => !IsPresent || !ViewInstance.Exists() || ViewInstance.Stage.IsWhole || !Crossing.HidesPage);
        _isCovered = false;
        return !IsPresent || !ViewInstance.Exists() || ViewInstance.Stage.IsWhole;
    }

    /// <summary>Starts greetings, guides and notices as soon as the home screen is uncovered.</summary>
    /// <param name="end">Cancelled when the player leaves the home screen.</param>
    private async Task Welcome(CancellationToken end)
    {
        await GameTask.Until(() => !_isCovered && Wireframe.CurrentLoadingViewController == null, end);
        if (BeginsWithMissions && IsUncovered)
        {
            BeginsWithMissions = false;
            await Screens.Open<BattlePassContainerViewController>(setup: static pass => pass.ForceTab = BattlePassTabType.Missions);
        }

        // A friend's invitation may have been waiting, or a road opens first. One interruption per visit is enough, so only the trophies follow then.
        var hasNotices = IsUncovered;
        await GameTask.Until(() => IsUncovered, end);

        Greet().Forget();
        _guide = IsInTutorial ? new HomeGuide(this) : new HomePointer(this);
        if (!IsInTutorial)
            AdsClient.RequestMultiplyRewardsUsingAds();

        AdsPopupViewController.Refresh().Forget();
        if (HasAd)
            AdOffers.Offer(AdPlacement.YarvoTV, ScreenName);

        if (hasNotices)
            _notices.Show();
        else
            League.Celebrate();

        if (!League.IsCelebrating)
            League.Release();
    }

    /// <summary>Plays the voice of the player's animal after the start, and after the player has chosen it.</summary>
    private async Task Greet()
    {
        var animal = Team.Places[0].Animal;
        if (!Session.MainMenuPlayCharVO || !animal.Exists())
            return;

        Session.MainMenuPlayCharVO = false;
        await animal.LoadVoice();
        if (ViewInstance.Exists())
            ViewInstance.Stage.Play(animal.GetSoundEvent(SoundType.CharacterVOCharConfirm));
    }

    /// <summary>Selects another animal if the player has chosen one in a newer version of the game that this version does not know.</summary>
    private void ReplaceUnknownAnimal()
    {
        if (Caches.InventoryCache.GetSelectedCharacter() is not { } chosen || Animals.Find(chosen.Id, 0).Exists())
            return;

        var known = Caches.InventoryCache.GetUnlockedCharacters().Where(animal => Animals.Find(animal.Id, 0).Exists()).ToArray();
        if (known.Length > 0)
            Player.ChangePlayerChar((Array.Find(known, static animal => animal.Id == FirstAnimal) ?? known[0]).Id).Forget();
    }

    private static void StartTheme()
    {
        SoundsManager.ResetListener();
        SoundsManager.SetState("Main_Menu", "Main_Theme");
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
    }

    /// <summary>Only closes the drawer: the home screen is the first one.</summary>
    protected override void OnBackPressed()
    {
        if (ViewInstance.Drawer.IsOpen)
            ViewInstance.Drawer.Toggle();
    }

    [Handler] private void Play() => _road.Play().Forget();

    [Handler]
    private void BeReady()
    {
        // Further taps would hit the button that takes it back.
        Events.CalmFingers();
        _road.BeReady(Team).Forget();
    }

    [Handler]
    private void OpenShop() => Unless(() => Screens.Open<ShopViewController>().Forget());

    /// <summary>Opens the animals. In the tutorial there is only one, so its upgrades open directly.</summary>
    [Handler]
    private void MeetAnimals()
    {
        if (IsInTutorial)
            MeetOwn(CharSideBarButton.Upgrades);
        else
            Unless(() => Screens.Open<SelectionMenuController>().Forget());
    }

    [Handler] private void ShowItems() => MeetOwn(CharSideBarButton.Items);
    [Handler] private void ShowUpgrades() => MeetOwn(CharSideBarButton.Upgrades);

    private void MeetOwn(CharSideBarButton page) => Unless(() => Screens.Open<SelectionMenuController>(setup: animals => animals.ShowDetails(Caches.InventoryCache.SelectedCharId, page)).Forget());

    [Handler] private void OpenTrophyRoad() => Unless(() => OpenRoads(new ProgressWish()).Forget());

    [Handler] private void OpenMastery() => Unless(() => OpenRoads(new ProgressWish(ProgressionTabType.Mastery)).Forget());

    [Handler] private void OpenBattlePass() => Unless(() => Enjoy(Screens.Open<BattlePassContainerViewController>()).Forget());

    [Handler]
    private void ChooseMode() => Unless(() => Present<GameModesViewController>().Forget());

    [Handler]
    private void TeamUp() => Unless(() =>
    {
        if (Caches.Account.IsTeamUpSidebarEnabled)
            Present<TeamUpSidebarViewController>().Forget();
        else
            Present<TeamBuildingPopupViewController>().Forget();
    });

    [Handler]
    private void LeaveTeam() => Unless(() => Team.Leave().Forget());

    [Handler]
    private void MeetMate(TeamPlace place) => Unless(() =>
    {
        if (place.Member is { IsLocalPlayer: false } mate && ViewInstance.FindMate(mate.Id) is var spot && spot.Exists())
            TooltipView.Explain<BalloonPartyMemberView>(spot, balloon => (balloon.PlayerId, balloon.OnRemove) = (mate.Id, () => Team.AskToRemove(mate.Id).Forget()), AnchorType.Right, autoClose: false);
    });

    [Handler] private void CopyCode() => Team.CopyCode();

    [Handler]
    private void OpenChest(MetagameChest chest) => Unless(() => Enjoy(Opening.Open(chest)).Forget());

    [Handler]
    private void OpenAds() => Unless(() => Screens.Open<AdsPopupViewController>().Forget());

    [Handler]
    private void OpenFreeChest() => Unless(() => Enjoy(Opening.OpenFree()).Forget());

    /// <summary>Waits until rewards were shown and have reached the wallet, and then asks the player to rate the game, if it is time.</summary>
    internal async Task Enjoy(Task presents)
    {
        await presents;
        await GameTask.Until(() => !Wallet.IsFilling);
        _notices.ShowAfterPresents();
    }

    /// <summary>Runs an action, unless the player is marked as ready in a team and has to stay.</summary>
    private void Unless(Action action)
    {
        if (Menus.MayLeave())
            action();
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterRules.Earn(account, "cat", 40);
        CharacterRules.Select(account, "cat");
        var animal = CharacterRules.Find(account, "cat")!;
        (animal.Level, animal.Trophies, animal.SeasonMaxTrophies) = (2, 64, 80);
        var player = account.Player.Data;
        (player.Id, player.Name, player.Tutorial) = ("ann", "勇敢的小狮子", (uint)MetagameTutorialStepType.Complete);
        (player.Trophies, player.MaxTrophies, player.League) = (240, 260, 3);
        PlayerPreferences.UnlockNewLeague(3);
        account.Player.Touch();
        account.Wallet.EarnGold(12480);
        account.Wallet.EarnGems(350);
        var now = (ulong)PlayerPreferences.CurrentTime();
        account.Chests.Data.MatchChests.Add(
        [
            new DataChest { Type = "chest_3", League = 3, UnlockTimestamp = now },
            new DataChest { Type = "chest_1", League = 3, UnlockTimestamp = now + 4000 },
            new DataChest { Type = "chest_2", League = 3 },
            new DataChest(),
        ]);
        account.Chests.Data.FreeChests.Add([new DataChest { Type = "chest_0", League = 3, UnlockTimestamp = 1 }, new DataChest { Type = "chest_0", League = 3, UnlockTimestamp = 2 }]);
        account.Chests.Touch();
        BattlePassSamples.FurnishPass(account);
        account.Get<GetPlayerCrateEventsAnswer>().Replace(new GetPlayerCrateEventsAnswer
        {
            PlayerCrateEvents = { new PlayerCrateEvent { EndsAt = now + 50_000, PlayerCrateEventTasks = { new PlayerCrateEventTask { CollectedAmount = 4, RequiredAmount = 10 } } } },
        });
        PiggyBankSamples.Fill(account, 2);
        account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { Ads = true });
        Runtime.Current.Get<MetagameCacheCollection>().AdsCache.UpdateCache(account.Ads.Data);
        account.Subscription.Replace(new Subscription { IsFeatureActive = true, ExpiresAt = now + 500_000 });
        account.Get<GetRelationshipsResponse>().Replace(new GetRelationshipsResponse { Friends = { new FriendProfile { Id = "lu", Name = "慢慢的乌龟", OnlineStatus = OnlineStatus.Online } } });
        account.Get<Team>().Replace(new Team
        {
            Id = "m6h3v",
            GameMode = "trio",
            Members =
            {
                new TeamMember { Id = "ann", Name = "Ann", ActiveChar = "cat", Status = TeamMemberStatus.NotReady },
                new TeamMember { Id = "bo", Name = "Bo", ActiveChar = "gorilla", ActiveCharScore = 120, Status = TeamMemberStatus.Ready, OnlineStatus = OnlineStatus.Online, IsSubscriber = true },
            },
        });
    }
}
