/*
 * Carries out an officer's choices about one clan member. Promote, Demote and Remove hand their
 * request as a delegate to Ask, which gets the player's confirmation, runs the delegate and shows
 * a message for the result. Invite and Meet skip that path, since they change nothing in the clan.
 * The text keys for the result are built from a common beginning, so "clan_kick" needs both
 * "clan_kick_success" and "clan_kick_error".
 */
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>Promotes, demotes or removes clan members after the player has confirmed it.</summary>
/// <remarks>If another officer was faster, the clan is reloaded, and the player is told that the action failed.</remarks>
public sealed partial class ClanMemberActions
{
    [Dependency] private partial IClans Clans { get; }
    [Dependency] private partial MetagameClanCache Clan { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial TeamInvitations Teams { get; }

    public Task Invite(ClanMember member) => Teams.Invite(member.Id, member.Status);

    public void Meet(string memberId) => Screens.Open<PlayerProfileViewController>(memberId).Forget();

    public Task Promote(ClanMember member) => Ask(member, "promote_player", "clan_member_promote_confirm", "clan_member_promote", async () =>
    {
        // The request must come before the change to the cache: if it throws, the next line is not
        // reached, and the cached rank stays as it was.
        await Clans.PromoteMember(new DefaultArgs { Parameter = member.Id });
        Clan.PromoteClanMember(member.Id);
    });

    public Task Demote(ClanMember member) => Ask(member, "demote_player", "clan_member_demote_confirm", "clan_member_demote", async () =>
    {
        await Clans.DemoteMember(new DefaultArgs { Parameter = member.Id });
        Clan.DemoteClanMember(member.Id);
    });

    public Task Remove(ClanMember member) => Ask(member, "kick_player", "clan_kick_member_confirm", "clan_kick", async () =>
    {
        await Client.RemoveMember(member.Id);
        // Reached only after the removal has succeeded, so a failed attempt is not counted as a
        // kick.
        Analytics.Send(new KickedClanMember(member.Id, Clan.ClanId));
    });

    /// <param name="resultKey">The beginning of the text keys for success and failure.</param>
    private async Task Ask(ClanMember member, string action, string question, string resultKey, Func<Task> act)
    {
        var name = AnnouncementItemFactory.Plain(member.Name);
        // Anything but a yes ends here, without a request and without a message.
        if (!await Screens.Ask(action, Localize(question, name), yes: new(action, PrimaryButtonType.Red), no: new("cancel", PrimaryButtonType.Green), setup: popup => popup.Heading = name))
            return;

        try
        {
            // An exception of another kind than the two caught below leaves this method through
            // its task, and no message is shown.
            await act();
            Wireframe.ShowMessage($"{resultKey}_success", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"{action} {member.Id}: {failure.Message}");
            Wireframe.ShowMessage($"{resultKey}_error", ToastMessageType.Error);
            // The player may have lost the clan while the request was running, and then there is
            // nothing to reload.
            if (Clan.HasClan)
                Client.GetClan(Clan.ClanId).Forget();
        }
    }

    [AnalyticsEvent("KickedClanMember")]
    private sealed record KickedClanMember(string PlayerId, string ClanId);
}
