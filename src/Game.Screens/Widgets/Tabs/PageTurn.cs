using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A page that moves aside for the one before or after it: <c>&lt;Group id="page" is="PageTurn CanvasGroup"&gt;</c>.</summary>
public sealed partial class PageTurn : UiBehaviour
{
    private const float Seconds = 0.15f;
    private const float Way = 50;

    private Tween _turning;

    private CanvasGroup Group => field.Exists() ? field : field = GetComponent<CanvasGroup>()!;

    /// <param name="isBack">The page before comes, from the left.</param>
    /// <param name="show">Fills in the other page, while nothing can be seen.</param>
    public void Turn(bool isBack, Action show)
    {
        // Whoever is faster than the page sees each all the same.
        _turning.Kill(complete: true);
        var way = isBack ? -Way : Way;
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
