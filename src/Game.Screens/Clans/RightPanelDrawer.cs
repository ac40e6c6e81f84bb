using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>
/// Drawer: its content slides in from the right edge over the screen: <c>&lt;RightPanelDrawer icon="friends" label="{Online}"&gt;</c>.
/// </summary>
public sealed partial class RightPanelDrawer : UiBehaviour, IOpened
{
    private const float SecondsToCome = 0.35f;
    private const float SecondsToLeave = 0.2f;

    [Part] private RectTransform _drawer = null!;

    [Bind] public partial Sprite? Icon { get; set; }

    /// <summary>The text on the tab that opens the drawer.</summary>
    [Bind] public partial string Label { get; set; } = "";

    [Bind] public partial bool IsOpen { get; private set; }

    private Vector2 Place => IsOpen ? Vector2.Zero : new Vector2(_drawer.Size.X, 0);

    void IOpened.Close() => Toggle();

    [Handler]
    public void Toggle()
    {
        IsOpen = !IsOpen;
        Tween.Kill(_drawer);
        _drawer.SceneObject.SetActive(true);
        var motion = _drawer.TweenAnchoredMove(Place, IsOpen ? SecondsToCome : SecondsToLeave).Ease(IsOpen ? Ease.OutCubic : Ease.InSine);
        if (!IsOpen)
            motion.OnComplete(Hide);
    }

    protected override void Awake() => Hide();

    private void Hide()
    {
        _drawer.AnchoredPosition = Place;
        _drawer.SceneObject.SetActive(false);
    }
}
