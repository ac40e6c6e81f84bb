/*
 * Shows what a chest contained and offers another draw as long as the content allows one. The
 * popup starts with the content it was opened with; each draw replaces it, and all bound
 * properties read the current one through Content. Keep ends the choice and closes the popup.
 */
using System.Globalization;
using Engine;
using Engine.Ui;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Metagame.Chests;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Shows the rewards of a chest, and lets the player draw again while that is possible.</summary>
[Screen]
internal sealed partial class LootController : PopupController<LootView, MetagameChestContent>
{
    [Dependency] private partial MetagameChestClient Chests { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public string Title => Content.Chest.Type;
    [Bind] public IReadOnlyList<Reward> Rewards => Content.OriginalRewards;
    [Bind] public bool CanDrawAgain => Content.ReRollContent.IsReRollEnabled;
    /// <summary>
    /// Also true when no draw is possible, since the price is 0 then, so it says nothing without
    /// CanDrawAgain.
    /// </summary>
    [Bind] public bool CanPayDraw => Price <= Caches.PlayerCache.Gems;
    /// <summary>
    /// A free draw shows no number.
    /// </summary>
    [Bind] public string DrawPrice => Price > 0 ? Price.ToString(CultureInfo.InvariantCulture) : "";

    /// <summary>
    /// Null until the first draw has succeeded.
    /// </summary>
    [Bind] private partial MetagameChestContent? Drawn { get; set; }

    private MetagameChestContent Content => Drawn ?? Model;

    private int Price => CanDrawAgain ? ReRollRules.GetPrice(Caches.Account, Content.Chest.Data, Caches.Clock.Now()) : 0;

    [Handler] private void DrawAgain() => Draw().Forget();

    [Handler]
    private void Keep()
    {
        // The server needs to hear of the decision only while another draw is open. The popup
        // closes without waiting for the answer.
        if (CanDrawAgain)
            Chests.KeepLoot(Content.Chest).Forget();

        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => AccountController.Sample(account);

    [Sample]
    private static MetagameChestContent Sample()
    {
        // The chest and the content share the account of the caches, from which Price is computed
        // as well.
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        Reward[] rewards = [new() { Category = RewardCategory.Currency, Type = "soft", Amount = 120 }, new() { Category = RewardCategory.Currency, Type = "hard", Amount = 4 }];
        var data = new DataChest { Type = "chest_1", ReRollId = "1", FreeReRollData = new ReRollData { IsEnabled = true } };
        var chest = new MetagameChest(caches.Account, ChestType.MatchChest, 0, data);
        return new MetagameChestContent(chest, rewards, RewardsDelta.None, ReRollContent.Of(caches.Account, data, data, 0), caches);
    }

    /// <summary>
    /// Draws for the chest of the current content, so a further draw builds on the last one. If the
    /// request fails, nothing is assigned and the old rewards stay.
    /// </summary>
    private async Task Draw() => Drawn = await Chests.ReRoll(Content.Chest);
}
