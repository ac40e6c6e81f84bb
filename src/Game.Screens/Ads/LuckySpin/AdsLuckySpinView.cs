/*
 * Gives the lucky wheel's controller the wheel that it spins.
 */
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Ads;

public sealed partial class AdsLuckySpinView : PopupView
{
    [Part] public PrizeWheel Wheel { get; private set; } = null!;
}
