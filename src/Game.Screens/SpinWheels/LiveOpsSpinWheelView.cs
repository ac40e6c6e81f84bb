using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.SpinWheels;

/// <summary>Places the prize wheel according to the window: between the player's animal and the button, or above them in portrait windows.</summary>
public sealed partial class LiveOpsSpinWheelView : FramedView, IShapeObserver
{
    /// <summary>The glow behind the wheel.</summary>
    [Part] private RectTransform _glow = null!;

    [Part] private RectTransform _friend = null!;
    [Part] private RectTransform _offer = null!;

    [Part] public PrizeWheel Wheel { get; private set; } = null!;

    public void OnShapeChanged()
    {
        // The shape is reported before the template's parts are connected.
        if (!Wheel.Exists())
            return;

        var isUpright = RectTransform.Size.Y > RectTransform.Size.X;
        var (side, top, bottom) = isUpright ? (60, 220, 1400) : (590, 128, 22);
        foreach (var part in (RectTransform[])[Wheel.RectTransform, _glow])
            (part.AnchorMin, part.AnchorMax, part.OffsetMin, part.OffsetMax) = (Vector2.Zero, Vector2.One, new Vector2(side, bottom), new Vector2(-side, -top));

        (_glow.LocalScale, _friend.LocalScale, _offer.LocalScale) = isUpright ? (new Vector3(1.8f), new Vector3(1.7f), new Vector3(2.2f)) : (Vector3.One, Vector3.One, new Vector3(1.25f));
    }

    protected override void Awake()
    {
        base.Awake();
        OnShapeChanged();
    }
}
