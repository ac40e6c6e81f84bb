using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.TowerOfFortune;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>The tower of fortune: on each floor the player opens one of four doors. The player keeps all rewards, unless the guard is behind the door.</summary>
[Screen, Page(LeadsBack = true), Absorbing, ShowsWallet, Measured(Segment = "TowerOfFortuneView")]
public sealed partial class TowerOfFortuneViewController : ViewControllerImplementation<TowerOfFortuneView>, IAsksBeforeLeaving
{
    private const string Placement = "tower_of_fortune";
    private const int SecondsOfSnooze = 24 * 60 * 60;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial TowerOfFortuneCache Cache { get; }
    [Dependency] private partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private partial TowerReports Reports { get; }
    [Dependency] private partial CurrencyOffers Offers { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial SafeClock Clock { get; }

    /// <summary>The state of the climb that the screen shows.</summary>
    private Climb _shown;

    /// <summary>Whether a request is pending, or its result is being shown.</summary>
    private bool _isMoving;

    [Bind] public ToFEntry Entry { get; } = new();

    /// <summary>The guard's price for going on.</summary>
    [Bind] public string ContinuePrice => Provider.ContinueCost is { Amount: > 0 } cost ? cost.Amount.ToString("N0", CultureInfo.InvariantCulture) : Localize("free", TextProcessingMode.AllUpperCase);

    [Bind] public PrimaryButtonType ContinueButton => ToFEntry.ButtonOf(Provider.ContinueCost);

    /// <summary>Whether the player can pay the guard. Not once the tower has closed.</summary>
    [Bind] public bool IsGuardForSale => Cache.HasActiveInstance;
    [Bind] public bool IsClosed => !IsGuardForSale;

    /// <summary>Whether the request for the climb's rewards is pending.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    private Climb Now => new(Cache.Tower?.Id, Cache.Status.GameState, Cache.Status.TowerLevel);

    private bool IsClimbing => Cache.Status.GameState != TofState.Finished;

    /// <summary>Copies of the present rewards, since the account's own change with the next door.</summary>
    private Reward[] Prizes => [.. Cache.PendingRewards.Select(static reward => reward.Clone())];

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction(TowerOfFortuneCharger.Visit);
        this.ReportShow(Cache.PendingRewards.DescribeForAnalytics(), TowerOfFortuneCharger.Visit);
        SoundsManager.SetState("Main_Menu", "None");
        SoundsManager.Play(SoundType.TofLobbyButton, ViewInstance.SceneObject);
        SoundsManager.Play(SoundType.AmbientToFStart, ViewInstance.SceneObject);
        Cache.AddCacheObserverCallback(OnTowerChanged);
        Setup();
    }

    /// <summary>Closes the screen at once if the tower has closed meanwhile.</summary>
    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (!_isMoving && !Cache.HasActiveInstance)
            End();
    }

    protected override void Dismiss()
    {
        Cache.RemoveObserverCallback(OnTowerChanged);
        ViewInstance.Leave();
        SoundsManager.Play(SoundType.AmbientToFStop, ViewInstance.SceneObject);
        SoundsManager.SetState("Main_Menu", "Main_Theme");
        this.ReportExit(Cache.PendingRewards.DescribeForAnalytics(), TowerOfFortuneCharger.Visit);
        Analytics.StopInteraction(TowerOfFortuneCharger.Visit);
        base.Dismiss();
    }

    /// <summary>Keeps the player from leaving while a door opens, so that its reward is not missed.</summary>
    public bool MayLeave() => !_isMoving && !ViewInstance.IsBusy;

    protected override void OnBackPressed() => GiveUp().Forget();

    /// <summary>Updates the screen if the account is in another state: after a refusal, a lost connection, or a move on another device.</summary>
    private void OnTowerChanged(TowerOfFortuneCache cache)
    {
        if (!_isMoving && _shown != Now)
            Setup();
    }

    /// <summary>Shows the state of the account.</summary>
    private void Setup()
    {
        _shown = Now;
        if (Cache.Tower is not { } tower || !IsClimbing)
            ViewInstance.ShowEntrance();
        else if (TowerRules.HasReachedTop(Caches.Account))
            ViewInstance.ShowTop(Prizes[^1], Prizes);
        else
            Arrive(tower).Forget();
    }

    private async Task Arrive(TofInstance tower)
    {
        var (status, guardDoor) = (Cache.Status, Provider.FindGuardDoor());
        var isCaught = status.GameState == TofState.Continue;
        await ViewInstance.Present(tower, status.TowerLevel, Prizes, isCaught ? -1 : guardDoor);
        if (isCaught)
            await ViewInstance.MeetGuard(guardDoor);
    }

    /// <summary>Closes the screen when the tower closes while the player is at the entrance.</summary>
    [Handler]
    private void End()
    {
        if (IsClimbing || !IsPresent)
            return;

        Wireframe.ShowMessage("tower_unavailable", ToastMessageType.Warning);
        Menus.Back();
    }

    /// <summary>Pays for a climb and starts it.</summary>
    [Handler]
    private Task Enter() => Move(async () =>
    {
        if (Provider.EntryCost is not { } cost || !await Cover(cost))
            return;

        var agreement = Provider.StartTowerOfFortune();
        if (!IsClimbing)
        {
            await agreement;
            return;
        }

        Reports.Enter(cost);
        _shown = Now;
        Arrive(Cache.Tower!).Forget();
        Confirm(agreement, "tower_unavailable").Forget();
    }, "tower_unavailable");

    [Handler] private void OpenFirst() => Choose(0).Forget();
    [Handler] private void OpenSecond() => Choose(1).Forget();
    [Handler] private void OpenThird() => Choose(2).Forget();
    [Handler] private void OpenFourth() => Choose(3).Forget();

    private async Task Choose(int door)
    {
        if (!ViewInstance.CanChoose(door))
            return;

        ViewInstance.Lock(door);
        await Move(async () =>
        {
            var (tower, isFirstTry) = (Cache.Tower!, !Cache.Status.FloorFirstTryUsed);
            var found = await Provider.ChooseCard(door);
            _shown = Now;
            Reports.Choose(found, isFirstTry);
            if (found[0].IsBomb)
                await ViewInstance.MeetGuard(door);
            else
                await ViewInstance.OpenDoors(door, found, Prizes, tower, Cache.Status.TowerLevel);
        }, "tower_door_stuck");
    }

    /// <summary>Pays the guard, so that the climb goes on.</summary>
    [Handler]
    private Task TryAgain() => Move(async () =>
    {
        if (!ViewInstance.HasGuard || !IsGuardForSale || Provider.ContinueCost is not { } cost || !await Cover(cost))
            return;

        var agreement = Provider.ContinuePlaying();
        if (Cache.Status.GameState != TofState.Playing)
        {
            await agreement;
            return;
        }

        Reports.Continue(cost);
        _shown = Now;
        ViewInstance.Retry(Provider.FindGuardDoor());
        Confirm(agreement, "tower_guard_refused").Forget();
    }, "tower_guard_refused");

    /// <summary>Leaves the tower. During a climb the player has to confirm it.</summary>
    [Handler]
    private async Task GiveUp()
    {
        if (!IsClimbing && !_isMoving)
            Menus.Back();
        else if (ViewInstance.IsAtTop)
            await Claim();
        else if (MayLeave() && (IsSnoozed || await AskToLeave()))
            await Claim();
    }

    /// <summary>Ends the climb, and gives the player the rewards.</summary>
    [Handler]
    private Task Claim() => Move(async () =>
    {
        var report = Reports.Finish();
        IsWaiting = true;
        var collected = await Provider.FinishTowerOfFortune();
        IsWaiting = false;
        _shown = Now;
        report(collected.Rewards);
        SoundsManager.Play(SoundType.TofOut, ViewInstance.SceneObject);
        if (collected.Rewards.Count > 0)
        {
            using var gain = Wallet.Hold(collected.Rewards);
            await Present<RewardViewController>(new RewardReveal(collected, Placement));
            gain.Fly();
        }

        if (IsPresent)
            Menus.Back();
    }, "tower_claim_failed");

    private bool IsSnoozed => long.TryParse(PlayerPreferences.TowerExitSnooze, CultureInfo.InvariantCulture, out var since) && Clock.Now() - since is >= 0 and <= SecondsOfSnooze;

    private async Task<bool> AskToLeave()
    {
        var (isLeaving, isCaught) = (false, ViewInstance.IsCaught);
        var popup = await Screens.Open<GenericPopupViewController>(setup: popup =>
        {
            (popup.Heading, popup.Description) = (Localize("tower_leave"), isCaught ? Localize("warning_giveup") : Localize("warning_claim", Localize("maze_of_treasures_title")));
            (popup.ToggleKey, popup.IsToggled) = ("tower_leave_snooze", false);
            popup.Left = new PopupButton("tower_stay");
            popup.Right = new PopupButton(isCaught ? "tower_give_up" : "tower_go_home", isCaught ? PrimaryButtonType.Red : PrimaryButtonType.Green, () => isLeaving = true);
        });
        if (popup is { IsToggled: true })
            PlayerPreferences.TowerExitSnooze = Clock.Now().ToString(CultureInfo.InvariantCulture);

        if (!isLeaving || !IsPresent || !IsClimbing)
            return false;

        Reports.Lose();
        return true;
    }

    private Task<bool> Cover(TofCurrencySpec cost) =>
        Offers.Cover(ScreenName, cost.Type == TowerRules.Gems ? new ShopCurrency(0, (int)cost.Amount) : cost.Type == TowerRules.Gold ? new ShopCurrency((int)cost.Amount) : ShopCurrency.Zero);

    /// <summary>Runs an action, unless another one is still running. If it fails, a message shows, and the screen is updated.</summary>
    /// <param name="complaint">Key of the message.</param>
    private async Task Move(Func<Task> move, string complaint)
    {
        if (_isMoving)
            return;

        _isMoving = true;
        try
        {
            await move();
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage(complaint, ToastMessageType.Error);
        }
        finally
        {
            (_isMoving, IsWaiting) = (false, false);
            if (ViewInstance.Exists())
                ViewInstance.Unlock();

            if (IsPresent && _shown != Now)
                Setup();
        }
    }

    /// <summary>Waits for the server's confirmation in the background, while the player goes on.</summary>
    private async Task Confirm(Task agreement, string complaint)
    {
        try
        {
            await agreement;
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage(complaint, ToastMessageType.Error);
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => TowerSamples.Furnish(account);

    private readonly record struct Climb(string? Tower, TofState State, int Level);
}
