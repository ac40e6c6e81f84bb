using System.Globalization;
using Engine.Ui;
using Game.Metagame.Shop;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Payments;

/// <summary>The ways to pay with play money. Each shows another course that a real payment can take.</summary>
public enum PaymentMethod
{
    /// <summary>The payment succeeds at once.</summary>
    Paw,

    /// <summary>The payment succeeds, but its receipt arrives some seconds later.</summary>
    Snail,

    /// <summary>The payment's receipt turns out to be invalid.</summary>
    OldCard,
}

/// <summary>Asks whether the player wants to pay, and how.</summary>
[Screen]
public sealed partial class PaymentPopupViewController : PopupController<PaymentPopupView, CorvixProductInfo>
{
    private const decimal Hundredths = 100;

    [Dependency] private partial PocketMoney Purse { get; }

    private bool _isPaid;

    [Bind]
    public TabBar<PaymentMethod> Methods { get; } = new(
        new(PaymentMethod.Paw, "payment_paw", "paw"), new(PaymentMethod.Snail, "payment_snail", "payment_snail"), new(PaymentMethod.OldCard, "payment_card", "payment_card"));

    /// <summary>The product's name in the player's language, or its name in the store if there is no such text.</summary>
    [Bind] public string Product => $"sold_{Model.ProductId[(Model.ProductId.LastIndexOf('.') + 1)..]}" is var key && LocalizationManager.ContainsKey(key) ? Localize(key) : Model.ProductName;

    [Bind] public string Price => Write(Model.Price);

    [Bind] public bool CanPay => Purse.Left >= Model.Price;

    [Bind]
    public string Explanation => !CanPay ? Localize("payment_short", Write(Model.Price - Purse.Left), Purse.DaysUntil(Model.Price)) : Localize(Methods.Selected switch
    {
        PaymentMethod.Snail => "payment_snail_text",
        PaymentMethod.OldCard => "payment_card_text",
        _ => "payment_paw_text",
    });

    [Bind] public string PurseText => Localize("payment_play_money", Write(Purse.Left), Write(PocketMoney.PerDay));

    /// <summary>The course that follows from the player's choice.</summary>
    public PaymentCourse Course => !_isPaid ? PaymentCourse.Cancelled : Methods.Selected switch
    {
        PaymentMethod.Snail => PaymentCourse.PaidLate,
        PaymentMethod.OldCard => PaymentCourse.Disputed,
        _ => PaymentCourse.Paid,
    };

    protected override void Present()
    {
        Purse.Begin();
        base.Present();
    }

    private static string Write(int price) => (price / Hundredths).ToString("0.##", CultureInfo.InvariantCulture) + "元";

    [Handler]
    private void Pay()
    {
        if (!CanPay)
            return;

        _isPaid = true;
        Close();
    }

    [Sample] private static CorvixProductInfo Sample() => new("1", "thicket.gems_medium", "220 gems", "220 gems for Thicket", 3000, 1, "{}");
}
