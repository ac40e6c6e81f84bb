using Engine.Ui;
using Game.Account.Shop;
using Protos;

namespace Game.Screens.Shop;

/// <summary>A pack of currency with its price: <c>&lt;CurrencyPackView pack="{this}" onClick="Buy"/&gt;</c>.</summary>
public sealed partial class CurrencyPackView : Button
{
    [Bind] public partial CurrencyPack? Pack { get; set; }

    [Bind] public ShopProduct? Product => Pack?.Product;
    [Bind] public Reward? Reward => Product?.Rewards.Count > 0 ? Product.Rewards[0] : null;
    [Bind] public int Amount => Pack?.Amount ?? 0;
    [Bind] public bool IsBest => Pack?.IsBest == true;

    [Handler] private void Press() => Click();
}

/// <summary>Offers gold for gems: <c>&lt;CurrencyExchangeView price="12" gold="300" onClick="Exchange"/&gt;</c>.</summary>
public sealed partial class CurrencyExchangeView : UiBehaviour
{
    /// <summary>The price in gems.</summary>
    [Bind] public partial int Price { get; set; }

    [Bind] public partial int Gold { get; set; }

    [Field] public ObjectEvent OnClick { get; private set; } = new();

    [Handler] private void Press() => OnClick.Invoke();
}
