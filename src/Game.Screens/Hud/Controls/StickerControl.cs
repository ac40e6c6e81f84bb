/*
 * Fills an emoji joystick with the sticker deck of the player's profile and passes the chosen
 * sticker on as input. Awake connects the joystick's click and drag events to Send, while Update
 * keeps the shown stickers current. Send then picks the lobby's or the match's input by the state
 * of the referee.
 */
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Stickers;
using Game.Platform.Reporting;

namespace Game.Screens.Hud;

/// <summary>Lets the player send the stickers of the deck.</summary>
public sealed partial class StickerControl : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Whether this is the control on the map of the lobby. A second one belongs to the match, and both react to the same key.</summary>
    [Field] private bool _isForLobby;

    private EmojiJoystick _joystick = null!;
    private PlayerProfile? _shown;

    protected override void Awake()
    {
        _joystick = GetComponent<EmojiJoystick>()!;
        // A click cannot be cancelled; a drag brings its own flag.
        _joystick.OnClick += sticker => Send(sticker, isCancelled: false);
        _joystick.OnDragRelease += Send;
    }

    protected override void Update()
    {
        if (MainPlayer == null || !MainPlayer.Behaviour.Exists() || MainPlayer.Behaviour.Profile is not { } profile)
            return;

        // Compares references, so a new profile object rebuilds the stickers even during a touch,
        // whereas the refresh below waits for the pointer to lift.
        if (!ReferenceEquals(_shown, profile))
        {
            _shown = profile;
            // Without a team manager, this counts as no team match.
            _joystick.Setup([.. profile.StickerDeck], GameCore.Config.Find<StickersConfigObject>()!, isTeamMatch: GameCore.TeamManager is { TeamSize: > 1 });
        }
        else if (!_joystick.IsPointerDown && MainPlayer.InventoryHolder.TryUpdateStickers(_joystick.CurrentEmojis))
            _joystick.Setup(_joystick.CurrentEmojis);
    }

    private void Send(string sticker, bool isCancelled)
    {
        if (isCancelled || MainPlayer == null)
            return;

        // False without a referee, so then the control with _isForLobby unset sends.
        var isLobby = GameCore.MatchReferee is var referee && referee.Exists() && !referee.State.HasStarted();
        if (isLobby != _isForLobby)
            return;

        if (isLobby)
            MainPlayer.InputHolder.LandingStickerInput(sticker);
        else
            MainPlayer.InputHolder.StickerInput(sticker);

        Analytics.Send(new StickerShown(_shown?.CharacterKey ?? "", sticker));
    }

    [AnalyticsEvent("AttemptToSendSticker")]
    private sealed record StickerShown(string CharacterId, string StickerId);
}
