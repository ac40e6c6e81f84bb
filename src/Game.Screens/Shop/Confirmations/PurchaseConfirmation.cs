using Engine.Ui;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>A confirmation that analytics events name as the place of the purchase.</summary>
internal interface IReportedQuestion
{
    bool IsConfirmed { get; }

    /// <summary>The confirmation's name for analytics.</summary>
    string Location { get; }

    /// <summary>Also sends the closing event when the player has confirmed. Others send it only for a refusal.</summary>
    bool TellsEveryEnd => false;
}

/// <summary>Base class of popups that show a product with its price and ask the player to confirm the purchase.</summary>
public abstract partial class PurchaseConfirmation<TView> : PopupController<TView, ShopProduct> where TView : PopupView
{
    [Dependency] private partial ShopReports Reports { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] protected partial RewardPictures Pictures { get; }

    private Reaction<bool>? _ending;

    /// <summary>Whether the player has confirmed the purchase.</summary>
    public bool IsConfirmed { get; private set; }

    [Bind] public IReadOnlyList<Reward> Rewards => Model.Rewards;
    [Bind] public Reward? Main => Rewards.Count > 0 ? Rewards[0] : null;
    [Bind] public long EndsAt => Model.Offer is { } offer ? Caches.ShopCache.GetEnd(offer) : Model.IsDailyDeal ? Caches.ShopCache.DailyExpiration : 0;
    [Bind] public bool HasEnd => EndsAt > 0;

    /// <summary>Text with the number of purchases left; empty for products that can be bought only once.</summary>
    [Bind] public string Remaining => Model.MaxPurchases < 2 ? "" : Localize("purchases_remaining", Model.RemainingPurchases);

    protected override void Present()
    {
        base.Present();
        if (this is IReportedQuestion)
            Reports.OpenBuyConfirmationPopup(Model);

        // An expired offer cannot be bought, and daily deals are replaced with the next day.
        var end = EndsAt;
        _ending = new Reaction<bool>(null, () => end > 0 && Clock.Now() >= end, isOver =>
        {
            if (isOver)
                Close();
        });
    }

    protected override void Dismiss()
    {
        _ending?.Dispose();
        if (this is IReportedQuestion question && (!IsConfirmed || question.TellsEveryEnd))
            Reports.CloseBuyConfirmationPopup();

        base.Dismiss();
    }

    /// <summary>Puts the rewards' names into a sentence of the player's language.</summary>
    protected static string Say(string key, params object?[] tokens) => Localize(key, tokens);

    [Handler]
    private void Confirm()
    {
        IsConfirmed = true;
        Close();
    }
}
