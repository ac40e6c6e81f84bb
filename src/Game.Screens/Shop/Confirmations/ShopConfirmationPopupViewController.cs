using Engine.Ui;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Asks the player to confirm a purchase for gold, gems or tickets.</summary>
[Screen]
public sealed partial class ShopConfirmationPopupViewController : PurchaseConfirmation<ShopConfirmationPopup>
{
    [Bind]
    public string Title => Star is { } star ? Say("shop_confirmation_unlock_generic", RewardView.GetTitle(star, Pictures.Characters))
        : HasSeveral ? Say("shop_confirmation_receive_pack")
        : Main is { } main ? Say("shop_confirmation_receive_generic", RewardView.GetTitle(main, Pictures.Characters)) : "";

    /// <summary>Whether each reward shows with its name.</summary>
    [Bind] public bool HasSeveral => Rewards.Count > 1;

    /// <summary>Explains the reward if there is only one, or names the gift that comes with the animal of the week.</summary>
    [Bind]
    public string Description => Rewards is [var single] ? single.GetLocalizedTip()
        : Star != null && Rewards.Where(reward => reward != Star).ToArray() is [var gift] ? Say("free_item_exclamation", RewardView.GetTitle(gift, Pictures.Characters)) : "";

    /// <summary>The animal of the week; null for other products.</summary>
    private Reward? Star => Model.IsWeeklyCharOffer ? Rewards.FirstOrDefault(static reward => reward.IsSpecificCharacter) : null;

    [Sample] private static ShopProduct Sample() => ShopSamples.Weekly("polarbear");
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
