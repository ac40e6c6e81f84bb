using Engine.Ui;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>
/// Explains the state of a player who is down: the time until death, during which the team can help, or until the automatic respawn.
/// </summary>
public sealed partial class KnockDownView : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>Seconds after a fall until the card shows. The last one of a team dies within this time, and nobody can help.</summary>
    private const float SecondsToFall = 0.5f;

    /// <summary>Seconds for which the card still speaks of help after the helper has left. In a fight, helpers often step out and in again.</summary>
    private const float SecondsToMissHelp = 1;

    [Part] private SceneObject _card = null!;

    /// <summary>Elements that are hidden while the player is down and cannot use them.</summary>
    [Field] private CanvasGroup[] _useless = [];

    private double _since = double.PositiveInfinity;
    private double _helpedUntil;

    [Bind] public partial bool IsReturning { get; set; }

    [Bind] public partial int Seconds { get; set; }

    [Bind] public partial bool IsHelped { get; set; }

    /// <summary>The state of the knocked-down player, from 0 for death to 1 for getting up.</summary>
    [Bind] public partial float Share { get; set; }

    protected override void Update()
    {
        var health = MainPlayer is { IsLocal: true, Behaviour: var player } && player.Exists() ? player.GetComponent<HealthController>() : null;
        IsReturning = health.Exists() && health.AwaitingRespawn;
        var revival = health.Exists() && health.IsOnGround ? health.GetComponent<RevivalController>() : null;

        // A player whose team has just won does not need help any more.
        var isDown = revival.Exists() && revival.IsBleeding && GameCore.MatchReferee is { State: MatchState.Running };
        var now = Runtime.Current.Time.Now;
        _since = isDown ? Math.Min(_since, now) : double.PositiveInfinity;
        _card.SetActive(now >= _since + SecondsToFall);

        // Without a player, they stay as they are: hidden between the own death and the next player to watch.
        if (health.Exists())
        {
            foreach (var control in _useless)
                control.Alpha = health.IsDead() ? 0 : 1;
        }

        if (!isDown)
            return;

        if (revival!.IsHealing)
            _helpedUntil = now + SecondsToMissHelp;

        (IsHelped, Share) = (now < _helpedUntil, revival.RevivePercentage);
        Seconds = (revival.TicksLeft + GameConstants.TicksPerSecond - 1) / GameConstants.TicksPerSecond;
    }
}
