using System.Numerics;
using Engine.Ui;
using Game.Platform.Tweens;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>
/// The progress from one milestone to the next:
/// <c>&lt;MilestoneEventsProgressBar progress="{Progress}"/&gt;</c>. New points fill the bar in an animation.
/// </summary>
public sealed partial class MilestoneEventsProgressBar : UiBehaviour
{
    private const float ShortestFilling = 0.45f;
    private const float LongestFilling = 0.65f;
    private const float SecondsBefore = 0.3f;

    /// <summary>The smallest visible share of the bar, from 0 to 1, so that a single point among thousands shows as well.</summary>
    private const float LeastFill = 0.016f;

    [Part] private RectTransform _gain = null!;
    [Part] private UITween_ActionPlayer _prize = null!;

    private Tween _filling;

    [Field] private Color _gainedColor = Color.White;
    [Field] private Color _lostColor = Color.White;

    [Bind] public partial MilestoneProgress? Progress { get; set; }

    /// <summary>The scale of the milestones at both ends.</summary>
    [Bind] public partial Vector3 EndScale { get; set; } = Vector3.One;

    /// <summary>The share of the bar that is filled, from 0 to 1.</summary>
    [Bind] public partial float Fill { get; private set; }

    /// <summary>The share of the bar for points that the player has already seen.</summary>
    [Bind] public float SeenFill => MathF.Min(Fill, Progress == null ? 0 : GetShare(Progress.LastSeen));

    /// <summary>Whether the filling animation has ended.</summary>
    [Bind] public partial bool HasArrived { get; private set; }

    [Bind] public string Points => $"{Progress?.Points:N0}";
    [Bind] public string Needed => $"/{Progress?.Needed:N0}";
    [Bind] public string From => $"{Progress?.Index}";
    [Bind] public string To => $"{Progress?.Index + 1}";
    [Bind] public string Gain => HasArrived && Progress is { Gained: > 0 and var gained } ? $"+{gained}" : "";
    [Bind] public Reward? Prize => Progress?.Prize;
    [Bind] public bool AreLost => Progress is { AreLost: true };
    [Bind] public Color LabelColor => AreLost ? _lostColor : Progress is { Gained: > 0 } ? _gainedColor : Color.White;
    [Bind] public bool IsAnnounced => HasArrived && Progress is { IsAnnounced: true, AreLost: false };

    [Bind]
    public QuadViewState StartState => Progress switch
    {
        null or { Points: 0 } => QuadViewState.NeverCompleted,
        { LastSeen: not 0 } => QuadViewState.CompleteNow,
        _ => New,
    };

    [Bind]
    public QuadViewState EndState => !HasArrived || Progress is not { } progress || progress.Points < progress.Needed ? QuadViewState.NeverCompleted
        : progress.LastSeen < progress.Points ? New
        : QuadViewState.CompleteNow;

    private QuadViewState New => AreLost ? QuadViewState.LostPoints : QuadViewState.CompletedPast;

    protected override void OnEnable() => OnProgressChanged();

    protected override void OnDisable() => _filling.Kill();

    partial void OnProgressChanged()
    {
        _filling.Kill();
        (Fill, HasArrived) = (0, false);
        if (Progress is not { } progress || !IsActiveAndEnabled)
            return;

        var share = GetShare(progress.Points);
        var delay = progress.Delay;
        if (progress.Prize != null)
        {
            _prize.PlayActionByName("showAnimation");
            delay += SecondsBefore;
        }

        _filling = Tween.Value(0, share, Math.Clamp(LongestFilling * share, ShortestFilling, LongestFilling), value => Fill = value).Delay(delay).For(this).OnComplete(() =>
        {
            _gain.SetPlace(Axis.Horizontal, share, 0, _gain.SizeDelta.X);
            HasArrived = true;
            if (progress is { Prize: not null, AreLost: true })
                _prize.PlayActionByName("hideAnimation");
        });
    }

    private float GetShare(int points) => Math.Clamp((float)points / Math.Max(1, Progress!.Needed), points > 0 ? LeastFill : 0, 1);
}
