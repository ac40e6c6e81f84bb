using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Asks the player to confirm the purchase of treats, which unlock an animal once there are enough.</summary>
[Screen]
public sealed partial class ShopTreatsConfirmationPopupViewController : PurchaseConfirmation<ShopTreatsConfirmationPopupView>, IReportedQuestion
{
    string IReportedQuestion.Location => "shopTokenPurchaseConfirmation";

    [Bind] public string Title => Say("shop_confirmation_unlock_generic", Pictures.FindCharacter(Treats.Type) is var animal && animal.Exists() ? RewardView.GetTitle(new Reward { Category = RewardCategory.Character, Type = Treats.Type, Amount = 1 }, Pictures.Characters) : "");
    [Bind] public Reward Treats => Rewards.First(static reward => reward.Category == RewardCategory.Treats);

    /// <summary>The other rewards, without the animal itself, whose treats already show.</summary>
    [Bind] public IReadOnlyList<Reward> Others => [.. Rewards.Where(reward => reward != Treats && reward is not { Category: RewardCategory.Character, Amount: 1 })];

    [Bind] public bool HasOthers => Others.Count > 0;

    [Sample] private static ShopProduct Sample() => ShopSamples.Offer(ShopSamples.Make(RewardCategory.Treats, "lion", 12), ShopSamples.Make(RewardCategory.Character, "lion", 30));
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
