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

/// <summary>The options of the name popup.</summary>
/// <param name="UseRandomName">Proposes a random name instead of the present one, for players who have never chosen a name.</param>
/// <param name="CanClose">False if the player has to choose a name.</param>
public sealed record NameRequest(bool UseRandomName = false, bool CanClose = true);

/// <summary>Asks the player for a new name.</summary>
[Screen]
public sealed partial class NameRequestViewController : PopupController<NameRequestView, NameRequest>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial RandomSource Random { get; }
    [Dependency] private partial CurrencyOffers Offers { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The text in the input field.</summary>
    [Bind] public partial string NewName { get; set; } = "";

    [Bind] public int Price => Player.ChangeNamePrice;
    [Bind] public bool IsFree => Price < 1;
    [Bind] public bool HasName => NewName.Trim().Length > 0;
    [Bind] public int LongestName => NameRules.LongestName;

    /// <summary>The explanation. Players whose name was replaced by the server are told why.</summary>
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
        else if (!NameRules.IsProper(name))
            Wireframe.ShowMessage("change_name_not_allowed_error", ToastMessageType.Error);
        else
            Propose(name).Forget();
    }

    /// <summary>Offers gems to players who have too few. The name that they have typed is kept.</summary>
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
