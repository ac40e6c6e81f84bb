using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Hud;

/// <summary>A place for one star, which appears there or flies in from another place.</summary>
public sealed partial class StarsAnimated : UiBehaviour
{
    private const float SmallStar = 0.2f;

    [Part] private CanvasGroup _starImage = null!;

    /// <summary>How long a star takes to appear, in seconds.</summary>
    [Field] public float FillDuration { get; private set; } = 0.35f;

    [Field] private float _flightDuration = 0.45f;

    private RectTransform Star => (RectTransform)_starImage.Transform;

    public void DoFillAnim(float delay, Action? onComplete = null)
    {
        Prepare(alpha: 0);
        Star.LocalScale = new Vector3(SmallStar);
        _starImage.TweenFade(1, FillDuration / 2).Delay(delay);
        Star.TweenScale(1, FillDuration).Delay(delay).Ease(Ease.OutBack).OnComplete(() => Finish(onComplete));
    }

    /// <summary>Lets the star of another place fly to this one.</summary>
    /// <param name="useTranslateX">Whether it moves in a straight line, without an arc.</param>
    public void DoComeFrom(StarsAnimated from, float delay, Action? onComplete, bool useTranslateX)
    {
        Prepare(alpha: 1);
        Star.Position = from.Transform.Position;
        Star.TweenAnchoredMove(Vector2.Zero, _flightDuration).Delay(delay).Ease(useTranslateX ? Ease.InOutQuad : Ease.InOutBack)
            .OnStart(PlayMovingSound)
            .OnComplete(() => Finish(onComplete));
    }

    public void SetFilled()
    {
        Prepare(alpha: 1);
        (Star.AnchoredPosition, Star.LocalScale) = (Vector2.Zero, Vector3.One);
    }

    public void SetAlpha(float alpha) => _starImage.Alpha = alpha;

    public void PlayMovingSound() => SoundsManager.Play(SoundType.StarArriving, SceneObject);

    public void PlayPlacementSound() => SoundsManager.Play(SoundType.StarPlacement, SceneObject);

    private void Prepare(float alpha)
    {
        Tween.Kill(Star);
        Tween.Kill(_starImage);
        _starImage.SceneObject.SetActive(true);
        _starImage.Alpha = alpha;
    }

    private void Finish(Action? onComplete)
    {
        PlayPlacementSound();
        onComplete?.Invoke();
    }
}
