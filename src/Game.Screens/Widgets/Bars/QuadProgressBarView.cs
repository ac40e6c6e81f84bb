/*
 * Builds a bar with one mark per step, copied from a hidden template, and fills it up to the last
 * completed step. Setup rebuilds marks, width and fill at once, while AnimateFill moves the fill
 * and recolours the marks that Setup made, so it needs a Setup with the same number of steps
 * first. Both stop running tweens before they begin and take the fill from GetProgress.
 */
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A bar whose length depends on its number of steps.</summary>
public sealed partial class QuadProgressBarView : UiBehaviour
{
    /// <summary>Share of the filling time after which the marks change, from 0 to 1.</summary>
    private const float QuadDelayShare = 0.25f;

    private readonly List<QuadView> _quads = [];
    private Tween _filling;
    private Tween _marking;

    [Part] private QuadView _quadView = null!;
    [Part] private Image _fill = null!;

    [Field] public float PaddingBetweenQuads { get; set; } = 218;
    [Field] public float PaddingRight { get; set; }

    public IReadOnlyList<QuadView> Quads => _quads;

    public void Setup(int completedSteps, int totalSteps)
    {
        Clear();
        RectTransform.SetSize(Axis.Horizontal, GetProgressBarWidth(totalSteps));
        for (var i = 0; i < totalSteps; i++)
        {
            var quad = _quadView.SceneObject.Instantiate(_quadView.Transform.Parent!.SceneObject).GetComponent<QuadView>()!;
            quad.SceneObject.SetActive(true);
            quad.RectTransform.SetPlace(Axis.Horizontal, 0, i * PaddingBetweenQuads, quad.RectTransform.SizeDelta.X);
            _quads.Add(quad);
        }

        Mark(completedSteps);
        _fill.FillAmount = GetProgress(completedSteps, totalSteps);
    }

    /// <param name="onUpdateQuad">Called when the marks have changed, before the bar is completely filled.</param>
    public void AnimateFill(int completedSteps, int totalSteps, float duration, Action? onComplete = null, Action? onUpdateQuad = null, Ease ease = Ease.Linear)
    {
        StopFillAnimation();
        var target = GetProgress(completedSteps, totalSteps);
        _filling = _fill.TweenFill(target, duration).Ease(ease).For(this).OnComplete(() => onComplete?.Invoke());
        // A fill of 2 s changes the marks after 0.5 s; with a target of 0 they change without that
        // delay.
        _marking = Tween.After(target > 0 ? duration * QuadDelayShare : 0, () =>
        {
            Mark(completedSteps);
            onUpdateQuad?.Invoke();
        }).For(this);
    }

    public void StopFillAnimation()
    {
        _filling.Kill();
        _marking.Kill();
    }

    public void Clear()
    {
        StopFillAnimation();
        foreach (var quad in _quads)
            quad.SceneObject.Destroy();

        _quads.Clear();
    }

    /// <summary>The share of the bar that is filled when it ends at the last completed step, from 0 to 1.</summary>
    public float GetProgress(int completedSteps, int totalSteps)
    {
        // The first mark sits at the left end, so completed steps cover one gap fewer: 3 of 5
        // gives 2 / 4 = 0.5. The lower limits keep zero steps at 0 and avoid a division by zero
        // for a single step.
        var done = (float)Math.Max(completedSteps - 1, 0) / Math.Max(totalSteps - 1, 1);
        // Right padding makes the bar longer than its marks, so the share shrinks: with a padding
        // of 218 and 5 steps the width is 1090, and 0.5 becomes 0.4.
        if (completedSteps <= totalSteps && PaddingRight != 0)
            done *= 1 - PaddingRight / GetProgressBarWidth(totalSteps);

        return MathF.Min(done, 1);
    }

    public float GetProgressBarWidth(int totalSteps) => PaddingRight + (totalSteps - 1) * PaddingBetweenQuads;

    protected override void Awake() => _quadView.SceneObject.SetActive(false);

    private void Mark(int completedSteps)
    {
        for (var i = 0; i < _quads.Count; i++)
            _quads[i].State = i < completedSteps ? QuadViewState.CompleteNow : QuadViewState.NeverCompleted;
    }
}
