using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Updates the top bar and the clock. A deathmatch has other counters than a survival match.</summary>
public sealed partial class MatchCounters : Behaviour
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    [Field] private GameplayView _view = null!;
    [Field] private TopBarGameInfo _topBar = null!;
    [Field] private DeathmatchGameplayInfo _deathmatchInfo = null!;
    [Field] private GameplayTimerView _timer = null!;

    private bool _hasBegun;
    private bool _isDeathmatch;

    protected override void Start() => MainPlayer?.AddStartHandler(StartDeathmatch);

    protected override void OnDestroy() => MainPlayer?.RemoveStartHandler(StartDeathmatch);

    protected override void Update()
    {
        if (!Core.Exists() || !GameCore.Enabled || GameCore.MatchReferee is not { State: MatchState.Running } referee)
            return;

        if (!_hasBegun)
            Begin();

        if (_isDeathmatch)
            _timer.UpdateCurrentTime(DeathMatchBehaviour.MatchRemainingTicks);
        else
            _topBar.SetTime(referee.SecondsSinceMatchStarted);
    }

    /// <summary>Sets up the counters. Runs also for a player who rejoins a running match.</summary>
    private void Begin()
    {
        _hasBegun = true;
        _isDeathmatch = Core is { CurrentRuleset: RulesetDataTDM };
        var counts = !_isDeathmatch && _view.BringsPrizes;
        (_topBar.ShowsKills, _topBar.ShowsStars, _topBar.ShowsTrophies) = (!_isDeathmatch, counts, counts);
        _topBar.ShowsTime = _topBar.ShowsPlayersAlive = !_isDeathmatch;
        StartDeathmatch();
    }

    /// <summary>
    /// Shows the counters of a deathmatch. Called when the match starts and when the player arrives, since either can happen first.
    /// </summary>
    private void StartDeathmatch()
    {
        if (!_isDeathmatch || MainPlayer is not { IsLocal: true, Behaviour: { } player } || _timer.SceneObject.ActiveSelf)
            return;

        _deathmatchInfo.Initialize(player);
        _deathmatchInfo.SetActive(true);
        _timer.SceneObject.SetActive(true);
        _timer.ResetTimer((int)DeathMatchBehaviour.RulesetDataTdm!.MatchDuration);
    }
}
