/*
 * Runs a match with the player Ann and checks which lesson is shown, when, and from which place,
 * such as a control, the ground or the lion. A test changes the world inside Ann.Side.Run, lets
 * the match go on with Wait or Read, and then looks at the lesson's text or place. Read gathers
 * the texts in _read and asserts with each sample that no two places speak at once. xUnit creates
 * a new instance for each test case, so the match and the gathered texts are never shared between
 * cases.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Tests.Hud;
using Game.Screens.Tutorials;

namespace Game.Screens.Tests.Tutorials;

public sealed class MatchLessonTests : IDisposable
{
    /// <summary>
    /// These are the English texts as they appear on the screen, so the tests that use them depend
    /// on a match in English. Other tests look their texts up by key.
    /// </summary>
    private const string Trap = "Trap: bites enemies who step on it", Burrow = "Its tongue grabs an enemy, and the frog leaps after it.", Water = "Not while swimming", MedKit = "You have a medkit!";

    private readonly HudMatch _match = new();
    /// <summary>
    /// Each text is kept once, in the order of its first appearance. A test with a second phase
    /// clears the list in between.
    /// </summary>
    private readonly List<string> _read = [];

    private MatchLessons Lessons => _match.Find<MatchLessons>();

    /// <summary>Several lessons become due at the same moment.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_newcomer_reads_one_thing_at_a_time_and_each_in_the_end(bool hasLion)
    {
        // The lion's tips come from the component that BringLion adds. Without it the other
        // lessons must still be told and the lion's must be missing, which the comparisons with
        // hasLion check.
        if (hasLion)
            BringLion();

        var inventory = _match.Ann.Inventory.Behaviour!;
        // The trap in the slot and the weapon underfoot arrive in one go, while the lesson on the
        // frog's own skill is due as well. This makes the lessons compete for the same moment.
        _match.Ann.Side.Run(() =>
        {
            inventory.AddSkillInSlot(InventorySlotType.SecondConsumable, GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Trap).GetSkillProfile(SkillRarity.None));
            LayDown(inventory.GetSupportedCategory(InventorySlotType.FirstWeapon), SkillRarity.Unique);
        });
        Read(20);
        Assert.Contains(Trap, _read);
        Assert.Contains(Burrow, _read);
        Assert.Contains(_read, static text => text.Contains("stay on it for", StringComparison.Ordinal));
        Assert.Equal(hasLion, _read.Contains("A weapon for you! Stand on it."));

        // The player is badly hurt and swims at the same time.
        _read.Clear();
        // Each component of the animal that implements ILake is told to swim and later to stop, so
        // that they agree on whether it is in the water.
        ILake[] swimmers = [.. _match.Ann.Own!.SceneObject.GetComponents<ILake>()];
        _match.Ann.Side.Run(() =>
        {
            // The medkit, the loss of 80% of the maximum health and the swimming come within one
            // call, so no lesson gets a head start.
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.MedKit).GetSkillProfile(SkillRarity.None)!, out _);
            var health = _match.Ann.Own!.GetComponent<HealthController>()!;
            health.TakeDamage((int)(health.MaxHealth * 0.8f), null, ChangeHealthOrigin.DamageBow, true, false);
            Array.ForEach(swimmers, static swimmer => swimmer.StartSwimming());
        });
        Read(12);
        Assert.Contains(Water, _read);
        Assert.Equal(hasLion, _read.Contains("You're hurt! Use a medkit, or run."));

        // Med-kits cannot be used in the water either.
        Assert.DoesNotContain(MedKit, _read);
        // The list is not cleared here. As the medkit text was just shown to be missing, finding
        // it afterwards proves that it was held back and came on land.
        _match.Ann.Side.Run(() => Array.ForEach(swimmers, static swimmer => swimmer.StopSwimming()));
        Read(5);
        Assert.Contains(MedKit, _read);
    }

    /// <summary>The answer to the player's action comes first, and the interrupted lesson continues afterwards.</summary>
    [Fact]
    public void An_answer_interrupts_a_lesson_which_then_is_read_to_its_end()
    {
        _match.Wait(0.5);
        Assert.Equal(Burrow, Lessons.Text);
        _match.Ann.Side.Run(() => Lessons.Answer(_match.Find<WeaponJoystick>("Med-kit").RectTransform, "gameplay_message_no_health_kit"));
        Assert.Equal("No medkit left", Lessons.Text);
        // Two seconds outlast the answer, so the lesson is back. Four more let it finish, and then
        // nothing may be left on the screen.
        _match.Wait(2);
        Assert.Equal(Burrow, Lessons.Text);
        _match.Wait(4);
        Assert.Equal("", Lessons.Text);
    }

    /// <summary>A lesson that is interrupted again and again does not count as read.</summary>
    [Fact]
    public void Glimpses_do_not_add_up_to_a_lesson()
    {
        // Each round cuts the lesson off soon after it shows. If these short moments were added
        // up, the lesson would count as read after some rounds, and the check at the start of a
        // later round would fail.
        for (var i = 0; i < 6; i++)
        {
            _match.Wait(0.5);
            Assert.Equal(Burrow, Lessons.Text);
            _match.Ann.Side.Run(() => Lessons.Answer(_match.Find<WeaponJoystick>("Med-kit").RectTransform, "gameplay_message_no_health_kit"));
            _match.Wait(1.6);
        }
    }

    /// <summary>The player is badly hurt for two seconds out of three.</summary>
    [Fact]
    public void The_same_text_does_not_come_back_at_once()
    {
        BringLion();
        var (times, before) = (0, "");
        // Sixty rounds of 0.2 seconds make 12 seconds, in cycles of 15 rounds or 3 seconds. The
        // player is hurt in rounds 0, 15, 30 and 45 and healed in rounds 10, 25, 40 and 55, which
        // gives four occasions for a single telling.
        for (var i = 0; i < 60; i++)
        {
            _match.Ann.Side.Run(() =>
            {
                var health = _match.Ann.Own!.GetComponent<HealthController>()!;
                if (i % 15 == 0)
                    health.TakeDamage((int)(health.MaxHealth * 0.8f), null, ChangeHealthOrigin.DamageBow, true, false);
                else if (i % 15 == 10)
                    health.Heal(health.MaxHealth, ChangeHealthOrigin.HealConsumable, force: true);
            });
            _match.Wait(0.2);
            var text = _match.Ann.Side.Run(() => Lessons.Text);
            // Only a change to the tip counts, so a tip that stays for many samples is counted
            // once.
            times += text != before && text == Localized("tutorial_tip_low_health") ? 1 : 0;
            before = text;
        }

        Assert.Equal(1, times);
    }

    /// <summary>The player uses a control each time that the lion begins to speak.</summary>
    [Fact]
    public void An_interrupted_lion_gives_up_after_the_third_time_and_goes_on_to_his_next_hint()
    {
        BringLion(matchNumber: 1);
        // The weapon lies six units away, so that the lion has a second hint to give while the
        // player does not stand on the weapon.
        _match.Ann.Side.Run(() => LayDown(_match.Ann.Inventory.Behaviour!.GetSupportedCategory(InventorySlotType.FirstWeapon), SkillRarity.Unique, new Vector3(6, 0, 0)));
        var told = new List<string>();
        for (var i = 0; i < 100; i++)
        {
            _match.Wait(0.25);
            _match.Ann.Side.Run(() =>
            {
                // Looking and answering share one call, so the lion is cut off in the same moment
                // in which he is found speaking. Each entry in the list therefore stands for one
                // interruption.
                if (Lessons.Place != LessonPlace.Lion)
                    return;

                told.Add(Lessons.Text);
                Lessons.Answer(_match.Find<WeaponJoystick>("Med-kit").RectTransform, "gameplay_message_no_health_kit");
            });
        }

        var (aim, weapon) = (Localized("tutorial_tip_start"), Localized("tutorial_tip_collect_weapons"));
        // The whole list is compared: three attempts at the first hint, three at the second, and
        // no seventh entry in the 25 seconds.
        Assert.Equal([aim, aim, aim, weapon, weapon, weapon], told);
    }

    /// <summary>The player crosses streams, and then stays in one.</summary>
    [Fact]
    public void The_lion_does_not_comment_on_each_stream()
    {
        BringLion();
        _match.Wait(5);
        // The player spends 5 × 0.8 = 4 seconds in water altogether, but never more than 0.8 at a
        // stretch. The tip must depend on one long stay, not on the sum.
        for (var i = 0; i < 5; i++)
        {
            Flood(BiomeType.Water);
            Read(0.8);
            Flood(BiomeType.GrassDefault);
            Read(1.5);
        }

        var tip = Localized("tutorial_tip_water");
        Assert.DoesNotContain(tip, _read);
        Flood(BiomeType.Water);
        Read(8);
        Assert.Contains(tip, _read);

        // Replaces the ground of the whole map by a single kind, so the player is in or out of the
        // water without moving.
        void Flood(BiomeType ground) => _match.Ann.Side.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 64, _ => new BiomeTuple(ground, 1)));
    }

    /// <summary>The player stands on the weapon of another animal, and is hit again and again.</summary>
    [Fact]
    public void Things_underfoot_explain_themselves_only_after_a_fight()
    {
        var inventory = _match.Ann.Inventory.Behaviour!;
        var health = _match.Ann.Own!.GetComponent<HealthController>()!;
        // The first hit lands before the weapon is laid down, so the fight is already on when
        // there is something to explain.
        _match.Ann.Side.Run(() => health.TakeDamage(1, null, ChangeHealthOrigin.DamageBow, true, false));
        // Takes the first weapon that the player's animal cannot use.
        _match.Ann.Side.Run(() => LayDown(GameCore.Config.SkillsConfig.SkillObjects.First(skill => skill.Category.IsWeaponSkill() && !inventory.SupportsCategory(skill.Category)).Category, SkillRarity.Rare));
        for (var i = 0; i < 20; i++)
        {
            _match.Ann.Side.Run(() => health.TakeDamage(1, null, ChangeHealthOrigin.DamageBow, true, false));
            _match.Wait(0.2);
            // The lesson and the title of the thing must both be silent during the fight, so both
            // are asked in the same moment.
            Assert.True(_match.Ann.Side.Run(() => Lessons.Place != LessonPlace.Ground && Runtime.Current.Get<DroppableTitles>().IsQuiet));
        }

        _match.Wait(4);
        Assert.Equal(LessonPlace.Ground, _match.Ann.Side.Run(() => Lessons.Place));
    }

    /// <summary>The first match has scripted texts, during which lessons wait.</summary>
    [Fact]
    public void Nothing_else_is_told_while_somebody_leads_the_player()
    {
        _match.Ann.Side.Run(() => Lessons.Script = "onboarding_weapons");
        _match.Ann.Side.Run(() => LayDown(_match.Ann.Inventory.Behaviour!.GetSupportedCategory(InventorySlotType.FirstWeapon), SkillRarity.Unique));
        // Gives the scripted text time to take over before the collecting starts, since the
        // comparison below allows no other text.
        _match.Wait(0.2);
        Read(3);
        Assert.Equal([Localized("onboarding_weapons")], _read);
    }

    /// <summary>After ten matches players know how to pick things up.</summary>
    [Theory]
    [InlineData(9, true)]
    [InlineData(10, false)]
    public void Newcomers_read_how_to_get_a_thing(int matches, bool isTold)
    {
        _match.Ann.Side.Run(() =>
        {
            // The count is set before the weapon appears, so the decision is made with it. The
            // limit itself is excluded: 9 matches still bring the explanation, 10 do not.
            PlayerPreferences.NumberOfMatchesPlayed = matches;
            LayDown(_match.Ann.Inventory.Behaviour!.GetSupportedCategory(InventorySlotType.FirstWeapon), SkillRarity.Uncommon);
        });
        Read(5);
        Assert.Equal(isTold, _read.Exists(static text => text.Contains("stay on it for", StringComparison.Ordinal)));
    }

    /// <summary>The weapon lies below the player's frog in the picture, where an arrow from above would cover the frog.</summary>
    [Fact]
    public void The_arrow_to_a_weapon_leaves_the_players_animal_free()
    {
        _match.Ann.Side.Run(() => LayDown(_match.Ann.Inventory.Behaviour!.GetSupportedCategory(InventorySlotType.FirstWeapon), SkillRarity.Uncommon, new Vector3(0, 0, -2.2f)));
        _match.Wait(1);
        _match.Ann.Side.Run(() =>
        {
            var arrow = Assert.Single(_match.Root.GetComponentsInChildren<PointerView>(), static pointer => pointer.IsShown);
            var images = arrow.GetComponentsInChildren<Image>().Single(static image => image.Name == "arrow").RectTransform;
            // Measures the middle of the arrow's picture, not the position of the view around it,
            // and turns it into pixels for the comparison with the animal.
            var middle = CanvasPoints.ToScreen(images, images.TransformPoint(new Vector3(images.Rect.Center, 0)));
            // The point is raised by 0.6 from the animal's position, to aim at the body and not at
            // the ground beneath it.
            var animal = _match.Find<GameplayView>().CameraController.GetComponent<Camera>()!.WorldToScreenPoint(_match.Ann.Own!.Transform.Position + Vector3.UnitY * 0.6f).AsVector2();
            Assert.True(Vector2.Distance(middle, animal) > 100, $"The arrow is at {middle}, the frog at {animal}");
        });
    }

    /// <summary>Weapons lie all around the player, and arrows to each of them would point everywhere.</summary>
    [Fact]
    public void One_arrow_leads_out_of_the_picture()
    {
        BringLion();
        _match.Ann.Side.Run(() =>
        {
            // The weapons lie 12 or 13 units away on three sides. That is far enough to be out of
            // the picture, as the last check confirms for the one that gets the arrow.
            foreach (var aside in (ReadOnlySpan<Vector3>)[new(13, 0, 0), new(-12, 0, 0), new(0, 0, 13)])
                LayDown(_match.Ann.Inventory.Behaviour!.GetSupportedCategory(InventorySlotType.FirstWeapon), SkillRarity.Unique, aside);
        });
        _match.Wait(1.5);
        _match.Ann.Side.Run(() =>
        {
            var arrow = Assert.Single(_match.Root.GetComponentsInChildren<PointerView>(), static pointer => pointer.IsShown);
            Assert.False(arrow.IsTargetInSight);
        });
    }

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// The text is looked up on Ann's side, as the lessons are, so that both use the same language.
    /// </summary>
    private string Localized(string key) => _match.Ann.Side.Run(() => Localize(key));

    /// <summary>
    /// The gameplay screen has to be the current one, or the cast fails. With match number 1 the
    /// lion begins with the hint on aiming.
    /// </summary>
    private void BringLion(int matchNumber = 2) => _match.Ann.Side.Run(() =>
        new SceneObject("Tips").AddComponent<TutorialContextualTipRuler>().Setup((GameplayViewController)Runtime.Current.Get<SceneWireframe>().CurrentViewController!, matchNumber));

    /// <summary>
    /// Has to be called inside Ann.Side.Run, because it relies on the current runtime. The offset
    /// counts from the player's animal, and without one the thing lies right underfoot.
    /// </summary>
    private void LayDown(SkillCategory category, SkillRarity rarity, Vector3 aside = default)
    {
        var drop = Runtime.Current.Get<SceneObjectFactory>().Instantiate<DroppableController>(_match.Ann.Own!.Transform.Position + aside, Quaternion.Identity);
        // The profile is set before the object is spawned, so that it already is a particular
        // weapon when it enters the match.
        drop.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(rarity)!, DropOrigin.Death, dropOriginNetId: 0);
        ServerSpawnController.SpawnObject(drop.SceneObject);
    }

    /// <summary>Collects all lesson texts that show during some seconds.</summary>
    private void Read(double seconds)
    {
        // Samples every 0.1 seconds, so a text that shows for less than that can be missed.
        // Read(0.8) takes about eight samples.
        for (; seconds > 0; seconds -= 0.1)
        {
            _match.Wait(0.1);
            var text = _match.Ann.Side.Run(() => Lessons.Text);
            if (text.Length > 0 && !_read.Contains(text))
                _read.Add(text);

            // Asks the views themselves and not Lessons.Place, because a view that lingers after
            // its turn would not show up there.
            _match.Ann.Side.Run(() =>
            {
                var titles = Runtime.Current.Get<DroppableTitles>();
                var lion = Runtime.Current.Scenes.FindFirst<TutorialContextualTipView>();
                var places = new List<LessonPlace>();
                if (_match.Find<ControlNote>().IsShown)
                    places.Add(LessonPlace.Control);
                // Titles may have something to explain and yet be quiet, for example during a
                // fight. Only what is really shown counts.
                if (titles.Explaining.Exists() && !titles.IsQuiet)
                    places.Add(LessonPlace.Ground);
                if (lion.Exists() && lion.GetComponentsInChildren<Text>().Any(static words => words.Value.Length > 0))
                    places.Add(LessonPlace.Lion);

                Assert.True(places.Count <= 1, $"{string.Join(", ", places)} at once, {text}");
            });
        }
    }
}
