using Engine.Ui;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Match.Animals;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Asks the player to confirm the purchase of a skin, and shows the animal that wears it.</summary>
[Screen]
public sealed partial class ConfirmSkinPurchasePopupViewController : PurchaseConfirmation<ConfirmSkinPurchasePopupView>, IReportedQuestion
{
    string IReportedQuestion.Location => "shopSkinPurchaseConfirmation";
    bool IReportedQuestion.TellsEveryEnd => true;

    [Bind]
    public string Title => Say("shop_confirmation_unlock_generic", !IsRandom ? Skin.GetLocalizedName(charConfig: Pictures.Characters)
        : Localize(Skin.Rarity > 0 ? "random_legendary_skin" : "random_skin"));

    [Bind] public Reward Skin => Rewards.First(static reward => reward.IsSkin);

    /// <summary>Whether the skin is drawn at random after the purchase.</summary>
    [Bind] public bool IsRandom => !Skin.IsSpecificSkin;

    [Bind] public CharacterObject? Animal => IsRandom ? null : Pictures.FindCharacter(Skin.Type);
    [Bind] public int SkinNumber => (int)Skin.Amount;

    /// <summary>Whether the popup shows that the product contains the animal as well. The list of benefits needs the same place.</summary>
    [Bind] public bool HasAnimal => Animal.Exists() && SkinBenefits.List(Skin).Length == 0 && Rewards.Any(static reward => reward.IsCharacter);

    [Sample] private static ShopProduct Sample() => ShopSamples.Offer(ShopSamples.Make(RewardCategory.Skin, "penguin", 1), ShopSamples.Make(RewardCategory.Character, "penguin", 1));
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
