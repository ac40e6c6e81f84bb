using System.Numerics;
using Engine.Ui;
using Game.Platform.Objects;

namespace Game.Screens.Widgets;

/// <summary>A bubble with a reward over a step of a bar. It is large at first and shrinks after some seconds.</summary>
public sealed partial class PrizeView : UiBehaviour
{
    private const float LargeSeconds = 5;
    private const float ShrinkSeconds = 0.5f;

    /// <summary>Seconds after which the shrinking bubble is replaced by the small one, which has the same size then.</summary>
    private const float TurnSeconds = 0.4f;

    private const float Reach = 100;

    [Part] private RectTransform _largeView = null!;
    [Part] private RectTransform _smallView = null!;

    private Routine _waiting;
    private Tween _shrinking;

    [Bind] public partial Sprite? Reward { get; set; }

    public bool IsLarge { get; private set; }

    /// <param name="quadLocalX">The distance of the step from the bar's left end, so that the large bubble does not reach beyond it.</param>
    public void Setup(bool shouldShow, Sprite? reward, RectTransform parent, float quadLocalX, bool canChangeToLarge)
    {
        SceneObject.SetActive(shouldShow);
        if (!shouldShow)
            return;

        Transform.SetParent(parent, keepWorldPose: false);
        Transform.LocalPosition = Vector3.Zero;
        Reward = reward;
        Show(canChangeToLarge, quadLocalX);
        _waiting.Stop();
        if (canChangeToLarge)
            _waiting = StartRoutine(WaitToScale());
    }

    public void ChangeToLarge(float quadLocalX) => Show(isLarge: true, quadLocalX);

    public void ChangeToSmall()
    {
        if (!IsLarge)
            return;

        IsLarge = false;
        _shrinking.Kill();
        _shrinking = Tween.Sequence()
            .Append(_largeView.TweenScale(new Vector3(_smallView.Size / _largeView.Size, 1), ShrinkSeconds).Ease(Ease.OutSine))
            .Insert(0, _largeView.TweenAnchoredMove(new Vector2(0, _largeView.AnchoredPosition.Y), TurnSeconds))
            .Insert(TurnSeconds, GroupOf(_largeView).TweenFade(0, 0.15f))
            .Insert(TurnSeconds, GroupOf(_smallView).TweenFade(1, 0.1f))
            .For(this);
    }

    protected override void OnDisable() => _shrinking.Kill();

    private void Show(bool isLarge, float quadLocalX)
    {
        _shrinking.Kill();
        IsLarge = isLarge;
        _largeView.LocalScale = Vector3.One;
        (GroupOf(_largeView).Alpha, GroupOf(_smallView).Alpha) = isLarge ? (1, 0) : (0, 1);
        _largeView.AnchoredPosition = new Vector2(MathF.Max(0, Reach - quadLocalX), _largeView.AnchoredPosition.Y);
    }

    private static CanvasGroup GroupOf(RectTransform bubble) => bubble.SceneObject.GetOrAddComponent<CanvasGroup>();

    private IEnumerator<Wait> WaitToScale()
    {
        yield return Wait.Seconds(LargeSeconds);
        ChangeToSmall();
    }
}
