using Engine.Ui;
using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>The announcement at the beginning of a match.</summary>
public sealed partial class BattleStartView : UiBehaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }

    private const float Delay = 0.3f;
    private const float SecondsToCome = 0.35f;
    private const float SecondsToRead = 1.2f;
    private const float SecondsToLeave = 0.3f;

    /// <summary>Time at the beginning of a match in which the lobby and this call cover what else there is to read.</summary>
    private const int TicksOfStart = 2 * GameConstants.TicksPerSecond;

    [Part] private CanvasGroup _call = null!;

    /// <summary>Whether the match has begun, and players can read other texts.</summary>
    public static bool IsOver => GameCore.Enabled && GameCore.MatchReferee is { TicksSinceMatchStarted: >= TicksOfStart };

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
        if (isServer || newState != MatchState.Running)
            return;

        _call.SceneObject.SetActive(true);
        _call.Alpha = 0;
        _call.Transform.LocalScale = new System.Numerics.Vector3(2);
        _call.Transform.TweenScale(1, SecondsToCome).Delay(Delay).Ease(Ease.OutBack);
        Tween.Sequence()
            .AppendPause(Delay)
            .Append(_call.TweenFade(1, SecondsToCome))
            .AppendPause(SecondsToRead)
            .Append(_call.TweenFade(0, SecondsToLeave))
            .OnComplete(() => _call.SceneObject.SetActive(false))
            .For(this);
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
}
