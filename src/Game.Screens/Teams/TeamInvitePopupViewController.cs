/*
 * Adds a title, a switch to mute the other player and an analytics event to the question that
 * TeamQuestionController asks. The base class sends the answer, calls OnAnswered with the outcome
 * and then closes the popup. A request that is withdrawn closes it without that call, so no event
 * is sent.
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Teams;

/// <summary>Asks the player whether to play together with another player, whose further requests can be muted.</summary>
[Screen, HoldsOthers, CanWait("team request", Once = true)]
public sealed partial class TeamInvitePopupViewController : TeamQuestionController<TeamInvitePopupView>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }

    /// <summary>Whether further requests of the same player are declined for a while without asking.</summary>
    [Bind]
    public bool IsIgnored
    {
        // Read from and written to the preferences directly, so the switch takes effect at once,
        // whatever the player answers.
        get => PlayerPreferences.IsSilenced(Model.PlayerId);
        set
        {
            // Muting stores the current UTC time with the player's id; switching it off removes
            // the entry.
            if (value)
                PlayerPreferences.AddSilencedPlayerToList(new SilencedPlayer(Model.PlayerId, Runtime.Current.Time.UtcNow.ToEpoch()));
            else
                PlayerPreferences.RemoveSilencedPlayerFromList(Model.PlayerId);
        }
    }

    [Bind] public string TitleKey => IsInvitation ? "team_up_invite" : "team_up_let_me_join";
    /// <summary>
    /// The duration comes from SilencedPlayer, so the text follows a change of that value.
    /// </summary>
    [Bind] public string IgnoreText => Localize("team_up_ignore", Model.PlayerName, TimeTexts.SimplePrettyStringFromSeconds(SilencedPlayer.SilenceDurationSeconds));

    protected override void OnAnswered(bool isAccepted, bool isDone)
    {
        // A failed answer counts as "Error" whichever way the player decided: accepting without
        // success gives "Error", not "Accepted".
        var result = !isDone ? "Error" : isAccepted ? "Accepted" : "Denied";
        Analytics.Send(new TeamUpRequestReceived($"{Model.Type}", result, Player.League, Player.Trophies, Model.TeamId, Model.PlayerId));
    }

    [Sample] private static void Sample(PlayerAccount account) => account.Player.Data.Id = "ann";

    [Sample] private static TeamRequest Sample() => TeamSamples.Invitation;

    /// <summary>The player has answered a request.</summary>
    [AnalyticsEvent("TeamUpRequestReceived")]
    private sealed record TeamUpRequestReceived(string RequestType, string RequestResult, int League, int PlayerTrophies, string TeamId, [property: AnalyticsKey("requesteeID")] string RequesteeId);
}
