using System.Globalization;
using Engine.Ui;
using Game.Metagame.Shop;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Payments;

/// <summary>Whose money is not taken.</summary>
public enum PaymentMethod
{
    /// <summary>Pays at once.</summary>
    Paw,

    /// <summary>Pays, but its receipt takes some seconds.</summary>
    Snail,

    /// <summary>Its receipt turns out to be wrong.</summary>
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

    /// <summary>The store knows its products by one name, players by that of their language.</summary>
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

    /// <summary>What the player has decided.</summary>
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
