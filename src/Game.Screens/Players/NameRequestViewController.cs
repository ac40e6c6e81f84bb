using Engine.Ui;
using Game.Account;
using Game.Account.Players;
using Game.Account.Shop;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>How to ask for a name.</summary>
/// <param name="UseRandomName">Proposes one instead of the present name, for players who have never chosen any.</param>
/// <param name="CanClose">Else the player has to choose.</param>
public sealed record NameRequest(bool UseRandomName = false, bool CanClose = true);

/// <summary>Asks the player what he wants to be called.</summary>
[Screen]
public sealed partial class NameRequestViewController : PopupController<NameRequestView, NameRequest>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial RandomSource Random { get; }
    [Dependency] private partial CurrencyOffers Offers { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>What stands in the field.</summary>
    [Bind] public partial string NewName { get; set; } = "";

    [Bind] public int Price => Player.ChangeNamePrice;
    [Bind] public bool IsFree => Price < 1;
    [Bind] public bool HasName => NewName.Trim().Length > 0;
    [Bind] public int LongestName => NameRules.LongestName;

    /// <summary>Whose name the server has replaced hears why he has another one.</summary>
    [Bind, TextKey] public string Description => Player.NameSanitized ? "change_name_replaced" : "change_name_description";

    protected override void Present()
    {
        base.Present();
        NewName = Model.UseRandomName ? NameRules.RandomName(Localize("player"), (from, to) => from + Random.Next(to - from)) : Player.Name;
        Analytics.Send(new ChangeNameRequestOpen(Player.Gems, Price));
    }

    protected override void OnBackPressed()
    {
        if (Model.CanClose)
            base.OnBackPressed();
    }

    [Handler]
    private void Confirm()
    {
        var name = NewName.Trim();
        if (!HasName)
            return;

        if (name.Length > NameRules.LongestName)
            Wireframe.ShowMessage("error_change_name_wrong_size", ToastMessageType.Error);
        else if (name == Player.Name)
            Wireframe.ShowMessage("error_change_name_same_name", ToastMessageType.Error);
        else
            Propose(name).Forget();
    }

    /// <summary>Who has too few gems can get some first, and keeps what he has written.</summary>
    private async Task Propose(string name)
    {
        if (!await Offers.Cover("ChangeNameRequest", new ShopCurrency(0, Price)) || !ViewInstance.Exists())
            return;

        Close();
        await Screens.Open<NameRequestConfirmationViewController>(new NewName(name, Price));
    }

    [Sample] private static NameRequest Sample() => new();

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Player.Data.Name = "勇敢的小狮子";
        account.Player.Data.ChangeNameCount = 1;
        account.Wallet.EarnGems(350);
    }

    [AnalyticsEvent("ChangeNameRequestOpen")]
    private sealed record ChangeNameRequestOpen(int HardBefore, int Cost);
}
