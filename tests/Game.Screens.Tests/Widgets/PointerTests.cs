/*
 * Drives buttons, toggles, sliders, dropdowns, input fields, lists and plain dialogs with
 * simulated touches, mouse, keys and gamepad. Most tests pass markup to Open, which loads it as a
 * template, places it on the shared canvas and makes its buttons write their names into _heard.
 * The test then sends input, lets frames run so that it is processed, and compares _heard or the
 * state of the widgets. As _heard is not emptied between steps, an expected list also shows that
 * nothing else was clicked in the meantime.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Dialogs;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Widgets;

/// <summary>Tests the shared widgets in templates like those of screens, with a finger and a mouse.</summary>
public sealed class PointerTests : ScreenTest
{
    /// <summary>
    /// Holds the names of clicked buttons, or the answers of dialogs, in the order in which they
    /// came.
    /// </summary>
    private readonly List<string> _heard = [];
    private readonly InputState _input;
    private readonly Canvas _canvas;
    private readonly Finger _finger;

    public PointerTests()
    {
        _input = Runtime.Get<InputState>();
        _canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        _finger = new Finger(Runtime);
    }

    [Fact]
    public void A_control_is_signed_as_on_the_device_in_the_players_hands()
    {
        // The layout is replaced before the signs are created, so they are labelled with it from
        // the start.
        Runtime.Set<IKeyboardLayout>(new French());
        Open("""
            <Group size="100 100"><ControlBinding key="M" gamepadButton="West"/><ControlSign/></Group>
            <Group size="100 100"><ControlBinding mouseButton="Right" key="Space" gamepadButton="LeftTrigger"/><ControlSign/></Group>
            """);
        // The first sign goes through the layout, where M is ",". The second has both a mouse
        // button and a key, and the mouse button wins.
        Assert.Equal([",", "rightClick"], Signs());

        // Using a gamepad is enough to switch the signs; nothing else announces the device.
        _input.SetButton(GamepadButton.West, isDown: true);
        Assert.Equal(["X", "LT"], Signs());
        // Other labels must appear without another press: West turns from X into □ and the trigger
        // from LT into L2.
        _input.SetGamepadLabels(GamepadLabels.Shapes);
        Assert.Equal(["□", "L2"], Signs());

        _input.SetTouch(1, TouchPhase.Began, Vector2.One);
        Assert.Equal(["", ""], Signs());

        // A touchscreen may have a keyboard, too.
        _input.SetKey(Key.W, isDown: true);
        // W belongs to neither control, so it is the use of the keyboard that brings the signs
        // back, not the bound key.
        Assert.Equal([",", "rightClick"], Signs());

        string[] Signs()
        {
            Frames(2);
            // A sign is read as its text if it shows one, otherwise as the name of its picture,
            // and as "" if it shows neither.
            return [.. _canvas.GetComponentsInChildren<ControlSign>().Select(static sign =>
                sign.GetComponentInChildren<Text>() is { } label ? label.Value : sign.GetComponentInChildren<Image>() is { } picture ? picture.Name : "")];
        }
    }

    [Fact]
    public void A_button_is_clicked_where_it_was_pressed_and_only_while_it_is_on()
    {
        Open("""<Group id="group" size="900 500"><CanvasGroup/><Button id="buy" style="primary" size="300 100"/></Group>""");
        var buy = Find<Button>("buy");
        _finger.Tap(buy);
        Assert.Equal(["buy"], _heard);

        // The button reaches only 50 up from its centre, so 300 lies outside. Leaving it before
        // the release and entering it after the press must both give no click.
        _finger.Drag(buy, default, new Vector2(0, 300));
        _finger.Drag(buy, new Vector2(0, 300), default);
        buy.Interactable = false;
        _finger.Tap(buy);
        buy.Interactable = true;
        // The button itself is on again here, so only the group above it can be what stops the
        // tap.
        Find<CanvasGroup>("group").Interactable = false;
        _finger.Tap(buy);
        Assert.Equal(["buy"], _heard);

        Find<CanvasGroup>("group").Interactable = true;
        _input.SetMousePosition(Finger.CenterOf(buy));
        _input.SetButton(MouseButton.Left, true);
        Frames(2);
        _input.SetButton(MouseButton.Left, false);
        Frames(2);
        Assert.Equal(["buy", "buy"], _heard);

        // On a slow machine, the mouse can click and leave the button within one frame.
        _input.SetMousePosition(Finger.CenterOf(buy));
        _input.SetButton(MouseButton.Left, true);
        Frames(1);
        _input.SetButton(MouseButton.Left, false);
        // The release and the move arrive in the same frame. The click must still go to the button
        // under the earlier press, although the pointer is elsewhere by then.
        _input.SetMousePosition(default);
        Frames(2);
        Assert.Equal(["buy", "buy", "buy"], _heard);
    }

    [Fact]
    public void A_tab_takes_the_place_of_the_one_that_was_chosen()
    {
        Open("""<Row size="900 200"><ToggleGroup/><Toggle id="news" style="tab" isOn="true"/><Toggle id="clan" style="tab"/></Row><Toggle id="sound" at="0 -300"/>""");
        var (news, clan, sound) = (Find<Toggle>("news"), Find<Toggle>("clan"), Find<Toggle>("sound"));
        _finger.Tap(clan);
        Assert.Equal((false, true), (news.IsOn, clan.IsOn));
        // Within a group, tapping the chosen tab again must not leave the row without a choice.
        _finger.Tap(clan);
        Assert.Equal((false, true), (news.IsOn, clan.IsOn));

        _finger.Tap(sound);
        Assert.True(sound.IsOn);
        // This toggle stands outside the group, so a second tap switches it off.
        _finger.Tap(sound);
        Assert.False(sound.IsOn);
    }

    [Fact]
    public void A_slider_follows_the_finger_as_far_as_it_goes()
    {
        Open("""<Slider id="volume" maxValue="10" wholeNumbers="true"/>""");
        var volume = Find<Slider>("volume");
        var width = volume.RectTransform.Size.X;
        _finger.Tap(volume);
        // A tap in the middle of a range from 0 to 10 gives 5.
        Assert.Equal(5, volume.Value);
        // From the centre, half the width already reaches the end, so the value must stop at 10.
        // The finger also strays 200 to the side of the track and must still be followed.
        _finger.Drag(volume, default, new Vector2(width, 200));
        Assert.Equal(10, volume.Value);
        _finger.Drag(volume, default, new Vector2(-width, 0));
        Assert.Equal(0, volume.Value);
    }

    [Fact]
    public void A_choice_opens_below_its_field_and_closes_on_a_tap_elsewhere()
    {
        Open("""<Button id="buy" style="primary" size="300 100" at="700 0"/><Dropdown id="quality" options="Low, High, Best"/>""");
        var quality = Find<Dropdown>("quality");
        _finger.Tap(quality);
        Assert.True(quality.IsOpen);
        Tap("Best");
        // "Best" is the third option and so has the value 2.
        Assert.Equal((2, false), (quality.Value, quality.IsOpen));

        _finger.Tap(quality);
        // A tap outside must close the list and leave the earlier choice as it was.
        _finger.Tap(Find<Button>("buy"));
        Assert.Equal((2, false), (quality.Value, quality.IsOpen));
    }

    [Fact]
    public void Only_the_tapped_field_is_written_into()
    {
        Open("""<InputField id="name" at="0 200"/><InputField id="clan" at="0 -200"/>""");
        var (name, clan) = (Find<InputField>("name"), Find<InputField>("clan"));
        _finger.Tap(clan);
        Type("Owls");
        _finger.Tap(name);
        Type("Ann");
        // Start and end are the same, so this is a tap, 150 below the middle of the upper field.
        // That is the empty space between the two, and it must end the typing, so that "lost" goes
        // nowhere.
        _finger.Drag(name, new Vector2(0, -150), new Vector2(0, -150));
        Type("lost");
        Assert.Equal(("Ann", "Owls", false), (name.Text, clan.Text, Runtime.Get<EventSystem>().IsTyping));

        void Type(string text)
        {
            _input.TypeText(text);
            Frames(2);
        }
    }

    /// <summary>
    /// The front button is drawn over the back one and has the same size, so the group around it
    /// alone decides which of them hears a tap.
    /// </summary>
    [Fact]
    public void What_lets_pointers_through_gives_them_to_what_lies_behind()
    {
        Open("""
            <Button id="back" style="primary" size="800 300"/>
            <Group id="veil" size="800 300"><CanvasGroup blocksRaycasts="false"/><Button id="front" style="primary" size="800 300"/></Group>
            """);
        var (back, veil) = (Find<Button>("back"), Find<CanvasGroup>("veil"));
        _finger.Tap(back);
        veil.BlocksRaycasts = true;
        _finger.Tap(back, new Vector2(100, 0));
        Assert.Equal(["back", "front"], _heard);

        veil.BlocksRaycasts = false;
        // The veil lets pointers through again, but the button's own group ignores its parents, so
        // the front button is hit once more.
        Find<Button>("front").AddComponent<CanvasGroup>().IgnoreParentGroups = true;
        _finger.Tap(back);
        Assert.Equal(["back", "front", "front"], _heard);
    }

    [Fact]
    public void What_a_mask_cuts_off_cannot_be_tapped()
    {
        Open("""
            <Button id="back" style="primary" size="800 300"/>
            <Group size="200 300"><Mask/><Button id="front" style="primary" size="800 300"/></Group>
            """);
        // The mask is 200 wide and reaches 100 to each side. At 300 the front button is cut off
        // and the back one gets the tap; at 50 the front one does.
        _finger.Tap(Find<Button>("back"), new Vector2(300, 0));
        _finger.Tap(Find<Button>("back"), new Vector2(50, 0));
        Assert.Equal(["back", "front"], _heard);
    }

    /// <summary>
    /// The places are tapped in a fixed order, from left to right and from top to bottom, so the
    /// expected letters show which button lies at each. In a grid filled by columns, b lies below
    /// a, and the taps therefore give a c b d.
    /// </summary>
    [Theory]
    [InlineData("Row", "", "a b c d")]
    [InlineData("Row", "reverseArrangement=\"true\"", "d c b a")]
    [InlineData("Column", "", "a b c d")]
    [InlineData("Column", "reverseArrangement=\"true\"", "d c b a")]
    [InlineData("Grid", "constraint=\"FixedColumns\"", "a b c d")]
    [InlineData("Grid", "constraint=\"FixedColumns\" startAxis=\"Vertical\"", "a c b d")]
    public void Every_button_of_a_group_is_where_its_order_says(string group, string settings, string expected)
    {
        var buttons = string.Concat("abcd".Select(static name => $"""<Button id="{name}" style="primary" size="100 100"/>"""));
        Open($"""<{group} id="group" size="600 600" childAlignment="MiddleCenter" {settings}>{buttons}</{group}>""");
        // Four buttons of 100 without gaps take up 400 around the middle, so their centres run
        // from -150 to 150. The grid has two columns with centres at -50 and 50.
        Vector2[] places = group switch
        {
            "Row" => [new(-150, 0), new(-50, 0), new(50, 0), new(150, 0)],
            "Column" => [new(0, 150), new(0, 50), new(0, -50), new(0, -150)],
            _ => [new(-50, 50), new(50, 50), new(-50, -50), new(50, -50)],
        };
        foreach (var place in places)
            _finger.Tap(Find<LayoutGroup>("group"), place);

        Assert.Equal(expected, string.Join(' ', _heard));
    }

    [Fact]
    public void A_list_follows_the_wheel_while_the_mouse_is_over_it()
    {
        Open("""<TouchArea id="list" is="ScrollRect" size="400 300" content="#rows" horizontal="false"><Group id="rows" anchor="fill top" size="0 900"/></TouchArea>""");
        var list = Find<ScrollRect>("list");
        // The list reaches only 200 to the side, so at 500 the mouse is beside it and the wheel
        // must do nothing.
        Scroll(new Vector2(500, 0));
        Assert.Equal(0, list.Content!.AnchoredPosition.Y, 0.5f);
        Scroll(default);
        Assert.True(list.Content.AnchoredPosition.Y > 10);

        // A list from left to right follows as well, also if fingers on a trackpad move a little to the side.
        (list.Horizontal, list.Vertical, list.Content.SizeDelta) = (true, false, new Vector2(900, 0));
        Frames(2);
        var before = list.Content.AnchoredPosition.X;
        // The wheel still turns mainly up and down. The list has only its horizontal direction
        // left and must turn that movement into one to the left.
        Scroll(default, aside: -0.1f);
        Assert.True(list.Content.AnchoredPosition.X < before - 10);

        void Scroll(Vector2 offset, float aside = 0)
        {
            _input.SetMousePosition(Finger.CenterOf(list) + offset);
            // The new mouse position is processed first, so that the wheel meets the right
            // element. The 20 frames afterwards give the list time to move.
            Frames(2);
            _input.AddScroll(new Vector2(aside, -1));
            Frames(20);
        }
    }

    [Fact]
    public void Plain_dialogs_come_one_after_the_other()
    {
        // Both dialogs are requested before a frame runs, so the second has to wait until the
        // first is answered.
        NativePopups.ShowDialog("First", "", "Yes", "No", answer => _heard.Add($"first {answer}"));
        NativePopups.ShowMessage("Second", "", "Fine", answer => _heard.Add($"second {answer}"));
        Frames(2);
        Assert.DoesNotContain(Runtime.Scenes.FindAll<Text>(), static text => text.Value == "Second");

        Tap("No");
        Assert.Equal(["first No"], _heard);
        Tap("Fine");
        // The second answer is Ok although the button says "Fine": what comes back is the kind of
        // answer, not its label.
        Assert.Equal(["first No", "second Ok"], _heard);
        Assert.Empty(Runtime.Scenes.FindAll<Text>());
    }

    /// <summary>Creates elements on a canvas. Each button among them notes its name when it is clicked.</summary>
    private void Open(string elements)
    {
        // The markup is written to a file and loaded through the asset database, so it is read in
        // the same way as a template on disk.
        var folder = Directory.CreateDirectory(Path.Combine(Runtime.Options.PersistentFolder, "screens")).FullName;
        File.WriteAllText(Path.Combine(folder, "Tried.xml"), $"""<Template><RectTransform anchorMin="0 0" anchorMax="1 1"/>{elements}</Template>""");
        var assets = Runtime.Get<AssetDatabase>();
        // The markup of the tests refers to this style, so its absence should show here and not as
        // a missed tap later.
        Assert.True(assets.Main.Contains("Button.primary"));
        var template = assets.Open(folder).Load<SceneObject>("Tried");
        // Messages about faulty markup are caught here, before a test could fail for a less
        // obvious reason.
        Assert.Empty(Logged);
        template!.Instantiate(_canvas.SceneObject);
        // Only buttons that exist now are listened to. Those that a widget creates later, such as
        // the rows of an opened list, do not appear in _heard.
        foreach (var button in _canvas.GetComponentsInChildren<Button>())
            button.OnClick.Add(() => _heard.Add(button.Name));

        Frames(2);
    }

    private sealed class French : IKeyboardLayout
    {
        /// <summary>
        /// M gives a name that differs from the key's own, which shows that signs ask the layout.
        /// Other keys keep their names.
        /// </summary>
        public string NameOf(Key place) => place == Key.M ? "," : $"{place}";
    }
}
