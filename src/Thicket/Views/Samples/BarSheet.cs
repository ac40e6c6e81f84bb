/*
 * Feeds fixed sample values to three progress bars once, when the sheet starts, calling Setup on
 * each bar before it gets a prize or an animation.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Sets up the progress bars that need code.</summary>
internal sealed partial class BarSheet : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Part] private SimpleTrophyRoadView _road = null!;
    [Part] private LiveOpsEventProgressionPanelProgressBar _event = null!;
    [Part] private QuadProgressBarView _steps = null!;

    protected override void Start()
    {
        _road.Setup(5, 0.45f, 0.7f);
        _road.SetPrize(hasPrize: true, 3, Assets.Load<Sprite>("chest"), canUseLargeVersion: true);
        _event.Setup(4, 0.5f, 0.5f);
        _event.SetPrize(hasPrize: true, 4, Assets.Load<Sprite>("gem"), canUseLargeVersion: false);
        // The bar is set up with 1 and 5 before the animation is given 3 and 5.
        _steps.Setup(1, 5);
        _steps.AnimateFill(3, 5, 0.5f);
    }
}
