using Game.Platform.Logs;
using Game.Platform.Threads;

namespace Game.LiveOps.Popups;

/// <summary>Controls a series of offers that can only be bought one after the other. The popup is shown again after each purchase.</summary>
public sealed class RollingOffersPopupController(RollingOffersPopupData popupData, IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? executor, ILogger logger) : OfferPopupController(popupData, view, resources, executor, logger)
{
    /// <summary>The delay before the next offer. The previous popup has closed by then.</summary>
    private const float SecondsUntilNext = 1.1f;

    private int _currentOrder = Math.Max(0, popupData.CurrentPlayerState);

    protected override string Kind => "rolling";
    protected override int CurrentOrder => _currentOrder;

    protected override void PreparePage()
    {
        base.PreparePage();
        View.EnableOffer(_currentOrder, Offers.Count);
    }

    /// <summary>Accepts the offers if those before the first valid one were bought earlier, and all after it are valid.</summary>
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
