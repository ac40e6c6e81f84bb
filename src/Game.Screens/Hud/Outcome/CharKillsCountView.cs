using Engine.Ui;
using Game.Match.Flow;

namespace Game.Screens.Hud;

/// <summary>A winner as his card tells of him.</summary>
/// <param name="Points">What he has earned for his team; none where nobody fights for points.</param>
public sealed record WinnerCard(MatchFinishedPlayerStruct Player, bool IsMvp, bool IsLocalPlayer, long? Points = null)
{
    public string Score => Points is { } points ? Localize("match_points", points) : "";

    public string Name => Player.IsGuard ? Localize("char_details_guard_name") : Player.PlayerName ?? "";

    /// <summary>Whom the player could ask to be his friend; empty for nobody.</summary>
    public string StrangerId { get; init; } = "";

    /// <summary>One card explains how to make friends.</summary>
    public bool IsFirstStranger { get; init; }
}

/// <summary>The card of one winner: who he is, and what he has done.</summary>
public sealed partial class CharKillsCountView : UiBehaviour
{
    private const float SecondsToMvp = 2.8f;
    private const float SecondsToShow = 0.3f;

    [Field] private Color _colorTextLocalPlayer = Color.White;
    [Field] private Color _colorTextDefault = Color.White;
    [Part] private CanvasGroup _iconMvp = null!;

    [Bind] public partial WinnerCard? Winner { get; set; }

    [Bind] public Color NameColor => Winner is { IsLocalPlayer: true } ? _colorTextLocalPlayer : _colorTextDefault;

    /// <summary>The badge comes once everybody has looked at the winners.</summary>
    public void ShowIconMVP()
    {
        _iconMvp.Alpha = 0;
        _iconMvp.TweenFade(1, SecondsToShow).Delay(SecondsToMvp);
    }

    protected override void OnEnable() => ShowIconMVP();
}
