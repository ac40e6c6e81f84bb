using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Asks the player to confirm a purchase for gold, gems or tickets.</summary>
[Screen]
public sealed partial class ShopConfirmationPopupViewController : PurchaseConfirmation<ShopConfirmationPopup>
{
    [Bind]
    public string Title => Rewards.Count > 1 ? Say("shop_confirmation_receive_pack")
        : Main is { } main ? Say("shop_confirmation_receive_generic", RewardView.GetTitle(main, Pictures.Characters)) : "";

    /// <summary>Explains the reward, if there is only one.</summary>
    [Bind] public string Description => Rewards is [var single] ? single.GetLocalizedTip() : "";

    [Sample] private static ShopProduct Sample() => ShopSamples.Offer(ShopSamples.Make(RewardCategory.Chest, "chest_4", 1), ShopSamples.Make(RewardCategory.Currency, "hard", 250));
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
