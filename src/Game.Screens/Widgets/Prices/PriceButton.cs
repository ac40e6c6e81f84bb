using Engine.Ui;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Game.Platform.Clock;

namespace Game.Screens.Widgets;

/// <summary>The looks of buttons with a price, by currency: "cash", "free", "hard", "soft" or "seasonal".</summary>
public sealed partial class PriceButtonsMap : DataAsset
{
    [Field] private Dictionary<string, PrimaryButtonType> _types = [];
    [Field] private PrimaryButtonType _default = PrimaryButtonType.Green;

    public PrimaryButtonType this[string currency] => _types.GetValueOrDefault(currency, _default);
}

/// <summary>A button with a price: <c>&lt;PriceButton product="{this}" onClick="Buy"/&gt;</c>, or <c>price="120" currency="hard"</c> without a product.</summary>
public sealed partial class PriceButton : PrimaryButton
{
    private static readonly Color TooMuch = new(1, 0.6f, 0.58f);

    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial PriceButtonsMap Looks { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial MetagameShopCache? Shop { get; }

    /// <summary>The product, which sets all following properties.</summary>
    [Bind] public partial ShopProduct? Product { get; set; }

    [Bind] public partial string Price { get; set; } = "";

    /// <summary>The full price, crossed out above a lower one.</summary>
    [Bind] public partial string OriginalPrice { get; set; } = "";

    [Bind] public partial string Currency { get; set; } = "";

    /// <summary>The currency's icon, where the button's look has none.</summary>
    [Bind] public partial Sprite? CurrencyIcon { get; set; }

    [Bind] public partial bool IsAffordable { get; set; } = true;

    [Bind] public partial Color TextColor { get; set; } = Color.White;

    [Bind] public string PriceNow => Product?.GetFormattedPriceString(Clock.Now()) ?? Price;
    [Bind] public string PriceBefore => Product != null && Shop != null ? Product.GetOriginalPriceString(Shop, Clock.Now()) : OriginalPrice;
    [Bind] public bool HasDiscount => PriceBefore.Length > 0 && PriceBefore != PriceNow;
    [Bind] public PrimaryButtonType Look => Looks[Product is { IsSoldOut: true } ? "" : Product?.GetCurrencyKeyForPriceButton() ?? Currency];
    [Bind] public Sprite? Coin => Product == null ? CurrencyIcon : Product.CurrencyAssetKey is { } key && key.StartsWith("currency_event_", StringComparison.Ordinal) ? Pictures.Find(key) : null;
    [Bind] public Color PriceColor => Product?.HasEnoughCurrency(Clock.Now()) ?? IsAffordable ? Color.White : TooMuch;
    [Bind] public bool IsOpen => Product is not { IsSoldOut: true };

    partial void OnTextColorChanged()
    {
        SetTextColor(TextColor);
        Reset();
    }
}
