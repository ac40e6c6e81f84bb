using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Tutorials;

/// <summary>A lesson that the lion gives a new player.</summary>
public abstract partial class BaseTutorialContextualTip : MatchLesson
{
    /// <summary>Seconds between the moment when a tip becomes useful and the tip; a random value between these two.</summary>
    private const float ShortestDelay = 0.3f, LongestDelay = 0.5f;

    [Field] private bool _hasMaxAmountOfTips;
    [Field] private float _maxAmountOfTips;

    private float _delay;

    [Field] public bool ShouldHideDialogAfterDelay { get; private set; } = true;

    /// <summary>Whether the tip has a duration of its own, in place of the usual one.</summary>
    [Field] public bool HasHideDialogCustomDelay { get; private set; }

    /// <summary>The tip's own duration in seconds.</summary>
    [Field] public float HideDialogCustomDelay { get; private set; } = 2;

    public sealed override LessonPlace Place => LessonPlace.Lion;

    public sealed override float Seconds => HasHideDialogCustomDelay ? HideDialogCustomDelay : GameCore.Config.Find<TutorialContextualTips>()!.HideDialogDelay;

    public sealed override bool IsLasting => !ShouldHideDialogAfterDelay;

    public sealed override float SecondsBetweenLooks => _delay;

    /// <summary>Whether the tip is useful now, and was not shown too often yet.</summary>
    public sealed override bool IsReadyToShow => (!_hasMaxAmountOfTips || TimesTold < _maxAmountOfTips) && IsAvailable;

    /// <summary>Whether the tip is useful now.</summary>
    protected abstract bool IsAvailable { get; }

    protected SceneObject Player { get; private set; } = null!;

    protected RedZoneHolder RedZoneHolder { get; private set; } = null!;

    /// <summary>Resets the tip for a new match.</summary>
    public override void Setup(SceneObject player, RedZoneHolder redZoneHolder)
    {
        Player = player;
        RedZoneHolder = redZoneHolder;
        TimesTold = TimesInterrupted = 0;
        _delay = Runtime.Current.Random.Range(ShortestDelay, LongestDelay);
    }
}
