using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Loadouts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Asks the player to confirm the purchase of tokens, and shows the progress that they bring to the animal or item.</summary>
[Screen]
public sealed partial class ShopTokenConfirmationPopupViewController : PurchaseConfirmation<ShopTokenConfirmationPopup>, IReportedQuestion
{
    string IReportedQuestion.Location => "shopTokenPurchaseConfirmation";

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public string Title => Main is { } main ? Say(IsNew ? "shop_confirmation_unlock_generic" : "shop_confirmation_receive_generic", RewardView.GetTitle(main, Pictures.Characters)) : "";
    [Bind] public bool IsNew => Owned == null;
    [Bind] public bool IsNewItem => IsNew && !Newcomer.Exists();

    /// <summary>The animal, if the tokens unlock it; otherwise null.</summary>
    [Bind] public CharacterObject? Newcomer => IsNew && Main is { IsCharacter: true } main ? Pictures.FindCharacter(main.Type) : null;

    /// <summary>The text that describes a new animal or item.</summary>
    [Bind] public string Description => Newcomer.Exists() ? Localize($"{Newcomer.NameKey}_description") : IsNewItem && Main is { } main ? ItemTexts.DescribeNew(main) : "";

    /// <summary>The number of tokens or items; empty for a single new one.</summary>
    [Bind] public string Gain => Main == null || (IsNew && (Newcomer.Exists() || Main.Amount == 1)) ? "" : $"+{Main.Amount}";

    /// <summary>The animal's or item's level. The tokens below already include those of the purchase.</summary>
    [Bind] public int Level => Owned?.LevelForUI ?? 0;
    [Bind] public int Tokens => (Owned?.CurrentAmountOfTokens ?? 0) + (int)(Main?.Amount ?? 0);
    [Bind] public int TokensNeeded => Owned?.AmountOfTokensToUpgrade ?? 0;
    [Bind] public bool HasProgress => TokensNeeded > 0;

    private IUpgradable? Owned => Main is { } main ? Caches.InventoryCache.GetUpgradable(main) : null;

    [Sample] private static ShopProduct Sample() => ShopSamples.Deal(ShopSamples.Make(RewardCategory.Character, "cat", 25));
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
