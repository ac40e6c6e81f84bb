using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Platform.Preferences;
using Game.Screens.Hud;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Hud;

public sealed class SkillControlTests
{
    [Fact]
    public void A_special_whose_aim_comes_back_is_kept()
    {
        using var match = new HudMatch();
        var stick = match.Find<WeaponJoystick>("Special");
        Assert.True(IsReady());

        var finger = new Finger(match.Runtime);
        finger.Drag(stick, default, new Vector2(120, 0), default);
        match.Wait(0.5);
        Assert.True(IsReady());

        finger.Drag(stick, default, new Vector2(120, 0));
        match.Wait(0.5);
        Assert.False(IsReady());

        bool IsReady() => match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.CanUseSkill(InventorySlotType.Special));
    }

    [Fact]
    public void A_gamepad_trembles_when_the_aim_is_back_where_letting_go_keeps_the_special()
    {
        using var match = new HudMatch();
        var (input, motors) = (match.Runtime.Get<InputState>(), new Motors());
        match.Runtime.Set<IRumble>(motors);

        // A slot without a weapon has no aim.
        Hold(isDown: true, Vector2.UnitX, GamepadButton.RightTrigger);
        Hold(isDown: true, Vector2.Zero, GamepadButton.RightTrigger);
        Hold(isDown: false, Vector2.Zero, GamepadButton.RightTrigger);
        Assert.Equal(0, motors.Pulses);

        Hold(isDown: true, Vector2.UnitX);
        Hold(isDown: true, Vector2.Zero);
        Assert.Equal(1, motors.Pulses);

        Hold(isDown: false, Vector2.Zero);
        Assert.True(IsReady());

        // Letting go of the button and the stick at the same time shoots.
        Hold(isDown: true, Vector2.UnitX);
        Hold(isDown: false, Vector2.Zero);
        Assert.False(IsReady());

        void Hold(bool isDown, Vector2 aim, GamepadButton button = GamepadButton.LeftTrigger)
        {
            match.Ann.Side.Run(() =>
            {
                input.SetButton(button, isDown);
                input.SetSticks(Vector2.Zero, aim);
            });
            match.Wait(0.5);
        }

        bool IsReady() => match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.CanUseSkill(InventorySlotType.Special));
    }

    /// <summary>The game loses the focus, or a popup opens.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_interrupted_while_he_aims_keeps_his_special(bool isAsked)
    {
        using var match = new HudMatch();
        var (input, stick) = (match.Runtime.Get<InputState>(), match.Find<WeaponJoystick>("Special"));
        match.Ann.Side.Run(() =>
        {
            input.SetMousePosition(match.Runtime.Get<Screen>().Size * new Vector2(0.95f, 0.55f));
            input.SetKey(Key.Space, true);
        });
        match.Wait(0.3);
        Assert.True(stick.IsDragging);

        match.Ann.Side.Run(() =>
        {
            if (isAsked)
                match.Find<GameplayView>().AskToLeave().Forget();
            else
                input.ReleaseAll();
        });
        match.Wait(0.3);
        match.Ann.Side.Run(() => input.SetKey(Key.Space, false));
        match.Wait(0.5);
        Assert.True(match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.CanUseSkill(InventorySlotType.Special)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_empty_weapon_shakes_and_says_why_it_does_not_shoot(bool hasKeys)
    {
        using var match = new HudMatch();
        match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.RemoveSkillInSlot(InventorySlotType.SecondWeapon));
        var weapon = match.Find<WeaponJoystick>("Second weapon");
        var rest = weapon.RectTransform.AnchoredPosition;
        new Hands(match, hasKeys).Tap(weapon, Key.Digit2);
        match.Wait(0.05);
        Assert.NotEqual(rest, weapon.RectTransform.AnchoredPosition);
        Assert.Contains("No weapon in this hand", match.Texts);
        Assert.False(match.Find<AnnouncementsView>().CurrentAnnouncement.Exists());

        // The player finds a weapon.
        match.Ann.Side.Run(() =>
        {
            var inventory = match.Ann.Inventory.Behaviour!;
            var category = inventory.GetSupportedCategory(InventorySlotType.SecondWeapon);
            inventory.AddSkillInSlot(InventorySlotType.SecondWeapon, GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(SkillRarity.Uncommon)!);
        });
        match.Wait(0.05);
        Assert.DoesNotContain("No weapon in this hand", match.Texts);
    }

    /// <summary>The panda's special needs a bush, which it eats.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_special_that_needs_a_bush_is_locked_elsewhere_and_says_why(bool hasKeys)
    {
        const string reason = "Only in a bush";
        using var match = new HudMatch();
        match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.AddSkillInSlot(
            InventorySlotType.Special, Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("PandaLunch")!.GetSkillProfile(SkillRarity.None)));
        var special = match.Find<WeaponJoystick>("Special");
        var padlock = special.GetComponentsInChildren<Image>(includeInactive: true).First(static image => image.Name == "Lock").SceneObject;
        var invitation = match.Find<Image>("invitation").SceneObject;
        var hands = new Hands(match, hasKeys);
        match.Ann.Side.Run(() => match.Ann.Own!.GetComponent<HealthController>()!.TakeDamage(1500, null, ChangeHealthOrigin.DamageBow, true, false));
        StandOn(BiomeType.GrassDefault);
        Assert.Equal((true, false), (padlock.ActiveSelf, invitation.ActiveSelf));
        Assert.True(match.Find<ControlNote>().IsShown);
        hands.Tap(special, Key.Space);
        match.Wait(0.1);
        Assert.Equal((true, 0), (match.Texts.Contains(reason), Uses()));

        StandOn(BiomeType.BushDefault);
        Assert.Equal((false, true, false), (padlock.ActiveSelf, invitation.ActiveSelf, match.Texts.Contains(reason)));
        hands.Tap(special, Key.Space);
        match.Wait(0.1);
        Assert.Equal((false, 1), (match.Texts.Contains(reason), Uses()));

        int Uses() => match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.GetSkillUsedId(InventorySlotType.Special));

        void StandOn(BiomeType ground)
        {
            match.Ann.Side.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(128, 1, _ => new BiomeTuple(ground, 1)));
            match.Wait(0.4);
        }
    }

    /// <summary>The reason shows once by itself, after other lessons, and then each time the player tries a control.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_swims_reads_why_padlocks_lie_on_his_controls(bool couldWalkOnWater)
    {
        const string reason = "Not while swimming";
        using var match = new HudMatch();
        if (couldWalkOnWater)
            match.Ann.Side.Run(() => match.Ann.Own!.SceneObject.AddComponent<WornOutShoes>());

        ILake[] swimmers = [.. match.Ann.Own!.SceneObject.GetComponents<ILake>()];
        match.Ann.Side.Run(() => match.Find<MatchLessons>().Answer(match.Find<WeaponJoystick>("Special").RectTransform, "wait_a_moment"));
        Swim();
        Assert.DoesNotContain(reason, match.Texts);
        match.Wait(1.2);
        Assert.Contains(reason, match.Texts);
        match.Wait(1);
        Leave();
        Swim();
        Assert.DoesNotContain(reason, match.Texts);

        new Hands(match, hasKeys: false).Tap(match.Find<WeaponJoystick>("Special"), Key.Space);
        match.Wait(0.1);
        Assert.Contains(reason, match.Texts);
        Leave();

        void Swim()
        {
            match.Ann.Side.Run(() => Array.ForEach(swimmers, static swimmer => swimmer.StartSwimming()));
            match.Wait(0.7);
        }

        void Leave()
        {
            match.Ann.Side.Run(() => Array.ForEach(swimmers, static swimmer => swimmer.StopSwimming()));
            match.Wait(0.1);
            Assert.DoesNotContain(reason, match.Texts);
        }
    }

    [Theory]
    [InlineData("Special")]
    [InlineData("First weapon")]
    [InlineData("Med-kit")]
    public void Whoever_is_stunned_reads_so_at_whatever_he_tries(string control)
    {
        const string reason = "Stunned for a moment";
        using var match = new HudMatch();
        match.Ann.Side.Run(() => match.Ann.Own!.GetComponent<HealthController>()!.TakeDamage(1500, null, ChangeHealthOrigin.DamageBow, true, false));
        match.Ann.Side.Run(() =>
        {
            var inventory = match.Ann.Inventory.Behaviour!;
            inventory.AddSkillInSlot(InventorySlotType.FirstMedKit, Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Medkit")!.GetSkillProfile(SkillRarity.None));
            var weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(InventorySlotType.FirstWeapon));
            inventory.AddSkillInSlot(InventorySlotType.FirstWeapon, weapon.GetSkillProfile(SkillRarity.Uncommon)!);
            inventory.LockInventory(LockOrigin.Stun, GameConstants.TicksPerSecond, int.MaxValue);
        });
        new Hands(match, hasKeys: false).Tap(match.Find<WeaponJoystick>(control), Key.Space);
        match.Wait(0.1);
        Assert.Contains(reason, match.Texts);

        match.Wait(1);
        Assert.DoesNotContain(reason, match.Texts);
    }

    [Fact]
    public void What_a_special_does_can_be_read_to_its_end()
    {
        using var match = new HudMatch();
        var view = match.Find<ControlNote>();
        match.Ann.Side.Run(() => match.Find<MatchLessons>().Answer(match.Find<WeaponJoystick>("Special").RectTransform, "special_bluemacaw_description"));
        match.Wait(1);
        var note = match.Find<RectTransform>("note");
        Assert.InRange(note.AnchoredPosition.X + note.Size.X / 2, 0, view.RectTransform.Size.X / 2);
        Assert.InRange(note.Size.X, 300, 700);
        Assert.InRange(note.Size.Y, 100, 300);
    }

    /// <summary>The lesson shows once in a match and in two matches, not during other lessons, and only while the player has the item.</summary>
    [Theory]
    [InlineData(SkillSubCategory.DestructibleBox, "Crate: put it up to stop shots")]
    [InlineData(SkillSubCategory.Barrel, "Barrel: hides you until you fight")]
    [InlineData(SkillSubCategory.Trap, "Trap: bites enemies who step on it")]
    [InlineData(SkillSubCategory.BulletProof, "Vest: put it on to block hits")]
    public void Who_finds_an_item_reads_what_it_does(SkillSubCategory item, string use)
    {
        const InventorySlotType pocket = InventorySlotType.SecondConsumable, otherPocket = InventorySlotType.FirstConsumable;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;

        // The lesson about the special comes first.
        match.Wait(5);
        match.Ann.Side.Run(() => match.Find<MatchLessons>().Answer(match.Find<WeaponJoystick>("Special").RectTransform, "wait_a_moment"));
        Find(pocket);
        Assert.DoesNotContain(use, match.Texts);
        match.Wait(1.2);
        Assert.Contains(use, match.Texts);
        var place = AreaOf(match.Find<RectTransform>("note"));
        Assert.DoesNotContain(match.Root.GetComponentsInChildren<SkillSlotView>(), control => AreaOf(control.RectTransform).Overlaps(place));
        Lose(pocket);
        Assert.DoesNotContain(use, match.Texts);

        // A lesson that was too short to read comes again, with the next item of the same kind.
        Find(otherPocket);
        Assert.Contains(use, match.Texts);
        match.Wait(1);
        Lose(otherPocket);
        Find(pocket);
        Find(otherPocket);
        match.Wait(4);
        Assert.DoesNotContain(use, match.Texts);
        Assert.Equal(1, match.Ann.Side.Run(() => PlayerPreferences.GetTimesToldOf(GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, item).SkillName)));

        void Find(InventorySlotType slot)
        {
            match.Ann.Side.Run(() => inventory.AddSkillInSlot(slot, GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, item).GetSkillProfile(SkillRarity.None)));
            match.Wait(0.5);
        }

        void Lose(InventorySlotType slot)
        {
            match.Ann.Side.Run(() => inventory.RemoveSkillInSlot(slot));
            match.Wait(0.1);
        }

        static Rect AreaOf(RectTransform element) => Rect.FromMinMax(element.TransformPoint(new Vector3(element.Rect.Min, 0)).AsVector2(), element.TransformPoint(new Vector3(element.Rect.Max, 0)).AsVector2());
    }

    /// <summary>A raccoon robs the player, who still holds the stick and may find another crate meanwhile.</summary>
    [Fact]
    public void The_aim_of_a_stolen_crate_vanishes()
    {
        using var match = new HudMatch();
        var (inventory, stick) = (match.Ann.Inventory.Behaviour!, match.Find<WeaponJoystick>("Consumable"));
        match.Ann.Side.Run(() => inventory.AddSkillInSlot(InventorySlotType.FirstConsumable, GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.DestructibleBox).GetSkillProfile(SkillRarity.None)));
        match.Wait(0.5);
        match.Ann.Side.Run(() =>
        {
            var (finger, place) = (new Finger(match.Runtime), Finger.CenterOf(stick));
            finger.Touch(TouchPhase.Began, place);
            finger.Touch(TouchPhase.Moved, place + new Vector2(90, 0));
        });
        match.Wait(0.4);
        Assert.True(HasHint());

        match.Ann.Side.Run(() => inventory.RemoveSkillInSlot(InventorySlotType.FirstConsumable, DropOrigin.Steal));
        match.Wait(0.3);
        Assert.False(HasHint());

        bool HasHint() => match.Ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<SkillHintRenderer>().Any(static hint => hint.GetComponentInChildren<GroundHint>().Exists()));
    }

    /// <summary>The fox's bow gets more precise the longer the player aims.</summary>
    [Fact]
    public void Who_shoots_in_haste_reads_why_he_misses()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        const string advice = "Hold longer to aim better";
        using var match = new HudMatch(character: "cat");
        match.Ann.Side.Run(() =>
        {
            PlayerPreferences.NumberOfMatchesPlayed = 3;
            var inventory = match.Ann.Inventory.Behaviour!;
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Uncommon)!, out _);
        });
        match.Wait(0.5);
        Assert.DoesNotContain(advice, match.Texts);
        new Hands(match, hasKeys: true).Tap(match.Find<WeaponJoystick>("First weapon"), Key.Digit1);
        match.Wait(0.7);
        Assert.Contains(advice, match.Texts);
    }

    [Fact]
    public void A_beginner_without_a_weapon_is_shown_where_one_lies()
    {
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        InventorySlotType[] hands = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];
        var weapon = match.Ann.Side.Run(() =>
        {
            foreach (var hand in hands)
                inventory.RemoveSkillInSlot(hand);

            PlayerPreferences.NumberOfMatchesPlayed = 3;
            var skill = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(hands[0])).GetSkillProfile(SkillRarity.Uncommon)!;
            var drop = Runtime.Current.Get<SceneObjectFactory>().Instantiate<DroppableController>(match.Ann.Own!.Transform.Position + new Vector3(4, 0, 0), Quaternion.Identity);
            drop.SetSkillProfile(skill, DropOrigin.Death, dropOriginNetId: 0);
            ServerSpawnController.SpawnObject(drop.SceneObject);
            return skill;
        });
        match.Wait(3);
        Assert.Contains(match.Root.GetComponentsInChildren<PointerView>(), static pointer => pointer.IsShown);

        match.Ann.Side.Run(() => inventory.AddSkillInSlot(hands[0], weapon));
        match.Wait(1);
        Assert.Empty(match.Root.GetComponentsInChildren<PointerView>());
    }

    [Fact]
    public void An_empty_slot_shows_what_fits_into_it_whoever_is_followed()
    {
        using var match = new HudMatch();
        var own = IconOf("First weapon").Sprite;
        var other = match.Bots.First(bot => PictureOf(bot) != own);
        match.Ann.Side.Run(() =>
        {
            Runtime.Current.Find<MainPlayerHolder>()!.SetupAnyPlayer(other);
            match.Find<GameplaySpectateView>().Setup(rank: 3);
        });
        match.Wait(0.2);
        Assert.Equal(PictureOf(other), IconOf("FirstWeapon").Sprite);

        Image IconOf(string slot) => match.Find<SkillSlotView>(slot).GetComponentsInChildren<Image>(includeInactive: true).First(static image => image.Name == "icon");

        Sprite? PictureOf(SceneObject player) =>
            match.Ann.Side.Run(() => GameCore.Config.SkillsConfig.GetEmptyWeaponSprite(player.GetComponent<GameInventoryController>()!.GetSupportedCategory(InventorySlotType.FirstWeapon)));
    }

    [Fact]
    public void After_an_octopus_with_its_four_weapons_others_can_be_watched()
    {
        using var match = new HudMatch();
        match.Ann.Side.Run(() =>
        {
            var octopus = match.Bots[0].GetComponent<GameInventoryController>()!;
            octopus.AddFourthWeapon(octopus.FirstWeaponBehaviour!);
            match.Find<GameplaySpectateView>().Setup(rank: 3);
        });
        foreach (var (bot, isShown) in match.Bots.Zip([true, false]))
        {
            match.Ann.Side.Run(() => Runtime.Current.Find<MainPlayerHolder>()!.SetupAnyPlayer(bot));
            match.Wait(0.2);
            Assert.Equal(isShown, match.Find<SkillSlotView>("FourthWeapon").SceneObject.ActiveInHierarchy);
        }
    }

    [Fact]
    public void A_rare_weapon_wears_the_crest_of_its_rarity()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        var crest = match.Find<SkillSlotView>("First weapon").GetComponentsInChildren<Image>(includeInactive: true).First(static image => image.Name == "Crest");
        SkillRarity[] rarities = [SkillRarity.Uncommon, SkillRarity.Rare, SkillRarity.Epic, SkillRarity.Legendary, SkillRarity.Unique];
        Assert.Equal([null, "crest_rare", "crest_epic", "crest_legendary", "crest_unique"], rarities.Select(rarity =>
        {
            match.Ann.Side.Run(() => inventory.AddSkillInSlot(slot, GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(rarity)));
            match.Wait(0.1);
            return crest.SceneObject.ActiveSelf ? crest.Sprite!.Name : null;
        }));
    }

    [Fact]
    public void A_special_calls_for_those_who_do_not_know_it()
    {
        using var match = new HudMatch();
        match.Wait(2);
        var call = match.Find<Image>("invitation").SceneObject;
        Assert.True(call.ActiveInHierarchy);
        Assert.Contains("Its tongue grabs an enemy, and the frog leaps after it.", match.Texts);

        var hands = new Hands(match, hasKeys: false);
        for (var use = 0; use < 3; use++)
        {
            match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.ResetCooldown(InventorySlotType.Special));
            hands.Shoot(match.Find<WeaponJoystick>("Special"), Key.Space);
            match.Wait(3);
        }

        match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.ResetCooldown(InventorySlotType.Special));
        match.Wait(1);
        Assert.False(call.ActiveSelf);
    }

    /// <summary>The player lets go while the weapon still needs a few ticks to reload.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_shot_that_comes_a_little_early_goes_off_by_itself(bool hasKeys)
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        var stick = match.Find<WeaponJoystick>("First weapon");
        var hands = new Hands(match, hasKeys);
        match.Ann.Side.Run(() =>
        {
            var category = inventory.GetSupportedCategory(slot);
            inventory.AddSkillInSlot(slot, GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(SkillRarity.Uncommon));
        });
        match.Wait(0.2);
        hands.Shoot(stick, Key.Digit1);
        match.Wait(0.2);
        var shots = Shots();
        Patience.Until(() => match.Ann.Side.Run(() => inventory.RemainingTimeToUseSkill(slot)) <= 7, () => match.Wait(0.05));

        hands.Shoot(stick, Key.Digit1);
        match.Wait(1);
        Assert.Equal(shots + 1, Shots());

        int Shots() => match.Ann.Side.Run(() => inventory.GetSkillUsedId(slot));
    }

    /// <summary>
    /// The camera looks down at an angle, so that the same distance on the screen is longer on the ground. The targets are within the bomb's range.
    /// </summary>
    [Theory]
    [InlineData(3, 0, false)]
    [InlineData(-2, 2.5f, false)]
    [InlineData(3, 0, true)]
    public void A_bomb_comes_down_where_the_mouse_points_unless_that_comes_back(float x, float z, bool comesBack)
    {
        using var match = new HudMatch();
        var own = match.Ann.Own!;
        match.Ann.Side.Run(() =>
        {
            var inventory = match.Ann.Inventory.Behaviour!;
            var bomb = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(InventorySlotType.SecondWeapon));
            Assert.True(inventory.AddSkill(bomb.GetSkillProfile(SkillRarity.Uncommon)!, out _));

            // Switching to the mouse moves the camera a little.
            Runtime.Current.Get<InputState>().SetMousePosition(default);
        });
        match.Wait(4);
        var target = new Vector2(own.Transform.Position.X + x, own.Transform.Position.Z + z);
        var there = OnScreen(x, z);
        new Hands(match, hasKeys: true).Shoot(Key.Digit2, there, comesBack ? OnScreen(0, 0) : there);
        match.Wait(0.3);

        var bombs = match.Ann.Side.Run(() => Runtime.Current.Scenes.FindAll<TimeBombInflictDamageController>().Where(bomb => bomb.GetOwnerId() == own.NetId).ToArray());
        Assert.Equal(comesBack ? 0 : 1, bombs.Length);
        Assert.All(bombs, bomb => Assert.InRange(Vector2.Distance(target, bomb.TimeBombProperties.Target), 0, 0.2f));

        Vector2 OnScreen(float right, float ahead) => match.Ann.Side.Run(() =>
            match.Find<GameplayView>().CameraController.GetComponent<Camera>()!.WorldToScreenPoint(own.Transform.Position + new Vector3(right, 0.6f, ahead)).AsVector2());
    }

    [Fact]
    public void Whoever_still_aims_when_he_wins_has_no_hint_in_the_picture()
    {
        using var match = new HudMatch();
        var finger = new Finger(match.Runtime);
        match.Ann.Side.Run(() =>
        {
            var place = Finger.CenterOf(match.Find<WeaponJoystick>("Special"));
            finger.Touch(TouchPhase.Began, place);
            finger.Touch(TouchPhase.Moved, place + new Vector2(120, 0));
        });
        match.Wait(0.3);
        Assert.NotEmpty(Hints());

        foreach (var other in (SceneObject[])[.. match.Bots, .. match.Referee.PlayersCollection.GuardsInGame])
            match.Ann.Side.Run(() => other.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageBow, true, false));

        // The last opponent's fall is visible before the layout changes.
        for (var waited = 0; waited < 100 && match.Find<GameplayView>().Layout != HudLayout.Over; waited++)
            match.Wait(0.1);

        Assert.Equal(HudLayout.Over, match.Find<GameplayView>().Layout);
        Assert.Empty(Hints());

        MeshRenderer[] Hints() => match.Ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<SkillHintRenderer>().SelectMany(static hint => hint.GetComponentsInChildren<MeshRenderer>()).ToArray());
    }

    /// <summary>Uses low flight as the special, for an animal that cannot fly, so that nothing else ends it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_walks_on_ends_a_special_that_keeps_him_in_place(bool hasKeys)
    {
        const InventorySlotType slot = InventorySlotType.Special;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        var flight = match.Ann.Side.Run(() =>
        {
            var data = inventory.GetSkillInSlot(slot)!.SkillData.Copy();
            data.Set((byte)SkillSubCategory.LowFlight, NetworkDataType.SubCategory);
            data.Set(true, NetworkDataType.IsCancellableByMovement);
            inventory.AddSkillInSlot(slot, new SkillProfile(data));
            inventory.UseSkillInSlot(slot, GameCore.Tick);
            return inventory.SceneObject.AddComponent<Flight>();
        });
        match.Wait(0.3);
        Assert.True(flight.IsFlying);
        Walk();
        Assert.False(flight.IsFlying);

        // While the special cools down, nothing is refused to a player who only walks.
        var refusals = 0;
        match.Ann.Do(input => input.OnSlotError += (_, _) => refusals++);
        Walk();
        Assert.Equal(0, refusals);

        void Walk()
        {
            new Hands(match, hasKeys).Walk(match.Find<FloatingJoystick>());
            match.Wait(0.3);
        }
    }

    [Fact]
    public void A_ring_tells_when_the_next_charge_comes()
    {
        const InventorySlotType slot = InventorySlotType.Special;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        var ring = match.Find<SkillSlotView>("Special").GetComponentsInChildren<Image>(includeInactive: true).First(static image => image.Name == "Running");
        match.Ann.Side.Run(() =>
        {
            var data = inventory.GetSkillInSlot(slot)!.SkillData.Copy();
            data.Set((byte)2, NetworkDataType.MaxCharges);
            inventory.AddSkillInSlot(slot, new SkillProfile(data));
        });
        match.Wait(0.2);
        Assert.False(ring.SceneObject.ActiveSelf);

        match.Ann.Side.Run(() => inventory.UseSkillInSlot(slot, GameCore.Tick));
        match.Wait(1);
        var early = ring.FillAmount;
        Assert.Equal((1, true), (match.Ann.Side.Run(() => inventory.CheckForCharges(slot)), ring.SceneObject.ActiveSelf));
        match.Wait(1);
        Assert.InRange(ring.FillAmount, 0.01f, early - 0.01f);
    }

    [Fact]
    public void One_finger_walks_while_another_one_shoots()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        using var match = new HudMatch();
        var (own, weapon) = (match.Ann.Own!, match.Find<WeaponJoystick>("First weapon"));
        match.Ann.Side.Run(() =>
        {
            var inventory = match.Ann.Inventory.Behaviour!;
            var skill = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot));
            inventory.AddSkillInSlot(slot, skill.GetSkillProfile(SkillRarity.Uncommon));
        });
        match.Wait(0.5);

        var start = own.Transform.Position;
        var (walking, shooting) = (new Finger(match.Runtime, 1), new Finger(match.Runtime, 2));
        match.Ann.Side.Run(() =>
        {
            var rest = Finger.CenterOf(match.Find<FloatingJoystick>()) - new Vector2(100, 50);
            walking.Touch(TouchPhase.Began, rest);
            walking.Touch(TouchPhase.Moved, rest + new Vector2(80, 0));

            // The first finger has switched to the touch layout, which changes the size of the controls.
            var aim = Finger.CenterOf(weapon);
            shooting.Touch(TouchPhase.Began, aim);
            shooting.Touch(TouchPhase.Moved, aim + new Vector2(120, 0));
            shooting.Touch(TouchPhase.Ended, aim + new Vector2(120, 0));
        });
        match.Wait(0.8);
        Assert.True(own.Transform.Position.X > start.X + 1);
        Assert.Equal(1, match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.GetSkillUsedId(slot)));
    }

    /// <summary>Another attack of the player, such as a burst, locks the weapon for a moment.</summary>
    [Fact]
    public void A_throw_whose_aim_is_interrupted_does_not_go_off_by_itself()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        using var match = new HudMatch(character: "cat");
        var (inventory, input) = (match.Ann.Inventory.Behaviour!, match.Runtime.Get<InputState>());
        match.Ann.Side.Run(() =>
        {
            var skill = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot));
            inventory.AddSkill(skill.GetSkillProfile(SkillRarity.Uncommon)!, out _);
            input.SetMousePosition(match.Runtime.Get<Screen>().Size * new Vector2(0.95f, 0.55f));
            input.SetKey(Key.Digit1, true);
        });
        match.Wait(0.4);
        Assert.True(match.Ann.Own!.GetComponent<AimDynamicController>().Exists());

        match.Ann.Side.Run(() => inventory.LockInventory(LockOrigin.Unknown, ticksToLock: 10, int.MaxValue));
        match.Wait(0.2);
        match.Ann.Side.Run(() => input.SetKey(Key.Digit1, false));
        match.Wait(3);
        Assert.Equal(0, match.Ann.Side.Run(() => inventory.GetSkillUsedId(slot)));
    }

    /// <summary>The game loses the focus while the player aims with a weapon that still reloads.</summary>
    [Fact]
    public void A_burst_whose_aim_is_interrupted_leaves_nobody_aiming()
    {
        const InventorySlotType slot = InventorySlotType.ThirdWeapon;
        using var match = new HudMatch(character: "owl");
        var (inventory, input, movement) = (match.Ann.Inventory.Behaviour!, match.Runtime.Get<InputState>(), match.Ann.Own!.GetComponent<MovementController>()!);
        match.Ann.Side.Run(() => inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Uncommon)!, out _));
        match.Wait(0.2);
        new Hands(match, hasKeys: true).Shoot(match.Find<WeaponJoystick>("Third weapon"), Key.Digit3);
        Patience.Until(() => match.Ann.Side.Run(() => inventory.CanAimSkill(slot) && !inventory.CanUseSkill(slot)), () => match.Wait(0.05));

        match.Ann.Side.Run(() => input.SetKey(Key.Digit3, true));
        match.Wait(0.2);
        Assert.True(IsAiming());
        Assert.False(match.Ann.Side.Run(() => inventory.CanUseSkill(slot)));

        match.Ann.Side.Run(input.ReleaseAll);
        match.Wait(0.5);
        Assert.False(IsAiming());

        // An aim keeps its direction when the animal turns.
        bool IsAiming() => match.Ann.Side.Run(() =>
        {
            movement.Transform.Rotation = Rotation.Yaw(Rotation.YawOf(movement.Transform.Forward) + 90);
            return Vector3.Dot(movement.AimDirection, movement.Transform.Forward) < 0.9f;
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_map_opens_over_everything_and_closes_again(bool hasKeys)
    {
        using var match = new HudMatch();
        var map = match.Find<MiniMapViewController>();
        var window = match.Find<RectTransform>("window");
        var hands = new Hands(match, hasKeys);
        var closed = window.Size;
        hands.Tap(window, Key.M);
        match.Wait(0.5);
        Assert.False(map.IsClosed);
        Assert.True(window.Size.X > closed.X * 2);
        hands.Tap(window, Key.Escape);
        match.Wait(0.5);
        Assert.True(map.IsClosed);
        Assert.Equal(closed, window.Size);
    }

    /// <summary>Players in need tap on and on. They pay for one med-kit, even if they have gems for more.</summary>
    [Theory]
    [InlineData(2, 15)]
    [InlineData(3, 15)]
    [InlineData(9, 45)]
    public void Two_taps_without_a_med_kit_buy_one_and_more_taps_use_it_as_it_arrives(int taps, int gems)
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        using var match = OpenMatch.Dedicated();
        match.Profiles["ann"] = new GetPlayerProfileAnswer
        {
            GemBalance = gems,
            ConsumablesConfig = new ConsumablesMatchConfig { IsConsumablesHealthKitEnabled = true, HealthKitPurchaseLimit = 3, HealthKitGemsPrice = { 10 } },
        };
        var visitor = match.Announce("ann");

        // The player knows the special, so that no lesson about it shows.
        visitor.Side.Run(static () =>
        {
            for (var use = 0; use < 3; use++)
                PlayerPreferences.CountUseOfSpecial("frog");
        });
        var view = visitor.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());
        visitor.Connect();
        match.Wait(4);
        var button = view.GetComponentsInChildren<WeaponJoystick>().Single(static stick => stick.Name == "Med-kit");
        var price = view.GetComponentInChildren<ConsumablesPurchaseTooltipView>()!;
        var finger = new Finger(visitor.Side.Runtime);

        // With full health, a tap shows only the price.
        finger.Tap(button);
        Assert.Equal((PurchaseTooltipState.PriceTag, 10), (price.State, price.Price));
        Assert.True(view.GetComponentInChildren<ControlNote>()!.IsShown);

        Hurt(2000);
        match.Wait(5);
        finger.Tap(button);
        Assert.Equal(PurchaseTooltipState.TapConfirm, price.State);
        finger.Tap(button);
        for (var i = 2; i < taps; i++)
        {
            finger.Tap(button);
            Hurt(300);
            match.Wait(0.1);
        }

        Assert.False(view.GetComponentInChildren<ControlNote>()!.IsShown);
        match.Wait(1);
        Assert.Equal((gems - 10, taps == 2), (visitor.Own!.Profile!.GemBalance, visitor.Inventory.HasSkillInSlot(InventorySlotType.FirstMedKit)));
        Assert.Equal(gems >= 20 ? PurchaseTooltipState.PriceTag : taps == 2 ? PurchaseTooltipState.Hidden : PurchaseTooltipState.SoldOut, price.State);
        match.Wait(1);
        Assert.Equal(gems >= 20 ? PurchaseTooltipState.PriceTag : PurchaseTooltipState.Hidden, price.State);

        void Hurt(int damage) =>
            match.ServerSide.Run(() => match.Referee.PlayersCollection.RealPlayersPool.Players[0].GetComponent<HealthController>()!.TakeDamage(damage, null, ChangeHealthOrigin.DamageBow, true, false));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_med_kit_that_comes_a_moment_after_the_call_for_help_heals_at_once(bool isCalled)
    {
        using var match = new HudMatch();
        var health = match.Ann.Own!.GetComponent<HealthController>()!;
        match.Ann.Side.Run(() => health.TakeDamage((int)(health.MaxHealth * 0.8f), null, ChangeHealthOrigin.DamageBow, true, false));
        match.Wait(0.5);
        if (isCalled)
            new Hands(match, hasKeys: true).Tap(match.Find<WeaponJoystick>("Med-kit"), Key.H);

        var before = health.CurrentHealth;
        match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.MedKit).GetSkillProfile(SkillRarity.None)!, out _));
        match.Wait(1);
        Assert.Equal((isCalled, !isCalled), (health.CurrentHealth > before, match.Find<Image>("reminder").SceneObject.ActiveInHierarchy));
    }

    /// <summary>An item can use the med-kit just before the player does.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_double_tap_on_the_last_med_kit_asks_for_no_other(bool isUsedByItem)
    {
        using var match = new HudMatch();
        var (button, finger) = (match.Find<WeaponJoystick>("Med-kit"), new Finger(match.Runtime));
        match.Ann.Side.Run(() =>
        {
            match.Ann.Inventory.Behaviour!.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.MedKit).GetSkillProfile(SkillRarity.None)!, out _);
            match.Ann.Own!.GetComponent<HealthController>()!.TakeDamage(2000, null, ChangeHealthOrigin.DamageBow, true, false);
        });
        match.Wait(0.5);
        if (isUsedByItem)
            match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.UseSkillInSlot(InventorySlotType.FirstMedKit, GameCore.Tick, removeAfterUse: true));
        else
            finger.Tap(button);

        match.Wait(0.2);
        finger.Tap(button);
        match.Wait(0.1);
        Assert.DoesNotContain("No medkit left", match.Texts);

        match.Wait(1.5);
        finger.Tap(button);
        match.Wait(0.1);
        Assert.Contains("No medkit left", match.Texts);
    }

    [Fact]
    public void Whoever_has_used_his_med_kit_does_not_read_on_that_he_has_one()
    {
        using var match = new HudMatch();
        var health = match.Ann.Own!.GetComponent<HealthController>()!;
        match.Ann.Side.Run(() =>
        {
            match.Ann.Inventory.Behaviour!.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.MedKit).GetSkillProfile(SkillRarity.None)!, out _);
            health.TakeDamage((int)(health.MaxHealth * 0.8f), null, ChangeHealthOrigin.DamageBow, true, false);
        });
        match.Wait(1);
        Assert.Contains("You have a medkit!", match.Texts);

        new Hands(match, hasKeys: true).Tap(match.Find<WeaponJoystick>("Med-kit"), Key.H);
        match.Wait(0.5);
        Assert.DoesNotContain("You have a medkit!", match.Texts);
    }

    /// <summary>Shoes for walking on water whose time is over.</summary>
    private sealed class WornOutShoes : Component, IWalkOnWater
    {
        public float WalkOnWaterSeconds => 0;
    }

    private sealed class Flight : Component, ICancellableSkill
    {
        public bool IsFlying { get; private set; } = true;

        public bool CanCancel() => IsFlying;

        public void Cancel() => IsFlying = false;
    }

    private sealed class Motors : IRumble
    {
        public int Pulses { get; private set; }

        public void Pulse() => Pulses++;
    }
}
