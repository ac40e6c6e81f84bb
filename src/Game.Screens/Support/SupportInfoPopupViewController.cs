using Engine.Ui;
using Game.Account;
using Game.Metagame.Players;
using Game.Platform.Dialogs;
using Game.Screens.Navigation;

namespace Game.Screens.Support;

/// <param name="Channel">The number of the channel through which the game was distributed.</param>
/// <param name="ShowDebtInfo">Whether the player owes gold or gems.</param>
public sealed record SupportInfo(int Channel, bool ShowDebtInfo);

/// <summary>Tells players how to contact the support.</summary>
[Screen, HoldsOthers]
public sealed partial class SupportInfoPopupViewController : PopupController<SupportInfoPopupView, SupportInfo>
{
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial SupportContacts Contacts { get; }

    [Bind] public string Info => Localize(Model.ShowDebtInfo ? Contacts.Debt : Channel);

    /// <summary>The short form of the player's id, by which the support finds the account.</summary>
    [Bind] public string ShortId => Player.ShortId;

    /// <summary>Whether the contact is a web page.</summary>
    [Bind] public bool IsLink => Channel.StartsWith("http", StringComparison.Ordinal);

    private string Channel => Contacts.GetInfoByChannelId(Model.Channel);

    [Handler] private void OpenLink() => NativePopups.ShowPage(Channel);

    [Handler] private void Write() => Present<HelpDeskViewController>();

    [Sample] private static SupportInfo Sample() => new(1, ShowDebtInfo: false);
    [Sample] private static void Sample(PlayerAccount account) => account.Player.Data.Id = "4f1c09ab-77d0-4c7e-9a51-d04f0a51e2c3";
}
