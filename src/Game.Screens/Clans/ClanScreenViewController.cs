using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Platform.Reporting;
using Game.Screens.Clans.Chat;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>The screen of the player's clan: the chat in the middle, and around it the members, chest help and packages.</summary>
/// <remarks>Each part updates itself. This class reloads the clan, and closes the screen when the player is not a member any more.</remarks>
[Screen, ShowsWallet(WalletPanels.Common | WalletPanels.ClanTickets), Measured(Segment = "ClanScreenView")]
public sealed partial class ClanScreenViewController : MenuController<ClanScreenView>
{
    [Dependency] private partial MetagameClanCache Clan { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    private Reaction<bool>? _membership;

    [Bind] public string Name => Clan.ClanName;
    [Bind] public string ClanId => Clan.ClanId;
    [Bind] public ClanBadge? Badge => Clan.ClanBadge;
    [Bind] public bool IsKnown => Clan.HasDetailedInfo;
    [Bind] public int Score => Clan.Score;
    [Bind] public string MembersThere => IsKnown ? Localize("clan_members_online", Clan.GetTotalOnlineMembersCount(), Clan.ClanMembers.Count) : "";
    [Bind] public string Ranking => Clan.RankingPosition > 0 ? $"#{Clan.RankingPosition:N0}" : "-";

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
        _membership = new Reaction<bool>(null, () => Clan.HasClan, Follow);
        Refresh().Forget();
    }

    protected override void Dismiss()
    {
        _membership?.Dispose();
        base.Dismiss();
    }

    /// <summary>Reloads the clan. If that fails, the cached state stays on the screen.</summary>
    private async Task Refresh()
    {
        try
        {
            if (Clan.HasClan)
                await Client.GetClan(Clan.ClanId);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"The clan is as it was: {failure.Message}");
        }
    }

    [Handler]
    private void ShowInfo() => Present<ClanInfoPopupViewController>(new ClanVisit(Clan.ClanId, HasActions: true), info =>
    {
        info.EditClan = () => Screens.Open<ClanCreationViewController>(ClanForm.Edit).Forget();
        info.SearchClans = () => Screens.Open<ClanSearchScreenViewController>(setup: static search => search.IsSearching = true).Forget();
    }).Forget();

    /// <summary>Closes the screen when the player has no clan any more.</summary>
    private void Follow(bool hasClan)
    {
        if (hasClan)
            return;

        if (Clan.KickedFromClan)
            Wireframe.ShowMessage("clan_kicked", ToastMessageType.ForbiddenAction);

        Clan.KickedFromClan = false;
        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => ClanLifeSamples.Join(account);
    [Sample] private static IClanChat Sample() => SampleChat.Begin();
}
