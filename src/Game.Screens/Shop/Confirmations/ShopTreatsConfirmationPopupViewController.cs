using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Metagame;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Asks the player to confirm the purchase of treats, which unlock an animal once there are enough.</summary>
[Screen]
public sealed partial class ShopTreatsConfirmationPopupViewController : PurchaseConfirmation<ShopTreatsConfirmationPopupView>, IReportedQuestion
{
    string IReportedQuestion.Location => "shopTokenPurchaseConfirmation";

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>Promises the animal only if it needs no more treats than these.</summary>
    [Bind]
    public string Title => IsEnough
        ? Say("shop_confirmation_unlock_generic", RewardView.GetTitle(new Reward { Category = RewardCategory.Character, Type = Treats.Type, Amount = 1 }, Pictures.Characters))
        : Say("shop_confirmation_receive_generic", Treats.GetLocalizedName());

    [Bind] public Reward Treats => Rewards.First(static reward => reward.Category == RewardCategory.Treats);

    /// <summary>The other rewards, without the animal itself, whose treats already show.</summary>
    [Bind] public IReadOnlyList<Reward> Others => [.. Rewards.Where(reward => reward != Treats && reward is not { Category: RewardCategory.Character, Amount: 1 })];

    [Bind] public bool HasOthers => Others.Count > 0;

    private bool IsEnough => Pictures.FindCharacter(Treats.Type).Exists()
        && (CharacterRules.Find(Caches.Account, Treats.Type)?.Treats ?? 0) + Treats.Amount >= Caches.Account.Config.CharacterConfig.GetAmountOfTreatsToUnlock(Treats.Type);

    [Sample] private static ShopProduct Sample() => ShopSamples.Offer(ShopSamples.Make(RewardCategory.Treats, "lion", 12), ShopSamples.Make(RewardCategory.Character, "lion", 30));
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
