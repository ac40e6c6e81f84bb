using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>The stick for moving. Its base moves towards the finger.</summary>
public sealed partial class FloatingJoystick : Joystick, IRestingFingerHandler
{
    private const float SmallestSquaredDeflection = 1e-10f;

    /// <summary>
    /// Square of the dead zone for each unit of the stick's radius. It is a few units wide, and
    /// hardly wider on large sticks: a finger trembles as much on them as on small ones.
    /// </summary>
    private const float SquaredDeadZone = 0.1f;

    /// <summary>Replaces the base while the stick is not touched.</summary>
    [Field] private RectTransform _backgroundDisabled = null!;

    /// <summary>Size of the touchable area, as a share of the design size.</summary>
    [Field] private Vector2 _touchableArea = new(0.45f, 0.7f);

    /// <summary>The limits for the base: left, bottom, width and height, as shares of the design width.</summary>
    [Field] private Vector4 _centerBorderLimits = new(0, 0, 1, 1);

    /// <summary>A finger that rests on the stick before the match begins moves the animal as soon as it does.</summary>
    public bool TakesRestingFingers => true;

    /// <summary>Scales the drawing of the stick, but not its touchable area.</summary>
    public void ApplyScaleModifier(float scale)
    {
        ParentScale = 1;
        RectTransform.LocalScale /= scale;
        Background.LocalScale *= scale;
        _backgroundDisabled.LocalScale *= scale;
    }

    public override void ResetJoystick() => LetGo();

    protected override void Start() =>
        RectTransform.SizeDelta = _touchableArea * new Vector2(ScreenScale.DesignWidth, ScreenScale.DesignHeight);

    protected override void OnToucheBegan(Vector2 eventPosition)
    {
        ShowPressed(true);
        var home = Background.LocalPosition.AsVector2();
        var distance = eventPosition / ParentScale - home;
        if (distance.Length() > JoystickRadius)
            distance = Normalize(distance) * JoystickRadius;

        Background.LocalPosition = new Vector3(GetLimitedCenterPosition(home + distance), 0);
        UpdateHandlePosition(eventPosition);
    }

    protected override void OnToucheMoved(Vector2 eventPosition) => UpdateHandlePosition(eventPosition);

    protected override void OnToucheEnded(Vector2 eventPosition)
    {
    }

    protected override void PointerUp()
    {
        ShowPressed(false);
        base.PointerUp();
    }

    /// <param name="eventPosition">The position of the finger on the screen, in pixels.</param>
    protected override void UpdateHandlePosition(Vector2 eventPosition)
    {
        var relative = PlaceHandle(eventPosition);
        if (relative.LengthSquared() < SquaredDeadZone * JoystickRadius)
        {
            Direction = Vector2.Zero;
            Handle.AnchoredPosition = Vector2.Zero;
        }

        IsDragging = Direction.LengthSquared() >= SmallestSquaredDeflection;
        AdjustPointer(relative);
    }

    private Vector2 GetLimitedCenterPosition(Vector2 center)
    {
        var low = new Vector2(_centerBorderLimits.X, _centerBorderLimits.Y);
        var high = low + new Vector2(_centerBorderLimits.Z, _centerBorderLimits.W);
        return Vector2.Min(Vector2.Max(center, low * ScreenScale.DesignWidth), high * ScreenScale.DesignWidth);
    }

    private void ShowPressed(bool pressed)
    {
        _backgroundDisabled.SceneObject.SetActive(!pressed);
        Background.SceneObject.SetActive(pressed);
    }
}
