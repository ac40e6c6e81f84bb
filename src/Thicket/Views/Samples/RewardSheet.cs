/*
 * Sends coins and gems from a chest to their counters every four seconds, in an endless routine
 * begun by Start.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Lets rewards fly to their counters repeatedly.</summary>
internal sealed partial class RewardSheet : UiBehaviour
{
    private const float Pause = 4;

    [Part] private CurrencyView _coins = null!;
    [Part] private CurrencyView _gems = null!;
    [Part] private RectTransform _chest = null!;

    protected override void Start() => StartRoutine(Show());

    private IEnumerator<Wait> Show()
    {
        while (true)
        {
            Earn(_coins, 3000);
            Earn(_gems, 8);
            yield return Wait.Seconds(Pause);
        }
    }

    /// <summary>
    /// The counter rises only when the view calls back, not when the flight begins. It is not reset
    /// between rounds, so the amounts keep growing.
    /// </summary>
    private void Earn(CurrencyView counter, int amount) => counter.Earn(_chest.Position, amount, () => counter.Amount += amount);
}
