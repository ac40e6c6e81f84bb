using Engine.Sculpting;
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Ads;
using Game.Metagame.Chests;
using Game.Metagame.Clans;
using Game.Platform.Ads;
using Game.Platform.Texts;
using Game.Screens.Ads;
using Game.Screens.BattlePass;
using Game.Screens.Clans;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Chests;

/// <summary>A chest that a player inspects. The player may own it, or find it in the shop or in an offer.</summary>
/// <param name="Placement">Names the screen in analytics.</param>
public sealed record ChestGlance(MetagameChest Chest, string Placement)
{
    /// <summary>The shop product that contains the chest; none if it is not for sale.</summary>
    public ShopProduct? Product { get; init; }

    /// <summary>Creates a chest of a certain type and of the player's league, for chests that the player does not own.</summary>
    public static MetagameChest Imagine(PlayerAccount account, string type) =>
        new(account, ChestType.ShopChest, 0, new DataChest { Type = type, League = account.Player.Data.League });
}

/// <summary>Shows the possible contents of a chest, and the actions that are possible now.</summary>
[Screen]
public sealed partial class ChestPopupViewController : PopupController<ChestPopupView, ChestGlance>
{
    private const double SecondsToLook = 0.4;
    private const float SecondsToSeeTimer = 1.5f;
    private const float SecondsToSuggestHelp = 5;

    /// <summary>For shorter unlocking times, the popup does not stay open to offer ads or the help of the clan.</summary>
    private const int SecondsWithoutHelp = 180;

    private readonly MetagameChestClient _chests = new();
    private readonly ChestReports _reports = new();
    private Reaction<ChestState>? _following;
    private Reaction<bool>? _offering;
    private Reaction<bool>? _suggesting;
    private bool _isOpening;
    private bool _isTeaching;

    /// <summary>Whether the player has started the unlocking in this popup.</summary>
    private bool _hasBegun;
    private double _changed = double.NegativeInfinity;

    [Dependency] private partial PremiumPass PremiumPass { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameAdsClient Ads { get; }
    [Dependency] private partial MetagameClanClient Clan { get; }
    [Dependency] private partial AdsSystem AdsSystem { get; }
    [Dependency] private partial AdOffers AdOffers { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial Overlayer Overlay { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>Whether the player has decided to buy the chest.</summary>
    public bool IsWanted { get; private set; }

    [Bind] public string Name => ChestModels.GetName(Chest.Type);
    [Bind] public Model Look => Assets.FindChest(Chest.Type);
    [Bind] public int League => Chest.League;

    [Bind] public string Type => Chest.Type;
    [Bind] public ChestType Origin => Chest.Origin;

    /// <summary>Whether to list all chances, in place of a summary.</summary>
    [Bind] public partial bool ShowsOdds { get; private set; }

    [Bind] public bool HasOdds => Caches.Account.Config.ChestConfig.GetGambleChestSpec(Chest.Type, Chest.League) == null && !Caches.Account.IsAbTestFeatureOn("hide_chest_drop_rate_disclaimer");
    [Bind] public string UniqueChance => Info.GetChanceOfAtleastOneUnique() ?? "";

    [Bind] public ChestState State => GetState();
    [Bind] public bool CanUnlock => State == ChestState.CanUnlock;
    [Bind] public bool CanQueue => State == ChestState.CanEnqueue && Caches.SubscriptionCache.IsSubscriber;

    /// <summary>Whether to offer the premium pass, with which the chest could wait in a queue.</summary>
    [Bind] public bool CanSubscribe => State == ChestState.CanEnqueue && !CanQueue && PremiumPass.IsForSale;

    [Bind] public bool CanOpenNow => State is ChestState.CanUnlock or ChestState.Unlocking or ChestState.CantUnlockOrEnqueue or ChestState.CanEnqueue || (State == ChestState.None && !Chest.IsNull);
    [Bind] public bool CanBuy => State == ChestState.ShopChest;
    [Bind] public bool IsUnlocking => State == ChestState.Unlocking;

    /// <summary>The reason why the player can only pay to open the chest.</summary>
    [Bind]
    public string Note => State switch
    {
        ChestState.CantUnlockOrEnqueue => Localize("another_unlock_in_progress"),
        ChestState.CanEnqueue when !CanQueue => Localize("queue_for_subscribers", TimeTexts.PrettyStringFromSeconds(Caches.ChestCache.UnlockingChest?.GetRemainingTime(Now) ?? 0)),
        ChestState.None => Localize("chest_waits_its_turn"),
        _ => "",
    };

    [Bind] public string UnlockText => Localize("chest_start_unlock", TimeTexts.SimplePrettyStringFromSeconds(Chest.TotalSecondsToOpen));
    [Bind] public string TimeLeft => TimeTexts.PrettyStringFromSeconds(Chest.GetRemainingTime(Now));
    [Bind] public int Gems => Chest.GetPrice(Now);

    [Bind] public string PriceText => Gems > 0 ? $"{Gems}" : Localize("free");

    /// <summary>Whether the popup only stays for a moment to show the timer of a chest that unlocks soon. It then offers no help.</summary>
    [Bind] public partial bool IsLeaving { get; private set; }

    /// <summary>Whether to offer the help of the clan. A player without a clan is invited to join one.</summary>
    [Bind] public bool CanAskForHelp => IsUnlocking && !IsLeaving && (Caches.ClanCache.Helps.CanAsk(Chest.Slot) || LacksClan);

    /// <summary>Whether a balloon points at the button that asks the clan for help.</summary>
    [Bind] public partial bool SuggestsHelp { get; private set; }

    [Bind] public int Helps => IsUnlocking && Caches.ClanCache.Helps.Own is { } own && own.Slot == Chest.Slot ? own.HelpsReceived : 0;

    /// <summary>How many have helped, and the unlocking time that this has saved.</summary>
    [Bind] public string HelpsText => $"{Helps} (-{TimeTexts.PrettyStringFromSeconds((long)Caches.Account.Config.ClanConfig.GetTimeReducedPerHelp(Chest.Type) * Helps)})";

    [Bind] public bool CanSpeedUp => IsUnlocking && !IsLeaving && Chest.AdsLeft > 0 && Minutes > 0 && Caches.RemoteAbTestCache.ShouldDisplaySpeedUpCrate() && AdsSystem.IsReady(AdPlacement.SpeedUpCrate);

    /// <summary>How many more ads can shorten the unlocking.</summary>
    [Bind] public int AdsLeft => CanSpeedUp ? Chest.AdsLeft : 0;

    [Bind] public string SpeedUpText => Localize("speed_up_crate_with_ads", Minutes);

    /// <summary>Blocks taps for a moment after the buttons have changed, because a double tap would hit the new button in the same place.</summary>
    private bool IsChanging => Runtime.Current.Time.UnscaledNow < _changed + SecondsToLook;

    /// <summary>Whether the chest unlocks so fast that nobody needs to help.</summary>
    private bool IsSoon => Chest.TotalSecondsToOpen <= SecondsWithoutHelp;

    private bool LacksClan => JoinClanLandingPopupViewController.CanJoin && Caches.FeatureToggleCache.FeatureStatus.ClanChestHelp && Caches.Account.Config.ClanConfig.GetMaxHelps(Chest.Type) > 0;
    private int Minutes => Caches.ChestCache.GetMinutesToSpeedUpCrate(Chest.Type);
    private long Now => Caches.Clock.Now();
    private ChestPopupInfo Info => Caches.ChestCache.GetChestPopupInfo(Chest.Type, Chest.League, Chest.Origin);

    /// <summary>The chest in its present state, which may have changed since the popup was opened.</summary>
    private MetagameChest Chest => Model.Chest.Origin == ChestType.MatchChest ? ChestRules.Find(Caches.Account, ChestType.MatchChest, Model.Chest.Slot) ?? Model.Chest : Model.Chest;

    protected override void Present()
    {
        base.Present();
        ViewInstance.OnTapBeside.Add(GoOn);
        _reports.Show(Chest, Model.Placement, State);
        _following = new Reaction<ChestState>(null, () => State, state =>
        {
            // A chest that has become ready is opened from its slot.
            if (state == ChestState.ReadyToOpen && !_isOpening && !_isTeaching)
                Close();
        });

        // The button may appear while the popup is open, for example when the unlocking begins.
        _offering = new Reaction<bool>(null, () => CanSpeedUp, canSpeedUp =>
        {
            if (canSpeedUp)
                AdOffers.Offer(AdPlacement.SpeedUpCrate, ScreenName);
        });
        _suggesting = new Reaction<bool>(null, () => IsUnlocking && !IsSoon && Caches.ClanCache.Helps.IsWorthAsking(Chest.Slot), isWorthAsking =>
        {
            if (isWorthAsking)
                SuggestHelp().Forget();
        });
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (Caches.PlayerCache.TutorialStep == MetagameTutorialStepType.MatchBot2 && CanUnlock)
            Teach().Forget();
    }

    protected override void Dismiss()
    {
        _following?.Dispose();
        _offering?.Dispose();
        _suggesting?.Dispose();
        base.Dismiss();
    }

    private async Task SuggestHelp()
    {
        SuggestsHelp = true;
        await GameTask.Delay(SecondsToSuggestHelp);
        SuggestsHelp = false;
    }

    private ChestState GetState() => Chest switch
    {
        _ when Model.Product != null => ChestState.ShopChest,
        { Origin: not ChestType.MatchChest } => ChestState.OfferChest,
        { IsNull: true } => ChestState.None,
        { IsLocked: true } chest =>
            Caches.ChestCache.CanUnlockMatchChest(chest.Slot) ? ChestState.CanUnlock : Caches.ChestCache.CanEnqueueMatchChest(chest.Slot) ? ChestState.CanEnqueue : ChestState.CantUnlockOrEnqueue,
        var chest when chest.IsUnlocking(Now) => ChestState.Unlocking,
        var chest when chest.IsUnlocked(Now) => ChestState.ReadyToOpen,
        _ => ChestState.None,
    };

    /// <summary>
    /// Tutorial: guides the player through unlocking and opening the first chest. It opens as soon as it is ready, by payment or by waiting.
    /// </summary>
    private async Task Teach()
    {
        _isTeaching = true;
        using (var guide = Overlay.Begin())
        {
            guide.Say("tutorial_time_to_open_chests");
            if (await guide.Tap("unlock") && await IsUnlockingSoon() && Gems <= Caches.PlayerCache.Gems)
            {
                guide.Say("tutorial_chests_skip_timer");
                await Task.WhenAny(guide.Tap("open"), GameTask.Until(() => !IsUnlocking));
            }
        }

        await GameTask.Until(() => !IsUnlocking || _isOpening || !ViewInstance.Exists());
        _isTeaching = false;
        if (State == ChestState.ReadyToOpen && !_isOpening && ViewInstance.Exists())
            await Open();
    }

    private async Task<bool> IsUnlockingSoon()
    {
        await GameTask.NextFrame();
        await GameTask.Until(() => !IsChanging);
        return IsUnlocking;
    }

    /// <summary>After the player has started the unlocking, a tap beside the popup also acts on the screen behind it.</summary>
    private void GoOn()
    {
        if (!_hasBegun || !IsUnlocking || Events.LastClick is not { IsSwipe: false, Place: { } place })
            return;

        var popup = ViewInstance.SceneObject;
        WhenGone += () => Events.ClickBehind(popup, place);
    }

    [Handler] private void ToggleOdds() => ShowsOdds = !ShowsOdds;

    [Handler]
    private void Buy()
    {
        IsWanted = true;
        Close();
    }

    [Handler] private void Unlock() => Begin().Forget();

    /// <summary>Starts the unlocking. The popup then closes by itself, unless help could be asked for or the player taps something else.</summary>
    private async Task Begin()
    {
        var chest = Chest;
        IsLeaving = IsSoon && !_isTeaching;
        if (!await Try(() => _chests.UnlockMatchChest(chest.Slot)))
        {
            IsLeaving = false;
            return;
        }

        _reports.StartUnlocking(chest);
        _hasBegun = true;
        var presses = Events.Presses;
        await GameTask.Delay(SecondsToSeeTimer);
        var wantsHelp = !IsSoon && (CanSpeedUp || Caches.ClanCache.Helps.CanAsk(chest.Slot));
        if (!_isTeaching && IsUnlocking && !wantsHelp && Events.Presses == presses && IsPresent && ViewInstance.Exists() && GetTopMostViewController() == this)
            Close();
        else
            IsLeaving = false;
    }

    [Handler]
    private void Queue() => Try(async () =>
    {
        var chest = Chest;
        await _chests.QueueMatchChest(chest.Slot);
        _reports.Queue(chest);
    }).Forget();

    [Handler] private void Subscribe() => PremiumPass.Offer().Forget();

    [Handler]
    private void AskForHelp()
    {
        if (LacksClan)
            Present<JoinClanLandingPopupViewController>().Forget();
        else
            Try(AskClan, "error_ask_help").Forget();
    }

    private async Task AskClan()
    {
        var chest = Chest;
        await Clan.RequestChestHelp(chest.Slot);
        _reports.AskForHelp(chest);
        Wireframe.ShowMessage("chest_help_success", ToastMessageType.Confirmation);
    }

    [Handler]
    private void OpenNow()
    {
        if (!_isOpening && !IsChanging)
            Skip().Forget();
    }

    [Handler] private void SpeedUp() => WatchAd().Forget();

    /// <summary>Opens the chest for gems. A player who lacks gems can buy them first, while the price falls with the remaining time.</summary>
    private async Task Skip()
    {
        _isOpening = true;
        if (await Missing.Cover("chest", new ShopCurrency(0, Gems)))
            await Open();

        _isOpening = false;

        // After a restart of the game, as after a long time in the background, there is no account to ask any more.
        if (IsPresent && State == ChestState.ReadyToOpen)
            Close();
    }

    /// <summary>Opens the chest. The popup stays below the ceremony until that ends.</summary>
    private async Task Open()
    {
        _isOpening = true;
        await Present<OpenChestViewController>(new ChestOpening(Chest, Model.Placement));
        Close();
    }

    private async Task WatchAd()
    {
        if (!CanSpeedUp || _isOpening || IsChanging)
            return;

        // Keeps the popup open: if it closed because the chest becomes ready, the ad would close with it.
        _isOpening = true;
        var isWatched = await AdOffers.Watch(AdPlacement.SpeedUpCrate);
        var isSooner = isWatched && IsUnlocking && await Try(() => Ads.SpeedUpCrateUsingAds(Chest.Slot), "error");
        _isOpening = false;
        if (State != ChestState.ReadyToOpen)
        {
            if (isSooner)
                Wireframe.ShowMessage("crate_unlocking_time_reduced", ToastMessageType.Confirmation);
        }
        else if (isWatched)
            await Open();
        else
            Close();
    }

    /// <param name="error">Key of the text for a failure.</param>
    /// <returns>False if the request has failed; the player has been told so.</returns>
    private async Task<bool> Try(Func<Task> request, string error = "error_message")
    {
        _changed = Runtime.Current.Time.UnscaledNow;
        try
        {
            await request();
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"{Chest} stays as it is: {failure.Message}");
            Wireframe.ShowMessage(error, ToastMessageType.Error);
            return false;
        }
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterRules.Earn(account, "cat", 40);
        account.Player.Data.League = 3;
        account.Wallet.EarnGems(300);
        account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_3", League = 3 });
    }

    [Sample]
    private static ChestGlance Sample() => new(ChestRules.Find(Runtime.Current.Get<MetagameCacheCollection>().Account, ChestType.MatchChest, 0)!, "main_menu");
}
