/*
 * Animates one card through its stages: a new model hides it, Deal lets it fly in face down, and
 * TurnOver reveals it. The tweens are tied to this view, so a single kill ends them before the
 * next stage sets the same position and scale.
 */
using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Collections;

/// <summary>A card that lies face down until it is turned over, and then shows its place in the album.</summary>
public sealed partial class PackCardView : UiBehaviour
{
    private const float FlySeconds = 0.32f, HalfTurnSeconds = 0.12f, SuspenseSeconds = 0.5f;
    private const float FliesFrom = -420;

    [Part] private RectTransform _card = null!;
    [Part] private SceneObject _back = null!;
    [Part] private SceneObject _front = null!;
    [Part] private CanvasGroup _place = null!;

    [Bind] public partial PackCard? Model { get; set; }

    public void Deal(float delay)
    {
        Hide();
        _card.TweenAnchoredMove(_card.AnchoredPosition with { Y = 0 }, FlySeconds).Ease(Ease.OutBack, 1.2f).Delay(delay).For(this);
        _card.TweenScale(1, FlySeconds).Ease(Ease.OutBack, 1.2f).Delay(delay).For(this);
    }

    /// <param name="isSpecial">Whether the card trembles first.</param>
    /// <returns>Seconds until the card is visible.</returns>
    public float TurnOver(bool isSpecial)
    {
        // Completes a deal that is still in flight, so the card turns at its final place and full
        // size.
        Tween.Kill(this, complete: true);
        var delay = isSpecial ? SuspenseSeconds : 0;
        if (isSpecial)
        {
            SoundsManager.Play(SoundType.ChestRattle, SceneObject);
            _card.ShakeAngles(new Vector3(0, 0, 7), SuspenseSeconds, fadeOut: false).For(this);
        }

        // The card is squeezed to almost no width, swaps its faces while it is too thin for the
        // change to be seen, and then widens again.
        Tween.Sequence().For(this)
            .AppendPause(delay)
            .Append(_card.TweenScale(new Vector3(0.01f, 1.06f, 1), HalfTurnSeconds).Ease(Ease.InSine))
            .Append(() =>
            {
                Show(isOpen: true);
                SoundsManager.Play(isSpecial ? SoundType.OpenChestPrizeReveal : SoundType.ChestRewardFlash, SceneObject);
            })
            .Append(_card.TweenScale(1, HalfTurnSeconds * 2).Ease(Ease.OutBack, 2));
        // Starts when the card has finished widening: 0.36 seconds after the delay.
        _place.TweenFade(1, 0.2f).Delay(delay + HalfTurnSeconds * 3).For(this);
        // Gives 0.24 seconds for a plain card and 0.74 for a special one. The faces have swapped
        // by then, but the card is still widening.
        return delay + HalfTurnSeconds * 2;
    }

    /// <summary>Hides a new card until it is dealt.</summary>
    partial void OnModelChanged() => Hide();

    private void Hide()
    {
        // Without this, tweens from an earlier deal or turn would go on changing the card after
        // its reset.
        Tween.Kill(this);
        Show(isOpen: false);
        _place.Alpha = 0;
        _card.AnchoredPosition = _card.AnchoredPosition with { Y = FliesFrom };
        _card.LocalScale = new Vector3(0.01f);
    }

    private void Show(bool isOpen)
    {
        _back.SetActive(!isOpen);
        _front.SetActive(isOpen);
    }
}
