using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>Helps clan members with their chests, from any screen that shows their requests.</summary>
public sealed partial class ChestHelper
{
    private const int Minute = 60;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }

    /// <summary>Applies the help at once. If it fails, for instance because other members were faster, it is taken back, and the player is told.</summary>
    public async Task Help(ChestHelpRequest request)
    {
        // A second tap can arrive before the list has changed.
        if (Caches.ClanCache.Helps.Find(request.Id) is { Helped: true })
            return;

        var config = Caches.Account.Config.ClanConfig;
        var (saved, left) = (config.GetTimeReducedPerHelp(request.ChestType), (long)request.ExpiresAt - Caches.Clock.Now());
        var help = Client.GiveChestHelp(request.Id);
        if (!help.IsFaulted)
        {
            Wallet.Earn(config.GetRewardsForSpeedUpHelp(request.ChestType));
            var name = AnnouncementItemFactory.Plain(ChestHelpRow.GetName(request));
            Wireframe.ShowLocalizedMessage(left > saved ? Localize("gave_help_clan_mate_crate", name, saved / Minute) : Localize("gave_last_help_clan_mate_crate", name), ToastMessageType.Confirmation);
        }

        try
        {
            await help;
            Analytics.Send(new HelpedClanMateChest(request.PlayerId, request.ChestType, request.HelpsReceived + 1));
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Explain(failure, late: "error_give_chest_help");
        }
    }

    /// <summary>Tells the player why a help has failed.</summary>
    /// <param name="late">Key of the text for a player who was too late.</param>
    public void Explain(Exception failure, string late) =>
        Wireframe.ShowMessage(failure is RequestException { Code: QuenzaCodes.PreconditionFailed } ? late : "error_ask_help", ToastMessageType.Error);

    [AnalyticsEvent("HelpedClanMateChest")]
    private sealed record HelpedClanMateChest(string PlayerHelpedId, string ChestType, int HelpsReceived);
}
