/*
 * Plays a trio match through HudMatch with mouse, keyboard and gamepad, and checks what the
 * controls let through to the game and what they show. Point, Click and Press change the client's
 * InputState and run its frames themselves, while _match.Wait lets the match go on. Code that
 * touches game objects runs inside Ann.Side.Run. The tests about weapons on the ground share
 * StandOnWeapon, which keeps the offer of an exchange alive only as long as its loop runs, so what
 * they check next depends on how soon they look.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

/// <summary>Plays with keys and a mouse, which can aim at any point of the picture.</summary>
public sealed class MouseTests : IDisposable
{
    private readonly HudMatch _match = new("trio");

    /// <summary>Moves the mouse, which switches to the layout for it.</summary>
    public MouseTests()
    {
        Point(Vector2.One);
        _match.Wait(0.1);
    }

    [Fact]
    public void The_mouse_shoots_wherever_it_points_except_at_buttons()
    {
        var size = _match.Runtime.Get<Screen>().Size;
        var door = CenterOf(_match.Find<Button>("close"));
        var controls = _match.Root.GetComponentsInChildren<ControlBinding>().Where(static control => control.IsClickable).ToArray();
        // A further clickable control fails here first, and then needs an entry in the list of
        // places that the mouse may not shoot through. Sorting makes the order in the scene
        // irrelevant.
        Assert.Equal(["Special", "Stickers"], controls.Select(static control => control.Name).Order());
        // Widths are in canvas units and mouse positions in pixels, hence the scale. Three
        // quarters of the width also cover the corners of a square: with a width of 100, a corner
        // is 71 from the centre and the reach is 75.
        var scale = ScreenScale.Of(_match.Runtime.Get<Screen>());
        (Vector2 Center, float Reach)[] buttons = [(door, 60), .. controls.Select(control => (CenterOf(control), control.RectTransform.Rect.Width * 0.75f * scale))];
        // Both loops run from 0.02 to 0.98 in steps of 0.04, which tries 25 by 25 points of the
        // picture.
        for (var x = 0.02f; x < 1; x += 0.04f)
        {
            for (var y = 0.02f; y < 1; y += 0.04f)
            {
                var place = size * new Vector2(x, y);
                Point(place);
                Assert.True(
                    Array.Exists(buttons, button => Vector2.Distance(place, button.Center) < button.Reach) || !_match.Runtime.Get<EventSystem>().IsMouseOnElement(MouseButton.Left),
                    $"Something lies in the way at {place}.");
            }
        }

        // The door only asks. The player has left when "Leave" is clicked as well.
        Click(door);
        _match.Wait(0.5);
        Assert.False(_match.Exit.Left.IsCompleted);
        Click(CenterOf(_match.Runtime.Scenes.FindAll<Text>().First(static text => text.Value == "Leave")));
        Assert.True(_match.Exit.Left.IsCompleted);
    }

    [Fact]
    public void Whoever_clicks_on_the_special_wants_no_shot()
    {
        const InventorySlotType weapon = InventorySlotType.FirstWeapon, special = InventorySlotType.Special;
        var inventory = _match.Ann.Inventory.Behaviour!;
        // Without a weapon in the slot, a shot fired by mistake would leave no cooldown, and the
        // test could not notice it.
        _match.Ann.Side.Run(() => inventory.AddSkillInSlot(weapon, GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(weapon)).GetSkillProfile(SkillRarity.Uncommon)!));
        _match.Wait(1);
        Assert.Equal((false, false), (IsSpent(weapon), IsSpent(special)));

        Click(CenterOf(_match.Find<WeaponJoystick>("Special")));
        _match.Wait(0.3);
        Assert.Equal((false, true), (IsSpent(weapon), IsSpent(special)));

        // A slot counts as spent while some of its cooldown is left.
        bool IsSpent(InventorySlotType slot) => _match.Ann.Side.Run(() => inventory.GetCooldownTimePercentLeft(slot) > 0);
    }

    [Fact]
    public void The_open_map_is_there_to_be_pressed()
    {
        var map = _match.Find<MiniMapViewController>();
        // This centre holds for the closed map only, so it is looked up again after the key has
        // opened the map. The first click must do nothing, and the one on the open map must close
        // it.
        var closed = CenterOf(_match.Find<CanvasGroup>("window"));
        Click(closed);
        Assert.True(map.IsClosed);

        Press(Key.M);
        _match.Wait(0.5);
        Assert.False(map.IsClosed);
        Click(CenterOf(_match.Find<CanvasGroup>("window")));
        Assert.True(map.IsClosed);
    }

    /// <summary>
    /// The two numbers are the opacities of the plate and of the signs while a bot stands behind.
    /// With 0.15 and 1 only the plate fades and the text stays whole, while two equal numbers fit
    /// an element that fades as a whole.
    /// </summary>
    [Theory]
    [InlineData("First weapon", 0.15f, 0.6f)]
    [InlineData("Life", 0.15f, 1)]
    [InlineData("kills", 0.15f, 1)]
    [InlineData("exit", 0.4f, 0.4f)]
    [InlineData("FeedItem", 0.4f, 0.4f)]
    [InlineData("window", 0.4f, 0.4f)]
    [InlineData("First weapon", 0.4f, 0.6f, true)]
    public void Who_stands_behind_controls_and_counters_is_seen_and_they_are_still_read(string name, float backdrop, float signs, bool hasFingers = false)
    {
        // A tap switches to the layout for fingers, where the plate of the weapon stays at 0.4 and
        // does not go down to 0.15.
        if (hasFingers)
            new Finger(_match.Runtime).Tap(_match.Find<TopBarGameInfo>());

        var cover = name switch
        {
            "FeedItem" => _match.Find<FeedItem>().RectTransform,
            "window" => (RectTransform)_match.Find<RectTransform>(name).Find("face")!,
            _ => _match.Find<RectTransform>(name),
        };
        Component middle = cover.GetComponent<FeedItem>() is { } line ? line.Group : cover;
        Assert.Equal((1, 1), Opacities());
        var bot = _match.Bots[0];
        Put(behind: true, seconds: 1);
        Assert.Equal((backdrop, signs), Opacities());

        // A bot that runs to and fro behind the element does not make it flicker.
        Put(behind: false, seconds: 0.3f);
        Assert.Equal((backdrop, signs), Opacities());
        // Together with the 0.3 seconds before, the bot has now been away for a second, after
        // which the element must be opaque again.
        Put(behind: false, seconds: 0.7f);
        Assert.Equal((1, 1), Opacities());

        (float Backdrop, float Signs) Opacities()
        {
            // The group's opacity applies to plate and signs alike, so it multiplies both. A part
            // that an element lacks counts as 1: a plate of 0.15 without group and "Knob" gives
            // (0.15, 1).
            var whole = cover.GetComponent<CanvasGroup>() is { } group ? group.Alpha : 1;
            var sign = cover.GetComponentsInChildren<CanvasGroup>().FirstOrDefault(static part => part.Name == "Knob") is var knob && knob.Exists() ? knob.Alpha : 1;
            return (whole * (cover.GetComponentInChildren<Backdrop>() is { } plate ? plate.GetComponent<Graphic>()!.Color.A : 1), whole * sign);
        }

        // Puts the bot back in each frame, since it would walk away.
        void Put(bool behind, float seconds)
        {
            for (; seconds > 0; seconds -= 0.05f)
            {
                _match.Ann.Side.Run(() =>
                {
                    var camera = Camera.Main!;
                    // The bot is put where the line of sight through the screen point meets the
                    // ground at height 0. From a camera 10 above it, with a direction that falls
                    // 0.5 per unit, that is 20 units along the ray.
                    var ray = camera.ScreenPointToRay(behind ? CenterOf(middle) : _match.Runtime.Get<Screen>().Size * new Vector2(0.4f, 0.6f));
                    bot.GetComponent<MovementController>()!.SyncWarp(ray.At(-ray.Origin.Y / ray.Direction.Y));
                });
                _match.Wait(0.05);
            }
        }
    }

    [Theory]
    [InlineData(6.5f)]
    [InlineData(-6.5f)]
    public void Opponents_are_seen_from_equally_far_above_and_below(float distance)
    {
        _match.Wait(2);
        // Viewport heights from 0 to 1 lie within the picture. Both signs of the distance are
        // tried, because a tilted camera does not see equally far to both sides by itself.
        var place = _match.Ann.Side.Run(() => Camera.Main!.WorldToViewportPoint(_match.Ann.Own!.Transform.Position with { Y = 0.6f } + new Vector3(0, 0, distance)));
        Assert.InRange(place.Y, 0, 1);
    }

    /// <summary>With a touch screen, a finger presses the sign on the button instead.</summary>
    [Theory]
    [InlineData("E")]
    [InlineData("↓")]
    public void A_key_exchanges_a_weapon_for_the_one_on_the_ground(string name)
    {
        // The hint names the button of the device in use. For the gamepad a stick is therefore
        // moved first, and only the right one, so that the player does not walk off the weapon.
        Action<bool> key = name == "E" ? isDown => Devices.SetKey(Key.E, isDown) : isDown => Devices.SetButton(GamepadButton.Down, isDown);
        if (name != "E")
            Devices.SetSticks(Vector2.Zero, Vector2.UnitX);

        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        var inventory = _match.Ann.Inventory.Behaviour!;
        StandOnWeapon(slot, seconds: 2.3f);
        Assert.True(inventory.InventoryPossibleExchange(slot));
        Assert.Contains($"Press {name} to swap for the weapon at your feet", _match.Texts);
        Press(key);
        Assert.True(inventory.InventoryForceExchange(slot));
    }

    /// <summary>
    /// The hint must still be missing after 1.2 seconds on the weapon and be there after 2.3.
    /// </summary>
    [Theory]
    [InlineData(1.2f, false)]
    [InlineData(2.3f, true)]
    public void Whoever_stays_on_a_weapon_reads_how_to_take_it_until_he_leaves(float seconds, bool isTold)
    {
        const string text = "Press E to swap for the weapon at your feet";
        StandOnWeapon(InventorySlotType.FirstWeapon, seconds);
        Assert.Equal(isTold, _match.Texts.Contains(text));
        // StandOnWeapon has stopped reporting the weapon by now, which is how the player leaves
        // it.
        _match.Wait(1);
        Assert.DoesNotContain(text, _match.Texts);
    }

    [Fact]
    public void Where_weapons_of_two_kinds_lie_the_key_takes_the_nearer_one()
    {
        const InventorySlotType first = InventorySlotType.FirstWeapon, second = InventorySlotType.SecondWeapon;
        var inventory = _match.Ann.Inventory.Behaviour!;
        _match.Ann.Side.Run(() =>
        {
            // The first kind lies 0.7 to one side and the second 0.3 to the other, so the second
            // one is nearer.
            Lay(first, 0.7f);
            Lay(second, -0.3f);
        });
        _match.Wait(0.5);
        // Both exchanges have to be open, or the key would have no choice to make.
        Assert.True(inventory.InventoryPossibleExchange(first) && inventory.InventoryPossibleExchange(second));
        Press(Key.E);
        Assert.Equal((false, true), (inventory.InventoryForceExchange(first), inventory.InventoryForceExchange(second)));

        void Lay(InventorySlotType slot, float x)
        {
            var skill = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot));
            // The player holds a rare weapon and an uncommon one is laid down, so the one on the
            // ground is no improvement and remains a mere offer.
            inventory.AddSkillInSlot(slot, skill.GetSkillProfile(SkillRarity.Rare)!);
            var made = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(inventory.Transform.Position + new Vector3(x, 0, 0), Quaternion.Identity);
            made.SetSkillProfile(skill.GetSkillProfile(SkillRarity.Uncommon)!, DropOrigin.Death, 0);
            ServerSpawnController.SpawnObject(made.SceneObject);
        }
    }

    /// <summary>The old weapon lies at the player's feet, but nobody wants it back.</summary>
    [Fact]
    public void The_weapon_that_a_better_one_has_replaced_is_no_reason_to_explain_the_exchange()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        var inventory = _match.Ann.Inventory.Behaviour!;
        var skill = _match.Ann.Side.Run(() => GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)));
        Put(SkillRarity.Uncommon);
        _match.Wait(2);
        Put(SkillRarity.Rare);
        // For 2 seconds the inventory hears every 0.1 seconds that the uncommon weapon, which the
        // rare one has just replaced, lies underfoot.
        for (var i = 0; i < 20; i++)
        {
            _match.Ann.Side.Run(() => inventory.CheckRaritySlot(skill.GetSkillProfile(SkillRarity.Uncommon)!));
            _match.Wait(0.1);
        }

        // The exchange itself stays possible. Only the hint is held back.
        Assert.True(inventory.InventoryPossibleExchange(slot));
        Assert.DoesNotContain("Press E to swap for the weapon at your feet", _match.Texts);

        void Put(SkillRarity rarity) => _match.Ann.Side.Run(() => inventory.AddSkillInSlot(slot, skill.GetSkillProfile(rarity)!));
    }

    public void Dispose() => _match.Dispose();

    private InputState Devices => _match.Runtime.Get<InputState>();

    private Vector2 CenterOf(Component element) => _match.Ann.Side.Run(() => Finger.CenterOf(element));

    private void Point(Vector2 place)
    {
        using var scope = _match.Runtime.Enter();
        _match.Runtime.Get<InputState>().SetMousePosition(place);
        _match.Runtime.Frame(1 / 60.0);
    }

    private void Click(Vector2 place)
    {
        // Point runs a frame of its own, so the mouse already rests on the place when the button
        // goes down. Press and release then get a frame each, since both within one frame would
        // leave no change to see.
        Point(place);
        using var scope = _match.Runtime.Enter();
        var input = _match.Runtime.Get<InputState>();
        input.SetButton(MouseButton.Left, true);
        _match.Runtime.Frame(1 / 60.0);
        input.SetButton(MouseButton.Left, false);
        _match.Runtime.Frame(1 / 60.0);
    }

    /// <summary>Puts the player on a weapon of the same kind and rarity as the own one.</summary>
    private void StandOnWeapon(InventorySlotType slot, float seconds)
    {
        // Waits until the lesson about the special is over.
        _match.Wait(5);
        var inventory = _match.Ann.Inventory.Behaviour!;
        var skill = _match.Ann.Side.Run(() => GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Uncommon)!);
        _match.Ann.Side.Run(() => inventory.AddSkillInSlot(slot, skill));
        // False means that the weapon was not taken, which holds because the slot has the same
        // one. The check is repeated for the whole time, as one call alone would not count as
        // staying.
        for (var left = seconds; left > 0; left -= 0.1f)
        {
            Assert.False(_match.Ann.Side.Run(() => inventory.CheckRaritySlot(skill)));
            _match.Wait(0.1);
        }
    }

    private void Press(Key key) => Press(isDown => Devices.SetKey(key, isDown));

    /// <summary>
    /// Takes the switch as a delegate, so that keys and gamepad buttons go through the same frames.
    /// </summary>
    private void Press(Action<bool> key)
    {
        using var scope = _match.Runtime.Enter();
        key(true);
        _match.Runtime.Frame(1 / 60.0);
        key(false);
        // Six frames are a tenth of a second, in which the press can take effect before the caller
        // looks.
        for (var i = 0; i < 6; i++)
            _match.Runtime.Frame(1 / 60.0);
    }
}
