using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Ads;

public sealed partial class AdsPopupView : PopupView
{
    [Part] private RectTransform _road = null!;

    /// <summary>Where a step stands on the screen; the whole road if the step is not in view.</summary>
    public RectTransform FindStep(AdsStep? step) =>
        Array.Find(_road.GetComponentsInChildren<Bindings>(), row => step != null && row.Source is AdsStep shown && shown.Index == step.Index) is var found && found.Exists() ? (RectTransform)found.Transform : _road;
}
