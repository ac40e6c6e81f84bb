/*
 * Takes two players through an invitation, a departure and a return by team code, using the
 * screens where players would. Both accounts are first given the league, trophies and feature that
 * the scenario starts from. Meet then waits, after each way of joining, until the two programs
 * agree on the team.
 */
using Game.Metagame.Teams;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;
using Team = Game.Metagame.Teams.Team;

namespace Thicket.Tests;

/// <summary>Two players form a team, with a real account server.</summary>
public sealed class TeamRoadTests : AccountsTest
{
    [Fact]
    public void One_invites_the_other_accepts_and_later_comes_back_by_the_code()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        foreach (var player in new[] { ann, bob })
        {
            Change(player, static account =>
            {
                (account.Player.Data.League, account.Player.Data.Trophies, account.Player.Data.TrophyRoadClaimed) = (3, 400, 400);
                account.Player.Touch();
                account.UnlockedFeatures.Data.Features["2_trio"] = true;
                account.UnlockedFeatures.Touch();
            });
        }

        // The players do not know each other yet. An invitation does not require a team mode to be selected first.
        ann.Open<TeamUpSidebarViewController>();
        ann.Click<PrimaryButton>(static button => button is { Name: "invite", IsActiveAndEnabled: true } && button.GetComponentInParent<TeamUpEnhancedCellView>().Exists());
        bob.Until(() => bob.Top is TeamInvitePopupViewController, ann);
        bob.Press("Accept");
        Meet(ann, bob);

        bob.Wait(static () => new HomeTeam().Leave(), ann);
        // Ann's program must have seen Bob go before he returns; otherwise the old team of two
        // could already satisfy the last Meet.
        ann.Until(() => Team(ann).Size == 1, bob);
        bob.Open<EnterTeamCodeViewController>();
        ((EnterTeamCodeViewController)bob.Top!).Code = Team(ann).Id.ToUpperInvariant();
        bob.Press("Join");
        Meet(ann, bob);
    }

    /// <summary>
    /// Equal data alone would not do: the list pattern also demands exactly two members, neither of
    /// them ready.
    /// </summary>
    private static void Meet(PlayerProgram ann, PlayerProgram bob) =>
        ann.Until(() => Team(ann).Data.Equals(Team(bob).Data) && Team(ann).Members is [{ Status: TeamMemberStatus.NotReady }, { Status: TeamMemberStatus.NotReady }], bob);

    /// <summary>
    /// Reads the cache anew on each call, so a condition that is polled sees updates.
    /// </summary>
    private static Team Team(PlayerProgram player) => player.Runtime.Get<MetagameTeamCache>().ActualTeam;
}
