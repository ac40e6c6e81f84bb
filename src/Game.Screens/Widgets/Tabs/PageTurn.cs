using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Animates the change to the previous or next page: <c>&lt;Group id="page" is="PageTurn CanvasGroup"&gt;</c>.</summary>
public sealed partial class PageTurn : UiBehaviour
{
    private const float Seconds = 0.15f;
    private const float Distance = 50;

    private Tween _turning;

    private CanvasGroup Group => field.Exists() ? field : field = GetComponent<CanvasGroup>()!;

    /// <param name="isBack">Whether the previous page comes in from the left.</param>
    /// <param name="show">Sets the other page's content, while nothing is visible.</param>
    public void Turn(bool isBack, Action show)
    {
        // If the player turns pages faster than the animation, it jumps to its end, so that no page is skipped.
        _turning.Kill(complete: true);
        var way = isBack ? -Distance : Distance;
        _turning = Tween.Value(0, 1, Seconds, part => MoveAside(-way, part)).Ease(Ease.InSine).For(this).OnComplete(() =>
        {
            show();
            _turning = Tween.Value(1, 0, Seconds, part => MoveAside(way, part)).Ease(Ease.OutSine).For(this);
        });
    }

    private void MoveAside(float way, float part)
    {
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { X = way * part };
        Group.Alpha = 1 - part;
    }
}
