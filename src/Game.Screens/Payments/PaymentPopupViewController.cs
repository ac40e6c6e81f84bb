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

    private bool _isPaid;

    [Bind]
    public TabBar<PaymentMethod> Methods { get; } = new(
        new(PaymentMethod.Paw, "payment_paw", "paw"), new(PaymentMethod.Snail, "payment_snail", "payment_snail"), new(PaymentMethod.OldCard, "payment_card", "payment_card"));

    /// <summary>The store knows its products by one name, players by that of their language.</summary>
    [Bind] public string Product => $"sold_{Model.ProductId[(Model.ProductId.LastIndexOf('.') + 1)..]}" is var key && LocalizationManager.ContainsKey(key) ? LocalizationManager.GetLocalizedString(key) : Model.ProductName;

    [Bind] public string Price => (Model.Price / Hundredths).ToString("0.##", CultureInfo.InvariantCulture) + "元";

    [Bind]
    public string Explanation => Methods.Selected switch
    {
        PaymentMethod.Snail => "payment_snail_text",
        PaymentMethod.OldCard => "payment_card_text",
        _ => "payment_paw_text",
    };

    /// <summary>What the player has decided.</summary>
    public PaymentCourse Course => !_isPaid ? PaymentCourse.Cancelled : Methods.Selected switch
    {
        PaymentMethod.Snail => PaymentCourse.PaidLate,
        PaymentMethod.OldCard => PaymentCourse.Disputed,
        _ => PaymentCourse.Paid,
    };

    [Handler]
    private void Pay()
    {
        _isPaid = true;
        Close();
    }

    [Sample] private static CorvixProductInfo Sample() => new("1", "thicket.gems_medium", "220 gems", "220 gems for Thicket", 3000, 1, "{}");
}
