/*
 * Repeats a reward animation for as long as the sheet's routine runs: Start launches Show, which
 * sends each amount from the chest to the counter's icon and plays the addition at the first hit.
 */
using Engine.Ui;
using Game.Platform.Tweens;

namespace Thicket.Samples;

/// <summary>Lets rewards of growing worth fly to their counter.</summary>
internal sealed partial class RewardSheet : UiBehaviour
{
    /// <summary>
    /// Seconds between flights. Must outlast the time to the first hit, because the callbacks read
    /// amount when called, and it grows after the pause: 5, 60, 720.
    /// </summary>
    private const float Pause = 4;

    [Part] private UITween_Add_Currency_Formated _coins = null!;
    [Part] private CurrenciesToTargetAnimator _flight = null!;
    [Part] private RectTransform _chest = null!;

    protected override void Start() => StartRoutine(Show());

    private IEnumerator<Wait> Show()
    {
        for (var amount = 5; ; amount *= 12)
        {
            _flight.Setup(_flight.Effect.Sprite!, (RectTransform)_coins.Transform.FindDeep("icon")!, () => amount, onFirstHit: () => _coins.PlayAdd(amount));
            _flight.SetOrigin(_chest);
            _flight.Play();
            yield return Wait.Seconds(Pause);
        }
    }
}
