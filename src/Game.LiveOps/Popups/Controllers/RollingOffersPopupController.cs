using Game.Platform.Logs;
using Game.Platform.Threads;

namespace Game.LiveOps.Popups;

/// <summary>Drives offers of which only one can be bought at a time, and opens the next. After each purchase the popup comes anew.</summary>
public sealed class RollingOffersPopupController(RollingOffersPopupData popupData, IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? executor, ILogger logger) : OfferPopupController(popupData, view, resources, executor, logger)
{
    /// <summary>When the popup before is gone.</summary>
    private const float SecondsUntilNext = 1.1f;

    private int _currentOrder = Math.Max(0, popupData.CurrentPlayerState);

    protected override string Kind => "rolling";
    protected override int CurrentOrder => _currentOrder;

    protected override void PreparePage()
    {
        base.PreparePage();
        View.EnableOffer(_currentOrder, Offers.Count);
    }

    /// <summary>What comes before the first offer on sale was bought earlier; all after it have to be on sale.</summary>
    protected override bool Accept(IReadOnlyList<bool> answers)
    {
        var first = answers.TakeWhile(static isOnSale => !isOnSale).Count();
        if (first == answers.Count || answers.Skip(first).Contains(false))
            return false;

        _currentOrder = Math.Max(first, _currentOrder);
        return true;
    }

    protected override void AwaitPayment() => LendView();

    protected override void EndPurchase(bool isBought)
    {
        if (!isBought)
        {
            AskForView();
            return;
        }

        base.EndPurchase(isBought);
        popupData.CurrentPlayerState = ++_currentOrder;
        if (_currentOrder < Offers.Count)
            MainThreadDispatcher.DispatchAfter(SecondsUntilNext, AskForView);
    }
}
