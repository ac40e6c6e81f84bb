using Engine.Ui;
using Game.Match.Cameras;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Texts;

namespace Game.Screens.Hud;

/// <summary>Tells a player how the match went for him, lets him watch the others once he is out, and shows who has won.</summary>
public sealed partial class MatchOutcomeView : UiBehaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    [Dependency] private partial MatchExit? Exit { get; }

    /// <summary>Whom the dead player watches; empty while he lives.</summary>
    [Bind] public partial string Watched { get; set; } = "";

    /// <summary>What the player's own place was.</summary>
    [Bind] public partial string Place { get; set; } = "";

    /// <summary>Who has won; empty until the end.</summary>
    [Bind] public partial string Winners { get; set; } = "";

    [Bind] public partial string Verdict { get; set; } = "";

    /// <summary>The player is out and the others still fight; once that is over, there is nobody else to watch.</summary>
    [Bind] public bool IsWatching => Watched.Length > 0 && Winners.Length == 0;

    /// <summary>The player is out, or all is over, and there is another match to go to.</summary>
    [Bind] public bool CanLeave => Exit != null && (Watched.Length > 0 || Winners.Length > 0);

    public void OnMatchEnded(MatchEndedStruct data, bool isServer) =>
        Place = LocalizationManager.GetLocalizedString("match_place", data.RankPosition, data.Kills);

    public void OnMatchFinished(MatchFinishedStruct data)
    {
        var winners = data.Winners ?? [];
        var own = MainPlayer is { Behaviour: var player } && player.Exists() && string.IsNullOrEmpty(Watched) ? player.Profile?.PlayerId : null;
        Verdict = LocalizationManager.GetLocalizedString(
            data.IsDraw || winners.Length == 0 ? "match_draw" : winners.Any(winner => winner.PlayerId == own) ? "match_won" : "match_over");
        Winners = winners.Length == 0 ? Verdict : string.Join("  ", winners.Select(static winner => winner.PlayerName));
        var camera = GameplayCameraController.Main;
        if (camera.Exists())
            camera.SetMatchWinners(winners);
    }

    protected override void Start()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);
    }

    protected override void OnDestroy()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    protected override void Update()
    {
        var spectator = MainPlayer?.SpectatorHolder.Behaviour;
        Watched = spectator.Exists() && spectator.TargetObj.Exists() && spectator.TargetObj.GetComponent<PlayerController>() is { } player
            ? player.GetLocalizedName() ?? ""
            : "";
    }

    [Handler] private void Leave() => Exit?.Leave();
    [Handler] private void WatchPrevious() => MainPlayer?.SpectatorHolder.ChangePlayer(isPrevious: true);
    [Handler] private void WatchNext() => MainPlayer?.SpectatorHolder.ChangePlayer(isPrevious: false);
}
