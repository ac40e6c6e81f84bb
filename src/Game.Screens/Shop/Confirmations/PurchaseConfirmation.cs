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

/// <summary>A question that reports speak of by its own name.</summary>
internal interface IReportedQuestion
{
    bool IsConfirmed { get; }

    /// <summary>Names the question in reports.</summary>
    string Location { get; }

    /// <summary>Reports also tell when the player has agreed that the question is gone.</summary>
    bool TellsEveryEnd => false;
}

/// <summary>Shows a product large, with its price, and asks whether the player wants it.</summary>
public abstract partial class PurchaseConfirmation<TView> : PopupController<TView, ShopProduct> where TView : PopupView
{
    [Dependency] private partial ShopReports Reports { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] protected partial RewardPictures Pictures { get; }

    private Reaction<bool>? _ending;

    /// <summary>What the player has decided.</summary>
    public bool IsConfirmed { get; private set; }

    [Bind] public IReadOnlyList<Reward> Rewards => Model.Rewards;
    [Bind] public Reward? Main => Rewards.Count > 0 ? Rewards[0] : null;
    [Bind] public long EndsAt => Model.Offer?.Expiration ?? (Model.IsDailyDeal ? Caches.ShopCache.DailyExpiration : 0);
    [Bind] public bool HasEnd => EndsAt > 0;

    /// <summary>How often the player can still buy it; nothing for what he can have once.</summary>
    [Bind] public string Remaining => Model.MaxPurchases < 2 ? "" : Localize("purchases_remaining", Model.RemainingPurchases);

    protected override void Present()
    {
        base.Present();
        if (this is IReportedQuestion)
            Reports.OpenBuyConfirmationPopup(Model);

        // What is over cannot be bought any more, and with the next day come other things.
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

    /// <summary>Names what the player gets, in a sentence that his language has for it.</summary>
    protected static string Say(string key, params object?[] tokens) => Localize(key, tokens);

    [Handler]
    private void Confirm()
    {
        IsConfirmed = true;
        Close();
    }
}
