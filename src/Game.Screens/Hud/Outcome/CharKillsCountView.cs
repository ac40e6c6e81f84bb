using Engine.Ui;
using Game.Match.Flow;

namespace Game.Screens.Hud;

/// <summary>The data on the card of a winner.</summary>
/// <param name="Points">The points for the team; none outside of deathmatches.</param>
public sealed record WinnerCard(MatchFinishedPlayerStruct Player, bool IsMvp, bool IsLocalPlayer, long? Points = null)
{
    public string Score => Points is { } points ? Localize("match_points", points) : "";

    public string Name => Player.IsGuard ? Localize("char_details_guard_name") : Player.PlayerName ?? "";

    /// <summary>The id for a friend request; empty if none can be sent.</summary>
    public string StrangerId { get; init; } = "";

    /// <summary>Whether this card explains friend requests. Only one does.</summary>
    public bool IsFirstStranger { get; init; }
}

/// <summary>The card of a winner, with name and results.</summary>
public sealed partial class CharKillsCountView : UiBehaviour
{
    private const float SecondsToMvp = 2.8f;
    private const float SecondsToShow = 0.3f;

    [Field] private Color _colorTextLocalPlayer = Color.White;
    [Field] private Color _colorTextDefault = Color.White;
    [Part] private CanvasGroup _iconMvp = null!;

    [Bind] public partial WinnerCard? Winner { get; set; }

    [Bind] public Color NameColor => Winner is { IsLocalPlayer: true } ? _colorTextLocalPlayer : _colorTextDefault;

    /// <summary>Shows the MVP badge, some time after the winners.</summary>
    public void ShowIconMVP()
    {
        _iconMvp.Alpha = 0;
        _iconMvp.TweenFade(1, SecondsToShow).Delay(SecondsToMvp);
    }

    protected override void OnEnable() => ShowIconMVP();
}
