using Engine.Ui;
using Game.Account;
using Game.Account.Blasts;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.LiveOps.Modules;
using Game.Metagame;
using Game.Metagame.Blasts;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;
using IMetagameClient = Game.Metagame.Connection.IMetagameClient;
using Reason = Game.Metagame.Blasts.MetagameBlastCache.UpdateReason;

namespace Game.Screens.Blasts;

/// <summary>
/// A shooting gallery that is open for a few days. The player pays for a board and shoots at ducks until one of them hides the board's
/// jackpot, which leads to the next board.
/// </summary>
/// <remarks>The server decides what a duck hides. The account gets it at once; the screen shows it after the duck has fallen.</remarks>
[Screen, Page(LeadsBack = true), Absorbing, Measured(Segment = "BlastView")]
public sealed partial class BlastViewController : MenuController<BlastView>, IAsksBeforeLeaving
{
    internal const string Placement = "BlastView";

    /// <summary>Time for the arrow to fly, the duck to fall and the player to see its reward.</summary>
    private const double SecondsOfFlip = 2;

    /// <summary>Time for coins to fly to the wallet.</summary>
    private const double SecondsOfCoins = 0.5;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameBlastClient Client { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial IMetagameClient Connection { get; }
    [Dependency] private partial IBlastModule? Module { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial CurrencyOffers Offers { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial EventSystem Events { get; }

    private readonly BlastReports _reports = new();

    /// <summary>Whether a request runs or its result is being shown. Further requests are refused meanwhile.</summary>
    private bool _isBusy;

    private BlastOfferPopupViewController? _offer;
    private bool _isBlastRestarting;

    /// <summary>Picks that the account has won and the screen has not shown yet.</summary>
    [Bind] public partial int PicksOnTheWay { get; private set; }

    [Bind] public partial bool IsLoading { get; private set; }

    /// <summary>Whether a duck is being shot. Other taps are blocked meanwhile.</summary>
    [Bind] public partial bool IsShooting { get; private set; }

    [Bind] public int Picks => (int)(Cache.Blast?.Picks ?? 0) - PicksOnTheWay;
    [Bind] public long EndsAt => (long)(Cache.Blast?.Scheduling?.EndDate ?? 0);

    private MetagameBlastCache Cache => Caches.BlastCache;

    /// <summary>Whether the blast's time has run out. The server refuses further shots then.</summary>
    private bool IsOver => Cache.HasActiveBlast && Cache.GetRemainingTime() == 0;

    /// <summary>
    /// Whether to offer picks before the player leaves a paid board without any. If none are for sale, or some are paid already, the player may
    /// leave at once.
    /// </summary>
    private bool HasOffer => Cache is { HasActiveBlast: true, PlayerNeedsPicks: true, Product: { } product } && !IsOver && !Shop.IsBuying(product);

    protected override void Present()
    {
        base.Present();
        Report(static (module, blast, board) => module.ShowBlastRequested(blast, board));
        SoundsManager.MuteMusic();
        Cache.AddCacheObserverCallback(OnBlastCacheChanged);
        try
        {
            UpdateView(isFirst: true);
            Report(static (module, blast, board) => module.ShowBlastSuccess(blast, board));
        }
        catch (Exception fault)
        {
            // The server has sent an invalid blast. The player returns home, and the next visit requests it again.
            Log.Exception(fault);
            Report((module, blast, board) => module.ShowBlastFailure(blast, board, new BlastError(fault.GetType().Name, fault.Message)));
            Cache.SetDirty();
        }

        // A player who had left without a pick has given up the board, unless a purchase of picks is still running.
        if (Cache.PlayerNeedsPicks && !(Cache.Product is { } product && Shop.IsBuying(product)))
            ExitBoard().Forget();
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (!Cache.HasActiveBlast || IsOver)
        {
            Menus.Back();
            return;
        }

        if (PlayerPreferences.HasSeenBlastOnboarding || GetTopMostViewController() != this)
            return;

        Explain(isFirstView: true).Forget();
    }

    protected override void Dismiss()
    {
        Cache.RemoveObserverCallback(OnBlastCacheChanged);
        if (PlayerPreferences.SoundMusicOn)
            SoundsManager.UnmuteMusic();

        Report(static (module, blast, board) => module.ShowBlastDismiss(blast, board));
        base.Dismiss();
    }

    public bool MayLeave()
    {
        if (IsShooting || IsLoading)
            return false;

        if (!HasOffer)
            return true;

        OfferPicks().Forget();
        return false;
    }

    protected override void OnBackPressed()
    {
        if (MayLeave())
            base.OnBackPressed();
    }

    private void OnBlastCacheChanged(MetagameBlastCache cache)
    {
        switch (cache.CacheUpdateReason)
        {
            case Reason.BlastUpdated or Reason.BoardEntered or Reason.BoardExited:
                UpdateView(isFirst: false);
                break;
            case Reason.BlastTimeFinished:
                EndInTime();
                break;
        }
    }

    private void UpdateView(bool isFirst)
    {
        if (Cache.Blast is { } blast)
            ViewInstance.Setup(Caches.PlayerCache.PublicId, blast, isFirst, _isBlastRestarting);

        _isBlastRestarting = false;
    }

    /// <summary>Ends the game in time: closes the offer and leaves the page, but lets the result of a running shot be shown first.</summary>
    private void EndInTime()
    {
        _offer?.End();
        if (_isBusy)
            return;

        ViewInstance.ClosePaywall();
        Menus.Back();
        Wireframe.ShowMessage("blast_over", ToastMessageType.Warning);
    }

    [Handler] private void ShowHelp() => Explain(isFirstView: false).Forget();

    private async Task Explain(bool isFirstView)
    {
        ViewInstance.Levels.IsJackpotTooltipEnabled = false;
        await Screens.Open<BlastOnboardingPopupViewController>(setup: popup => popup.IsFirstView = isFirstView);
        PlayerPreferences.HasSeenBlastOnboarding = true;
        Events.CalmFingers();
        if (!IsPresent)
            return;

        ViewInstance.Levels.IsJackpotTooltipEnabled = true;
        ViewInstance.Levels.ShowJackpotBigTooltip();
    }

    [Handler]
    private async Task Enter()
    {
        if (_isBusy || Cache.Blast?.GetCurrentBoard() is not { } board)
            return;

        _isBusy = true;
        try
        {
            var (before, isFirst) = (_reports.Balance, Cache.Blast.IsFirstBoard() && board.SymbolsFlipped.Count == 0);
            if (!await Offers.Cover("blast", new ShopCurrency(0, (int)board.EntryCostAmount)))
            {
                _reports.Entrance(before, "gave up on purchase flow");
                return;
            }

            IsLoading = true;
            before = _reports.Balance;
            await Client.EnterBoard();
            _reports.Entrance(before);
            _reports.BoardStart(isMoveBoard: false, isFirst);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            await Fail(failure);
        }
        finally
        {
            IsLoading = false;
            Rest();
        }
    }

    private async Task ExitBoard()
    {
        IsLoading = true;
        try
        {
            await Client.ExitBoard();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            await Fail(failure);
        }
        finally
        {
            IsLoading = false;
        }
    }

    [Handler]
    private async Task Shoot(DuckView duck)
    {
        if (_isBusy || IsLoading)
            return;

        if (Cache.PlayerNeedsPicks)
        {
            await OfferPicks();
            return;
        }

        _isBusy = IsShooting = duck.IsAimedAt = true;
        try
        {
            await Flip(duck, duck.SlotId + 1);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            await Fail(failure);
        }
        finally
        {
            IsShooting = duck.IsAimedAt = false;
            PicksOnTheWay = 0;
            Rest();
        }
    }

    /// <summary>Accepts requests again, unless the blast's time has run out meanwhile.</summary>
    private void Rest()
    {
        _isBusy = false;
        if (IsPresent && IsOver)
            EndInTime();
    }

    private async Task Flip(DuckView duck, int slot)
    {
        Report((module, blast, board) => module.FlipSymbolRequested(blast, board, slot));

        // Read before the request: after a reconnect, the account may be on the next board already when the answer comes.
        var (before, isLastBoard) = (_reports.Balance, Cache.Blast?.IsLastBoard() == true);
        var (answer, collected) = await Ask(slot);
        using var gain = Wallet.Hold(collected.Rewards);
        PicksOnTheWay = collected.Rewards.Where(static reward => reward.Category == RewardCategory.BlastPick).Sum(static reward => (int)reward.Amount);
        Report((module, blast, board) => module.FlipSymbolSuccess(blast, board, slot));

        var isJackpot = answer.Symbol.Type == BlastExtension.JackpotSymbol;
        var found = new BlastRewardMetadata(answer.Symbol.Reward, collected, isJackpot, isJackpot && isLastBoard);
        if (IsPresent)
        {
            ViewInstance.Shelf.Shoot(duck, found);
            await GameTask.Delay(SecondsOfFlip);
            await Celebrate(duck, found, gain);
        }

        _reports.CardClicked(slot, answer.Symbol, before);
        await Follow(answer.NextAction, found.IsGrandPrize);
    }

    private async Task<BlastFind> Ask(int slot)
    {
        try
        {
            return await Client.FlipSymbol(slot);
        }
        catch (RequestException refusal)
        {
            Report((module, blast, board) => module.FlipSymbolFailure(blast, board, slot, new BlastError(refusal.Code, refusal.Message)));
            throw;
        }
    }

    /// <summary>Lets gold and gems fly to the wallet. Other rewards open a ceremony, and jackpots have an additional one before it.</summary>
    private async Task Celebrate(DuckView duck, BlastRewardMetadata found, Gain gain)
    {
        if (found.IsJackpot)
            await Screens.Open<BlastJackpotCelebrationViewController>(found);

        if (found.IsEmpty)
            return;

        if (found.IsJackpot || !RewardUtils.IsRewardSingleSoftOrHardCurrency(found.Collected.Rewards))
        {
            await Screens.Open<RewardViewController>(new RewardReveal(found.Collected, Placement));
            gain.Fly();
        }
        else
        {
            gain.Fly(duck.Exists() ? duck : null);
            await GameTask.Delay(SecondsOfCoins);
        }

        PicksOnTheWay = 0;
    }

    private async Task Follow(BlastFlipSymbolAnswer.Types.NextAction next, bool gotGrandPrize)
    {
        switch (next.Action)
        {
            case BlastNextAction.ActionStaySameBoard:
                break;
            case BlastNextAction.ActionMoveBoard:
                _reports.BoardEnded();
                await Client.Follow(next);
                _reports.BoardStart(isMoveBoard: true, isFirstBoardEntry: true);
                break;
            case BlastNextAction.ActionEndBlast or BlastNextAction.ActionKickedOut:
                _reports.Ended(gotGrandPrize);
                await Client.Follow(next);
                if (IsPresent)
                    Menus.Back();

                break;
            default:
                if (next.Action == BlastNextAction.ActionUnspecified)
                    Log.Error($"[Blast Error] Unexpected next action: {next.Action}");

                await Restart(next, gotGrandPrize);
                break;
        }
    }

    /// <summary>Begins with the first board or with new boards. If the server does not answer, the player goes on as before.</summary>
    private async Task Restart(BlastFlipSymbolAnswer.Types.NextAction next, bool gotGrandPrize)
    {
        _reports.Ended(gotGrandPrize);
        _reports.Restarted();
        _isBlastRestarting = true;
        try
        {
            await Client.Follow(next);
        }
        catch (RequestException failure)
        {
            Log.Error($"[Blast Error] Code[{failure.Code}]: {failure.Message}");
            return;
        }

        if (Cache.Blast is { CurrentBoard.Entered: true })
            _reports.BoardStart(isMoveBoard: true, isFirstBoardEntry: true);
    }

    private async Task OfferPicks()
    {
        if (_offer != null)
            return;

        if (Cache.Product is not { } product)
        {
            Log.Error("[Blast] Blast product is null, purchase attempt failed");
            Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
            return;
        }

        if (Purchases.IsOnItsWay(product))
            return;

        var offer = await Screens.Open<BlastOfferPopupViewController>(product, popup => _offer = popup);
        _offer = null;

        // Judge by the player's choice, not by the number of picks: bought picks may still be on their way.
        if (offer is { HasGivenUp: true } && IsPresent && Cache.HasActiveBlast && !IsOver)
            await ExitBoard();
    }

    /// <summary>Handles a failed request. The shown state may be outdated, so the next visit from the home screen requests it again.</summary>
    private async Task Fail(Exception failure)
    {
        var code = failure is RequestException refusal ? refusal.Code : QuenzaCodes.Unknown;
        Log.Error($"[Blast] Error Code[{code}]: {failure.Message}");
        if (IsOver || (!Connection.IsConnected && await ComeBack()))
            return;

        if (IsPresent)
            Excuse(code).Forget();
        else
            Cache.SetDirty();
    }

    /// <summary>Waits for the reconnect, about which another screen informs the player, and then loads the result of the lost request.</summary>
    private async Task<bool> ComeBack()
    {
        var logins = Caches.Logins;
        await GameTask.Until(() => Caches.Logins != logins || !IsPresent);
        if (!IsPresent)
            return false;

        try
        {
            await Client.GetBlasts();
            return Cache.HasActiveBlast;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            return false;
        }
    }

    private async Task Excuse(string code)
    {
        await Screens.Tell("try_again", "error_message", setup: popup => popup.FinePrint = code);

        // Not before: behind the message, the player would read that no arrows are left.
        Cache.SetDirty();
        Menus.GoHome();
    }

    private void Report(Action<IBlastModule, int, int> report)
    {
        if (Module is { } module && Cache.Blast is { } blast)
            report(module, ReadId(blast.Id), ReadId(blast.GetCurrentBoard()?.Id));
    }

    private static int ReadId(string? id) => int.TryParse(id, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;

    [Sample] private static void Sample(PlayerAccount account) => BlastSamples.Furnish(account, board: 2, flips: 3);
}
