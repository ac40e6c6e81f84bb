using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Scales controls, so that thumbs reach them on large touch screens. For other devices they are smaller.</summary>
public sealed partial class TouchScale : UiBehaviour
{
    [Dependency] private static partial Screen Screen { get; }
    [Dependency] private partial InputState Input { get; }

    /// <summary>The screen width for which the controls are designed, in inches.</summary>
    private const float DesignWidth = 5.319f;

    private const float LargeDiagonal = 10;
    private const float Growth = 0.1f;

    /// <summary>The scale for players who do not touch the controls, which should then cover less of the match.</summary>
    [Field] private float _untouchedScale = 1;

    private (Vector2 Size, bool IsTouch) _scaledFor;

    /// <summary>The diagonal of the screen in inches; 1 if its resolution is unknown.</summary>
    public static float GetScreenSize() => Screen.Dpi <= 0 ? 1 : Screen.Size.Length() / Screen.Dpi;

    /// <param name="percent">The share of the additional width by which the controls grow, from 0 to 1.</param>
    public static float GetScreenDifferenceScale(float percent)
    {
        var width = Screen.Width / Screen.Dpi;
        return DesignWidth / width + width / DesignWidth * percent;
    }

    protected override void Start() => Fit();

    /// <summary>Waits while the screen is touched, so that no control moves away from under a finger.</summary>
    protected override void Update()
    {
        if (Input.Touches.IsEmpty)
            Fit();
    }

    private void Fit()
    {
        var use = (Screen.Size, Input.IsTouchUsed);
        if (use == _scaledFor)
            return;

        _scaledFor = use;
        RectTransform.LocalScale = new Vector3(!Input.IsTouchUsed ? _untouchedScale : GetScreenSize() > LargeDiagonal ? GetScreenDifferenceScale(Growth) : 1);
    }
}
