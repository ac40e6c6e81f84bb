/*
 * Derives a single join state for a clan from the bound clan facts and the player's cached clan,
 * trophies and sent requests. IsShown, Type, Text and Minimum read that state, so the look of the
 * button agrees with what a tap does. Join reads it again on a tap and shows a toast, does
 * nothing, or hands the clan to ClanJoinRequestHandler through Ask. OnJoin does not wait for the
 * answer, while OnEntered follows only once Execute reports that the player is in the clan.
 */
using Engine.Ui;
using Game.Account.Clans;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans;

/// <summary>Whether a player can join a clan, or why not.</summary>
public enum ClanInfoButtonState
{
    Join,
    Full,
    ApprovalRequired,
    ApprovalScoreRequired,
    /// <summary>
    /// Too few trophies for a clan that decides on applications; ScoreRequiredDisabled is its
    /// counterpart for a clan that approves by itself.
    /// </summary>
    ApprovalScoreRequiredDisabled,
    ScoreRequired,
    ScoreRequiredDisabled,
    RequestSent,

    /// <summary>The player already has a clan.</summary>
    Hidden,
}

/// <summary>
/// Lets the player join a clan or apply for it:
/// <c>&lt;ClanInfoButton clanId="{Id}" scoreRequired="{RequiredScore}" autoApproves="{AutoApprove}" members="{MemberCount}"/&gt;</c>.
/// </summary>
public sealed partial class ClanInfoButton : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial ClanJoinRequestHandler Requests { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    [Bind] public partial string ClanId { get; set; } = "";
    [Bind] public partial int ScoreRequired { get; set; }
    [Bind] public partial bool AutoApproves { get; set; }
    [Bind] public partial int Members { get; set; }

    /// <summary>Raised when the request is sent. The player is told the result on any screen.</summary>
    [Field] public ObjectEvent OnJoin { get; private set; } = new();

    /// <summary>Raised when the player has joined without an application.</summary>
    [Field] public ObjectEvent OnEntered { get; private set; } = new();

    [Bind]
    public ClanInfoButtonState State => GetState(
        Caches.ClanCache.HasClan, (int)Caches.PlayerCache.Trophies, ScoreRequired, AutoApproves, Members >= Caches.Account.Config.ClanConfig.ClanCapacity, Requests.IsRequestSent(ClanId));

    /// <summary>
    /// An empty ClanId, the default until one is bound, keeps the button out of sight whatever the
    /// state is.
    /// </summary>
    [Bind] public bool IsShown => ClanId.Length > 0 && State != ClanInfoButtonState.Hidden;

    [Bind]
    public PrimaryButtonType Type => State switch
    {
        ClanInfoButtonState.Join or ClanInfoButtonState.ScoreRequired => PrimaryButtonType.Green,
        ClanInfoButtonState.ApprovalRequired or ClanInfoButtonState.ApprovalScoreRequired => PrimaryButtonType.Blue,
        _ => PrimaryButtonType.DisabledBlue,
    };

    [Bind]
    public string Text => Localize(State switch
    {
        ClanInfoButtonState.Full => "clan_full",
        ClanInfoButtonState.RequestSent => "clan_request_sent",
        ClanInfoButtonState.Join or ClanInfoButtonState.ScoreRequired or ClanInfoButtonState.ScoreRequiredDisabled => "clan_join",
        _ => "clan_ask_to_join",
    });

    /// <summary>The trophies that the clan requires; 0 for none.</summary>
    [Bind]
    public int Minimum => State is ClanInfoButtonState.ApprovalScoreRequired or ClanInfoButtonState.ApprovalScoreRequiredDisabled or ClanInfoButtonState.ScoreRequired or ClanInfoButtonState.ScoreRequiredDisabled
        ? ScoreRequired
        : 0;

    /// <summary>
    /// The order decides which obstacle the player sees: a full clan or too few trophies wins over
    /// a request already sent. With 340 trophies, an open clan that requires 300 gives
    /// ScoreRequired, and one that requires 0 gives Join. If HasEnoughTrophies refuses 340 for 600,
    /// the result is ScoreRequiredDisabled.
    /// </summary>
    public static ClanInfoButtonState GetState(bool playerHasClan, int score, int scoreRequired, bool autoApproval, bool isFull, bool isRequestSent) =>
        playerHasClan ? ClanInfoButtonState.Hidden
        : isFull ? ClanInfoButtonState.Full
        : !ClanRules.HasEnoughTrophies(score, scoreRequired) ? autoApproval ? ClanInfoButtonState.ScoreRequiredDisabled : ClanInfoButtonState.ApprovalScoreRequiredDisabled
        : isRequestSent ? ClanInfoButtonState.RequestSent
        : autoApproval ? scoreRequired > 0 ? ClanInfoButtonState.ScoreRequired : ClanInfoButtonState.Join
        : scoreRequired > 0 ? ClanInfoButtonState.ApprovalScoreRequired : ClanInfoButtonState.ApprovalRequired;

    /// <summary>
    /// Execute tells the player about a refusal or a pending application itself and returns false,
    /// so nothing more happens here in those cases.
    /// </summary>
    private async Task Ask()
    {
        if (await Requests.Execute(ClanId))
            OnEntered.Invoke();
    }

    [Handler]
    private void Join()
    {
        switch (State)
        {
            // The states drawn as DisabledBlue still have cases here, so a tap on a full clan or
            // one out of reach is answered with the reason.
            case ClanInfoButtonState.Full:
                Wireframe.ShowMessage("error_clan_full", ToastMessageType.ForbiddenAction);
                break;
            case ClanInfoButtonState.ScoreRequiredDisabled or ClanInfoButtonState.ApprovalScoreRequiredDisabled:
                Wireframe.ShowMessage("clan_not_enough_score", ToastMessageType.ForbiddenAction);
                break;
            case ClanInfoButtonState.RequestSent or ClanInfoButtonState.Hidden:
                break;
            default:
                // Not awaited, so that listeners of OnJoin, such as a popup that closes itself,
                // need not wait for the server.
                Ask().Forget();
                OnJoin.Invoke();
                break;
        }
    }
}
