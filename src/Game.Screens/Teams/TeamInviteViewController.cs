using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;

namespace Game.Screens.Teams;

/// <summary>Asks the player whether to accept an invitation. It is used together with <see cref="TeamBuildingPopupViewController"/>.</summary>
[Screen, HoldsOthers, CanWait("team request", Once = true)]
public sealed partial class TeamInviteViewController : TeamQuestionController<TeamInviteView>
{
    [Bind] public string InviteText => Localize("team_invite_text", Model.PlayerName);

    [Sample] private static void Sample(PlayerAccount account) => TeamSamples.Furnish(account);

    [Sample] private static TeamRequest Sample() => TeamSamples.Invitation;
}
