using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.SpinWheels;

/// <summary>Gives the wheel the room that a window leaves: between the player's animal and the button, or above them.</summary>
public sealed partial class LiveOpsSpinWheelView : FramedView, IShapeObserver
{
    /// <summary>Shines behind the wheel.</summary>
    [Part] private RectTransform _glow = null!;

    [Part] private RectTransform _friend = null!;
    [Part] private RectTransform _offer = null!;

    [Part] public PrizeWheel Wheel { get; private set; } = null!;

    public void OnShapeChanged()
    {
        // Elements learn their shape before they know each other.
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
