/*
 * Checks when TouchScale resizes controls on a large screen: for touch but not for the mouse, and
 * not while a finger is down. Each test sets the input state first, then lets Show create the
 * controls and run frames, since the scale follows from both.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class TouchScaleTests : RuntimeTest
{
    private readonly InputState _input;

    public TouchScaleTests()
    {
        _input = Runtime.Get<InputState>();
        Runtime.Get<Screen>().Resize(2048, 1536, 250);
    }

    /// <summary>The player has used a finger in the menus, so that the match begins with the controls for touch.</summary>
    [Fact]
    public void Controls_fit_a_large_screen_before_the_first_touch_of_a_match()
    {
        _input.IsTouchUsed = true;
        Assert.NotEqual(1, Show().LocalScale.X);
    }

    /// <summary>
    /// No touch has been used at first, so the scale is 1; it must hold through the press and
    /// change after the release.
    /// </summary>
    [Fact]
    public void Controls_stay_where_they_are_while_a_finger_holds_them()
    {
        var controls = Show();
        Assert.Equal(1, controls.LocalScale.X);
        Touch(TouchPhase.Began);
        Assert.Equal(1, controls.LocalScale.X);
        Touch(TouchPhase.Ended);
        Assert.NotEqual(1, controls.LocalScale.X);
    }

    [Fact]
    public void A_large_monitor_changes_nothing_for_the_mouse()
    {
        _input.IsTouchUsed = true;
        // Comes after the touch flag, because the mouse has to be the latest device used.
        _input.SetMousePosition(Vector2.One);
        Assert.Equal(1, Show().LocalScale.X);
    }

    private RectTransform Show()
    {
        var controls = new SceneObject("Controls").AddComponent<TouchScale>().RectTransform;
        Step();
        return controls;
    }

    private void Touch(TouchPhase phase)
    {
        _input.SetTouch(1, phase, Vector2.One);
        Step();
    }

    private void Step()
    {
        Runtime.Frame(1 / 60.0);
        Runtime.Frame(1 / 60.0);
    }
}
