/*
 * Drives the on-screen sticks of GameplayView with simulated fingers, keys and a gamepad, and
 * checks the directions and events they report. The constructor loads the view and subscribes
 * handlers that write what the first weapon joystick raises as text into _raised, so a test
 * compares the whole sequence of events and notices one too many as well. After a Finger call the
 * tests look at the result at once, while after setting a key or a gamepad stick in InputState
 * they first run Frames. The sticker tests use EmojiJoystick on the same canvas and collect its
 * picks in lists of their own.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Stickers;
using Game.Screens.Hud;
using Game.Screens.Widgets;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class JoystickTests : RuntimeTest
{
    private readonly GameplayView _view;
    private readonly List<string> _raised = [];

    public JoystickTests()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _view = Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate().GetComponentInChildren<GameplayView>()!;
        var stick = _view.WeaponJoysticks[0];
        stick.OnClick += () => _raised.Add("click");
        // Adding 0 turns the negative zero that rounding a tiny negative number leaves into a
        // plain 0. Otherwise a drag to the right could read "release 1 -0" and miss the expected
        // text.
        stick.OnDragRelease += (direction, isCancelled) => _raised.Add(isCancelled ? "cancel" : FormattableString.Invariant($"release {MathF.Round(direction.X, 2) + 0} {MathF.Round(direction.Y, 2) + 0}"));
        Frames(3);
    }

    /// <summary>
    /// The numbers are two offsets in pixels from the stick's centre. A slide of 12 still counts as
    /// a tap. After 120 the player is aiming, so a return to 5 cancels the shot and does not become
    /// a click. In the third case the finger passes the right side and ends below, and only the
    /// last direction counts.
    /// </summary>
    [Theory]
    [InlineData("click", 0, 0, 12, 0)]
    [InlineData("release 1 0", 120, 0, 120, 0)]
    [InlineData("release 0 -1", 60, 0, 0, -120)]
    [InlineData("cancel", 120, 0, 5, 0)]
    public void A_tap_uses_a_weapon_and_a_drag_aims_it(string expected, float x1, float y1, float x2, float y2)
    {
        new Finger(Runtime).Drag(_view.WeaponJoysticks[0], default, new Vector2(x1, y1), new Vector2(x2, y2));
        Assert.Equal([expected], _raised);
        Assert.Equal(Vector2.Zero, _view.WeaponJoysticks[0].Direction);
    }

    [Fact]
    public void A_thumb_that_slides_while_it_taps_still_shoots_on_a_sharp_screen()
    {
        // At 290 dots per inch, 30 pixels are about a tenth of an inch or 2.6 mm, so what counts
        // as a tap has to depend on the density of the screen.
        Runtime.Get<Screen>().Resize(3840, 2160, dpi: 290);
        Frames(1);
        new Finger(Runtime).Drag(_view.WeaponJoysticks[0], default, new Vector2(30, 0));
        Assert.Equal(["click"], _raised);
    }

    /// <summary>On a small screen, a fingertip in the middle of the weapon also covers the button that exchanges it.</summary>
    [Fact]
    public void A_tap_on_a_weapon_does_not_exchange_it()
    {
        Runtime.Get<Screen>().Resize(1920, 1080, dpi: 420);
        _view.WeaponJoysticks[0].GetComponentsInChildren<Button>(includeInactive: true).Single().SceneObject.SetActive(true);
        Frames(1);
        new Finger(Runtime).Tap(_view.WeaponJoysticks[0]);
        Assert.Equal(["click"], _raised);
    }

    /// <summary>
    /// The stick lies under the button, and its handlers write into the same list. A single
    /// "exchange" therefore also shows that the press did not reach the stick as a click or a
    /// release.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    public void A_thumb_that_slides_while_it_exchanges_a_weapon_does_not_aim(float way)
    {
        Runtime.Set(new MainPlayerHolder(new GameInputHolder(), new GameInventoryHolder(), new GameMovementHolder()));
        var exchange = _view.WeaponJoysticks[0].GetComponentsInChildren<Button>(includeInactive: true).Single();
        exchange.SceneObject.SetActive(true);
        exchange.OnClick.Add(() => _raised.Add("exchange"));
        Frames(1);
        new Finger(Runtime).Drag(exchange, default, new Vector2(way, 0));
        Assert.Equal(["exchange"], _raised);
        Assert.Null(_view.Aim);
    }

    /// <summary>A released stick springs back within some frames, and beyond its centre.</summary>
    [Fact]
    public void A_gamepad_stick_that_swings_back_neither_turns_the_aim_nor_the_animal()
    {
        var input = Runtime.Get<InputState>();
        input.SetButton(GamepadButton.RightTrigger, true);
        // Replays a push to the right and the spring back, which ends at -0.3, on the other side
        // of the centre. The trigger stays down during all of it.
        foreach (var push in (float[])[0.5f, 1, 0.6f, 0.2f, -0.3f])
        {
            input.SetSticks(new Vector2(push, 0), new Vector2(push, 0));
            Frames(1);
            Assert.InRange(_view.MoveJoystick.Direction.X, 0, 1);
            // Half a push aims with part of the strength and does not jump to the full 1.
            if (push == 0.5f)
                Assert.InRange(_view.WeaponJoysticks[0].Direction.X, 0.5f, 0.8f);
        }

        input.SetButton(GamepadButton.RightTrigger, false);
        Frames(1);
        // The last value before the trigger was let go was -0.3, yet the shot goes where the stick
        // pointed at its full push.
        Assert.Equal(["release 1 0"], _raised);
    }

    [Fact]
    public void A_stick_that_was_held_as_it_went_away_comes_back_at_rest()
    {
        var input = Runtime.Get<InputState>();
        input.SetKey(Key.D, true);
        Frames(3);
        Assert.True(_view.MoveJoystick.Direction.X > 0.999f);
        // Both Finger objects move touch 1, the same one that SetTouch ends below.
        new Finger(Runtime).Touch(TouchPhase.Began, Finger.CenterOf(_view.WeaponJoysticks[0]));
        new Finger(Runtime).Touch(TouchPhase.Moved, Finger.CenterOf(_view.WeaponJoysticks[0]) + new Vector2(120, 0));
        Assert.NotNull(_view.Aim);

        // Key and finger are let go only while this layout is on, so the sticks have to come to
        // rest without having seen the release.
        _view.Layout = HudLayout.Watching;
        input.SetKey(Key.D, false);
        input.SetTouch(1, TouchPhase.Ended, default);
        Frames(3);
        _view.Layout = HudLayout.Playing;
        Frames(40);
        Assert.Equal((Vector2.Zero, null, false), (_view.MoveJoystick.Direction, _view.Aim, _view.WeaponJoysticks[0].IsPointerDown));
        // The aim that was broken off must not turn into a shot when the controls return.
        Assert.Empty(_raised);
    }

    [Fact]
    public void Another_finger_on_a_stick_neither_shoots_nor_stops_anybody()
    {
        var (first, second) = (new Finger(Runtime), new Finger(Runtime, 2));
        var (weapon, walk) = (Finger.CenterOf(_view.WeaponJoysticks[0]), Finger.CenterOf(_view.MoveJoystick));
        first.Touch(TouchPhase.Began, weapon);
        first.Touch(TouchPhase.Moved, weapon + new Vector2(120, 0));
        // The second finger comes and goes on a stick that the first one holds. Only the finger
        // that began the drag may end it, hence no event until the first one is lifted.
        second.Touch(TouchPhase.Began, weapon);
        second.Touch(TouchPhase.Ended, weapon);
        Assert.Empty(_raised);
        first.Touch(TouchPhase.Ended, weapon + new Vector2(120, 0));
        Assert.Equal(["release 1 0"], _raised);

        first.Touch(TouchPhase.Began, walk);
        first.Touch(TouchPhase.Moved, walk + new Vector2(0, 300));
        // While the finger pushes up, the held key D changes nothing. Once the finger is gone, the
        // key takes over without being pressed again.
        Runtime.Get<InputState>().SetKey(Key.D, true);
        Frames(2);
        Assert.True(_view.MoveJoystick.Direction.Y > 0.9f);
        first.Touch(TouchPhase.Ended, walk + new Vector2(0, 300));
        Frames(2);
        Assert.True(_view.MoveJoystick.Direction.X > 0.999f);
        Runtime.Get<InputState>().SetKey(Key.D, false);
        Frames(2);
        Assert.Equal(Vector2.Zero, _view.MoveJoystick.Direction);
    }

    /// <summary>
    /// The cases fit sectors of 180 degrees divided by the count, measured from straight up and
    /// alike on both sides. (-1, 0.1) is about 84 degrees from the top, which with three stickers
    /// lies between 60 and 120 and gives 1. (-5, 1) is about 79 degrees, which with six lies
    /// between 60 and 90 and gives 2.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 3, 0)]
    [InlineData(-1, 0.1f, 3, 1)]
    [InlineData(-1, -5, 3, 2)]
    [InlineData(1, -1, 3, 2)]
    [InlineData(-5, 1, 6, 2)]
    public void Stickers_are_chosen_by_direction_from_the_top_to_the_bottom(float x, float y, int count, int chosen) =>
        Assert.Equal(chosen, EmojiJoystick.FindSector(new Vector2(x, y), count));

    [Fact]
    public void A_key_picks_stickers_like_a_finger()
    {
        var wheel = _view.GetComponentInParent<Canvas>()!.GetComponentInChildren<EmojiJoystick>()!;
        wheel.Setup(["default_type0", "default_type1"], Runtime.Get<AssetDatabase>().Load<StickersConfigObject>("StickersConfigData")!, isTeamMatch: false);
        var picked = new List<string>();
        wheel.OnClick += picked.Add;
        var input = Runtime.Get<InputState>();
        input.SetKey(Key.T, true);
        Frames(2);
        input.SetKey(Key.T, false);
        Frames(2);
        Assert.Equal(["default_type1"], picked);

        // A choice that the player takes back does not change what a tap sends.
        new Finger(Runtime).Drag(wheel, default, new Vector2(0, 200), new Vector2(0, 10));
        // The drag went up, towards the first sticker, and came back to 10 pixels from the centre,
        // so it sent nothing. The tap still sends the second one, as the key did.
        new Finger(Runtime).Tap(wheel);
        Assert.Equal(["default_type1", "default_type1"], picked);
    }

    [Fact]
    public void A_player_who_wants_stickers_before_there_are_any_can_send_them_a_moment_later()
    {
        var wheel = _view.GetComponentInParent<Canvas>()!.GetComponentInChildren<EmojiJoystick>()!;
        var picked = new List<string>();
        wheel.OnClick += picked.Add;
        new Finger(Runtime).Tap(wheel);
        new Finger(Runtime).Drag(wheel, default, new Vector2(0, 200));
        // Without stickers both gestures have to pass silently. The handler added before Setup
        // must still be called after it.
        Assert.Empty(picked);
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);

        wheel.Setup(["default_type0", "default_type1"], Runtime.Get<AssetDatabase>().Load<StickersConfigObject>("StickersConfigData")!, isTeamMatch: false);
        new Finger(Runtime).Tap(wheel);
        Assert.Equal(["default_type1"], picked);
    }

    [Fact]
    public void The_walking_stick_follows_fingers_and_keys()
    {
        var stick = _view.MoveJoystick;
        var finger = new Finger(Runtime);
        var home = Finger.CenterOf(stick.GetComponentsInChildren<Panel>(includeInactive: true)[0]);
        finger.Touch(TouchPhase.Began, home);
        Assert.True(stick.IsPointerDown);
        Assert.Equal(Vector2.Zero, stick.Direction);
        finger.Touch(TouchPhase.Moved, home + new Vector2(0, 40));
        finger.Touch(TouchPhase.Moved, home + new Vector2(0, 400));
        // The finger is 400 pixels away, but the direction is cut to a length of 1.
        Assert.Equal(1, stick.Direction.Length(), 0.001f);
        Assert.True(stick.Direction.Y > 0.999f);
        finger.Touch(TouchPhase.Ended, home + new Vector2(0, 400));
        Assert.Equal(Vector2.Zero, stick.Direction);

        PressA();
        // A key has to give the full push in a small, flat picture too, so the same check runs
        // again after the change of size.
        Runtime.Get<Screen>().Resize(800, 300, 96);
        Frames(2);
        PressA();

        void PressA()
        {
            Runtime.Get<InputState>().SetKey(Key.A, true);
            Frames(3);
            Assert.True(stick.Direction.X < -0.999f);
            Runtime.Get<InputState>().SetKey(Key.A, false);
            Frames(3);
            Assert.Equal(Vector2.Zero, stick.Direction);
        }
    }
}
