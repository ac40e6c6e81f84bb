/*
 * Shows the player's own score beside that of the best other team, and enlarges the bar of the
 * leader. Initialize has to come first, since it finds the score rules and the player's team on
 * which the rest depends. SetActive then subscribes to score changes, and each change redraws both
 * bars from the rules' totals.
 */
using Engine.Ui;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Screens.Hud;

/// <summary>The scores of both teams in a deathmatch.</summary>
public sealed partial class DeathmatchGameplayInfo : UiBehaviour
{
    [Dependency] private partial GameCore? Core { get; }

    private const float LeaderScale = 1.12f;
    private const float SecondsToGrow = 0.25f;

    [Part] private ScoreBarView _playerScoreBar = null!;
    [Part] private ScoreBarView _enemyScoreBar = null!;

    private ScoreVictoryRules? _gameRules;
    private byte _currentPlayerTeamId;

    public void Initialize(PlayerController currentPlayer)
    {
        _gameRules = Core.Exists() ? Core.CurrentRuleset.RulesCollection?.GetRulesComponent<ScoreVictoryRules>() : null;
        if (!_gameRules.Exists())
        {
            Log.Error("[TDM] ScoreVictoryRules not found, unable to initialize gameplay info.");
            return;
        }

        _currentPlayerTeamId = GameCore.TeamManager!.GetTeamId(currentPlayer.NetId);
        _playerScoreBar.Initialize(_gameRules.PointsToEnd);
        _enemyScoreBar.Initialize(_gameRules.PointsToEnd);
        OnScoreUpdate();
    }

    public void SetActive(bool isActive)
    {
        if (!_gameRules.Exists())
        {
            Log.Error("[TDM] Missing reference for Game Rules. Perhaps you forgot to Initialize the Deathmatch HUD before activating it?");
            return;
        }

        // Removing the handler first keeps it subscribed only once if this is activated
        // repeatedly; removing an absent handler does nothing.
        _gameRules.OnScoreUpdate -= OnScoreUpdate;
        if (!isActive)
            return;

        SceneObject.SetActive(true);
        _gameRules.OnScoreUpdate += OnScoreUpdate;
    }

    /// <summary>Shows the scores, and highlights the leading team.</summary>
    public void OnScoreUpdate()
    {
        // A team without an entry counts as 0. For own team 2 and points of 5, 7 and 6 for teams
        // 1, 2 and 3, own becomes 7 and enemy 6.
        var (own, enemy) = (0L, 0L);
        foreach (var (team, points) in _gameRules!.TeamPointsById)
        {
            if (team == _currentPlayerTeamId)
                own = points;
            else
                enemy = Math.Max(enemy, points);
        }

        _playerScoreBar.UpdateScore(own);
        _enemyScoreBar.UpdateScore(enemy);
        // Both comparisons are strict, so a tie returns both bars to normal size.
        Grow(_playerScoreBar, own > enemy);
        Grow(_enemyScoreBar, enemy > own);
        // No sound at 0:0, such as when Initialize draws the bars before anyone has scored.
        if (own > 0 || enemy > 0)
            SoundsManager.Play(SoundType.WinningTeamFeedback, SceneObject);
    }

    protected override void OnDestroy()
    {
        if (_gameRules.Exists())
            _gameRules.OnScoreUpdate -= OnScoreUpdate;
    }

    private static void Grow(ScoreBarView bar, bool isLeading)
    {
        // Ends a tween still running from the last score, which would otherwise compete for the
        // same scale.
        Tween.Kill(bar.RectTransform);
        bar.RectTransform.TweenScale(isLeading ? LeaderScale : 1, SecondsToGrow).Ease(Ease.OutBack);
    }
}
