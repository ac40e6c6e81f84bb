using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Keeps controls within reach of a thumb on large screens that are played with fingers, and out of the way of a mouse.</summary>
public sealed partial class TouchScale : UiBehaviour
{
    [Dependency] private static partial Screen Screen { get; }
    [Dependency] private partial InputState Input { get; }

    /// <summary>The width in inches that the controls are designed for.</summary>
    private const float DesignWidth = 5.319f;

    private const float LargeDiagonal = 10;
    private const float Growth = 0.1f;

    /// <summary>Whoever has keys only looks at the controls, and wants to see what lies behind them.</summary>
    [Field] private float _mouseScale = 1;

    private (Vector2 Size, bool IsTouch, bool IsMouse) _scaledFor;

    /// <summary>The diagonal in inches; 1 for a screen that does not tell.</summary>
    public static float GetScreenSize() => Screen.Dpi <= 0 ? 1 : Screen.Size.Length() / Screen.Dpi;

    /// <param name="percent">How much of the larger screen the controls follow.</param>
    public static float GetScreenDifferenceScale(float percent)
    {
        var width = Screen.Width / Screen.Dpi;
        return DesignWidth / width + width / DesignWidth * percent;
    }

    protected override void Start() => Fit();

    /// <summary>Nothing moves away from under a finger.</summary>
    protected override void Update()
    {
        if (Input.Touches.IsEmpty)
            Fit();
    }

    private void Fit()
    {
        var use = (Screen.Size, Input.IsTouchUsed, Input.IsMouseUsed);
        if (use == _scaledFor)
            return;

        _scaledFor = use;
        RectTransform.LocalScale = new Vector3(Input.IsMouseUsed ? _mouseScale : Input.IsTouchUsed && GetScreenSize() > LargeDiagonal ? GetScreenDifferenceScale(Growth) : 1);
    }
}
