/*
 * Checks how a CharacterRenderer looks, moves and sounds: face, turning, legs, particles, weapons,
 * opacity and the shape seen through walls. Most tests act on the shared _fox, which the
 * constructor builds without a template, a character or a view; tests about menus or other animals
 * create their own. A typical test calls the renderer, lets time pass with Frames and reads the
 * result from transforms, animators, particle systems or material property blocks. Helpers near
 * the end, such as Hold, Seen and Shape, turn these into values that are easy to compare.
 */
using System.Numerics;
using System.Reflection;
using Engine.Animation;
using Engine.Network;
using Engine.Particles;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class CharacterRendererTests : RuntimeTest
{
    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");
    private static readonly int XRayColor = ShaderProperty.ToId("_XRayColor");

    private readonly CharacterRenderer _fox;

    /// <summary>
    /// xUnit creates the class anew for each test case, so no state of the fox carries over from
    /// one test to another. The assembly is included before the first asset is loaded.
    /// </summary>
    public CharacterRendererTests()
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        _fox = CharacterRenderer.Create(Load<Model>("Fox"), template: null, new SceneObject("Player"));
        _fox.Setup(character: null, view: null, withSound: false, firstSoundDisabled: false);
    }

    /// <summary>
    /// Ten seconds pass at 60 frames a second, with a blow in every fortieth frame, so the 15 blows
    /// can fall into different moments of a blink.
    /// </summary>
    [Fact]
    public void A_blow_in_the_middle_of_a_blink_leaves_the_eyes_as_large_as_they_are()
    {
        var lid = _fox.Transform.FindDeep("LidL")!;
        var largest = 0f;
        for (var i = 0; i < 600; i++)
        {
            if (i % 40 == 0)
                _fox.OnTakeDamage(100, ChangeHealthOrigin.DamageBow);

            Runtime.Frame(1 / 60.0);
            largest = MathF.Max(largest, lid.LocalScale.X);
        }

        // The maximum shows both errors: a lid that grows beyond 20 and one that does not get back
        // to 20.
        Assert.Equal(20, largest, 0.1f);
    }

    /// <summary>
    /// Collects missing names in a list rather than failing at the first, so that one run reports
    /// them all. Names of CharacterAnimation are looked up in the common Animal controller, those
    /// of a renderer in the controller that belongs to the skin's model.
    /// </summary>
    [Fact]
    public void Every_name_that_a_renderer_uses_is_in_its_animals_controller()
    {
        var missing = new List<string>();
        Check(typeof(CharacterAnimation), Load<AnimatorController>("Animal"));
        foreach (var character in Load<CharactersConfigObject>("CharactersConfigData").CharactersData)
        {
            foreach (var skin in character.Skins.Where(static skin => skin.Model.Exists()))
            {
                // Skins whose renderer asset does not load or has no CharacterRenderer are passed
                // over.
                if (Runtime.Get<AssetDatabase>().Load<SceneObject>(skin.RendererAsset)?.GetComponent<CharacterRenderer>() is { } renderer)
                    Check(renderer.GetType(), AnimalMoves.Of(skin.Model!));
            }
        }

        // Skins may share a renderer and would then report the same name repeatedly.
        Assert.Empty(missing.Distinct());

        void Check(Type renderer, AnimatorController controller)
        {
            // Reflection finds the static AnimatorName fields. DeclaredOnly leaves out those of
            // base classes, so a renderer answers only for names that it declares itself.
            var names = renderer.GetFields(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly)
                .Where(static field => field.FieldType == typeof(AnimatorName))
                .Select(static field => (AnimatorName)field.GetValue(null)!);
            // A name may stand for a parameter or for a state in any layer; it is missing only if
            // it is neither.
            missing.AddRange(names
                .Where(name => controller.FindParameter(name) < 0 && !controller.Layers.Any(layer => layer.Find(name) != null))
                .Select(name => $"{renderer.Name}: {name.Name}"));
        }
    }

    /// <summary>In the lobby, animals may be replaced before their first frame.</summary>
    [Fact]
    public void Animals_that_have_not_started_can_already_leave()
    {
        // ResetState is called straight after Create, with neither Setup nor a frame in between,
        // and must not throw.
        Assert.All(
            Load<CharactersConfigObject>("CharactersConfigData").CharactersData,
            static character => CharacterRenderer.Create(character.Skin.Model!, character.LoadRendererTemplate(), new SceneObject("Player")).ResetState());
    }

    /// <summary>In menus, most animals are invisible until the player turns to them.</summary>
    [Fact]
    public void Every_animal_in_a_menu_carries_its_weapon()
    {
        var bow = Load<SkillsConfigObject>("SkillsConfigData").SkillObjects.Find(static skill => skill.Category == SkillCategory.Bow && skill.Template.Exists())!;
        Assert.All(Load<CharactersConfigObject>("CharactersConfigData").CharactersData, character =>
        {
            // The order matters: the place is switched off after Setup and before Shoulder, so the
            // weapon is handed to an animal that is inactive. It has to be there and enabled two
            // frames after the place is switched on.
            var place = new SceneObject("Place");
            var animal = CharacterRenderer.Create(character.Skin.Model!, character.LoadRendererTemplate(), place);
            animal.Setup(character, place, withSound: false, firstSoundDisabled: false);
            place.SetActive(false);
            animal.Shoulder(bow);
            place.SetActive(true);
            Frames(2);
            Assert.NotEmpty(animal.Look.Weapons);
            Assert.All(animal.Look.Weapons, static weapon => Assert.True(weapon.Enabled));
            // Removes the animal with its place before the next one is created.
            place.Destroy();
        });
    }

    [Fact]
    public void A_face_winces_when_hurt_closes_its_eyes_when_down_and_beams_when_it_wins()
    {
        var eye = _fox.GetComponentsInChildren<Transform>().First(static bone => bone.Name == "EyeR");
        var lid = _fox.GetComponentsInChildren<Transform>().First(static bone => bone.Name == "LidR");
        Frames(2);
        // Look returns whether the eye is open and by how many degrees the lid is turned. The
        // angle is twice the arc cosine of W: about 0.707 gives 90. Math.Min keeps a W slightly
        // above 1 from producing NaN.
        Assert.Equal((true, 0), Look());

        _fox.OnTakeDamage(50, ChangeHealthOrigin.DamageProjectile);
        Frames(10);
        // The lid's turn tells closed eyes apart: 90 for pain, 180 when down and 0 for the
        // winner's smile.
        Assert.Equal((false, 90), Look());

        Frames(40);
        _fox.ShowDizzyAnim();
        Frames(80);
        Assert.Equal((false, 180), Look());

        _fox.ShowReviveAnim();
        Frames(90);

        // The animal may be blinking in this frame.
        for (var i = 0; i < 30 && Look() != (true, 0); i++)
            Frames(1);

        // The loop above ends at the first frame with open eyes or after 30 frames, so eyes that
        // stay closed still fail here.
        Assert.Equal((true, 0), Look());

        _fox.SetupWinAnimation();
        Frames(90);
        Assert.Equal((false, 0), Look());

        // Open eyes are large; the lids that replace closed eyes are rotated.
        (bool IsOpen, int Turn) Look() => (eye.LocalScale.Y > lid.LocalScale.Y / 2, (int)MathF.Round(2 * MathF.Acos(Math.Min(1, MathF.Abs(lid.LocalRotation.W))) * (180 / MathF.PI)));
    }

    /// <summary>
    /// Both cases turn by 80 degrees, one across 180 and the other across 0, where angles wrap
    /// around.
    /// </summary>
    [Theory]
    [InlineData(140, 220)]
    [InlineData(320, 40)]
    public void Animals_turn_smoothly_across_south_and_north(float from, float to)
    {
        Aim(from, frames: 60);
        var before = _fox.Rotation;
        Aim(to, frames: 1);
        // The dot product is the cosine of half the angle between the rotations. The range allows
        // about 1.6 to 36 degrees in one frame; a jump of the whole 80 degrees would give 0.77.
        Assert.InRange(Quaternion.Dot(before, _fox.Rotation), 0.95f, 0.9999f);
    }

    /// <summary>
    /// The fox first aims to the side for 60 frames to settle. Then MovementAxis may change by 0.3
    /// at most from one frame to the next, in the 30 frames after starting and again after
    /// stopping.
    /// </summary>
    [Fact]
    public void Legs_keep_their_step_when_an_animal_that_aims_to_the_side_starts_and_stops()
    {
        Aim(90, frames: 60);
        _fox.StartWalk(walkEffect: false);
        Check();
        _fox.StopWalk(walkEffect: false);
        Check();

        void Check()
        {
            for (var i = 0; i < 30; i++)
            {
                var before = _fox.MovementAxis;
                Aim(90, frames: 1);
                Assert.InRange(Vector2.Distance(before, _fox.MovementAxis), 0, 0.3f);
            }
        }
    }

    /// <summary>
    /// A null yaw ends the aiming. Y must be positive within two frames of the start, so nothing of
    /// the backward direction may linger in the axis.
    /// </summary>
    [Fact]
    public void An_animal_that_has_aimed_backwards_runs_ahead_from_its_first_step()
    {
        Aim(180, frames: 60);
        Aim(null, frames: 60);
        _fox.StartWalk(walkEffect: false);
        Aim(null, frames: 2);
        Assert.InRange(_fox.MovementAxis.Y, 0.1f, 1);
    }

    [Fact]
    public void Winners_are_heard_as_they_pose()
    {
        var audio = Runtime.Get<AudioSystem>();
        audio.AddBank("FoxVoice", Load<AudioBank>("FoxVoice")).Forget();
        var fox = Load<CharactersConfigObject>("CharactersConfigData").CharactersData.First(static animal => animal.Key == "cat");
        var winner = PlayerRenderer.Attach(new SceneObject("Winner"), fox.Skins[0].Model!, fox);
        Frames(2);
        // Silence at this point shows that the sound heard later comes from StartWinAnimation.
        Assert.False(audio.IsPlaying("FoxVictory"));
        winner.StartWinAnimation();
        Frames(5);
        Assert.True(audio.IsPlaying("FoxVictory"));
    }

    /// <summary>Frames are long while a screen loads. Otherwise, all animals of the first screen would cheer at once.</summary>
    [Fact]
    public void An_animal_can_appear_silently()
    {
        const double frame = 0.4;
        var audio = Runtime.Get<AudioSystem>();
        var character = Load<CharactersConfigObject>("CharactersConfigData").CharactersData.First(static animal => animal.Key == "cat");
        var voice = character.LoadVoice();
        // The voice has to be loaded first, or silence would prove nothing. Each round runs a
        // frame while the load is pending, and the test gives up after 30 seconds of real time.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                Frames(1);
                return voice.IsCompleted;
            },
            TimeSpan.FromSeconds(30)));
        var fox = CharacterRenderer.Create(character.Skins[0].Model!, Load<SceneObject>("AnimalRenderer"), new SceneObject("Menu"));
        // Sound is on as such; only the first one is suppressed.
        fox.Setup(character, new SceneObject("Screen"), withSound: true, firstSoundDisabled: true);
        fox.PlayCharStore(disableRandomSound: true);
        // Four frames of 0.4 seconds cover 1.6 seconds in which the cheer must not start.
        for (var i = 0; i < 4; i++)
        {
            Frames(1, frame);
            Assert.False(audio.IsPlaying("FoxVictory"));
        }

        Frames(60);
        // The counterpart: the same animal is heard once the pose is forced, so the silence before
        // was not due to a missing sound.
        fox.ForcePlayCharStore();
        Frames(5, frame);
        Assert.True(audio.IsPlaying("FoxVictory"));
    }

    [Fact]
    public void Animals_in_menus_greet_after_some_rounds_of_doing_nothing()
    {
        var fox = CharacterRenderer.Create(Load<Model>("Fox"), Load<SceneObject>("AnimalRenderer"), new SceneObject("Menu"));
        var lobby = fox.GetComponentInChildren<CharacterLobbyBehaviour>()!;
        var animator = fox.GetComponentInChildren<Animator>()!;
        // Play and GetCurrentState take a layer by its index, which is looked up by name here.
        var layer = animator.Controller!.Layers.ToList().FindIndex(static layer => layer.Name == "Lobby");
        animator.Play("LobbyIdle", layer);
        Frames(1);
        // Entering the idle state sets the number of rounds; both 3 and 7 are allowed.
        Assert.InRange(lobby.LobbyIdleTimes, 3, 7);
        var seconds = 0f;
        // Counts simulated seconds, 1/60 for each frame. Without a greeting the loop stops at 60,
        // which the range below rejects.
        for (; seconds < 60 && !animator.GetCurrentState(layer).IsName("LobbyReaction"); seconds += 1 / 60f)
            Frames(1);

        Assert.InRange(seconds, 3, 40);
    }

    [Fact]
    public void Companions_breathe_beside_a_resting_animal()
    {
        var rat = CharacterRenderer.Create(Load<Model>("Rat"), Load<SceneObject>("RatRenderer"), new SceneObject("Menu"));
        rat.RestCharStore(0.8f);
        // The speed has to reach the animators of the companions as well as the rat's own.
        Assert.All(rat.GetComponentsInChildren<Animator>(), static animator => Assert.Equal(0.8f, animator.Speed));
    }

    /// <summary>
    /// Count adds one when it starts and one after 0.05 seconds. A routine started before the fox
    /// is switched off and one started after it both finish, which makes 4.
    /// </summary>
    [Fact]
    public void Hands_are_filled_again_also_while_nobody_sees_the_animal()
    {
        GivePlayer();
        var steps = 0;
        _fox.StartRoutine(Count());
        _fox.SceneObject.SetActive(false);
        _fox.StartRoutine(Count());
        Frames(10);
        Assert.Equal(4, steps);

        _fox.StartRoutine(Count());
        // The third routine has taken its first step, which makes 5, and destroying the fox keeps
        // it from taking the second.
        _fox.DestroyNow();
        Frames(10);
        Assert.Equal(5, steps);

        IEnumerable<Wait> Count()
        {
            steps++;
            yield return Wait.Seconds(0.05f);
            steps++;
        }
    }

    /// <summary>
    /// Leaving the water does not have to remove the rings at once; they get 150 frames to fade.
    /// </summary>
    [Fact]
    public void Rings_stay_behind_in_the_water()
    {
        _fox.SetIsOnWater(true);
        Frames(60);
        Assert.NotEqual(0, CountParticles());

        _fox.SetIsOnWater(false);
        Frames(150);
        Assert.Equal(0, CountParticles());
    }

    /// <summary>
    /// The fox enters and leaves the water while inactive. The way in must not be made up for when
    /// it is active again.
    /// </summary>
    [Fact]
    public void Who_left_the_water_out_of_sight_comes_back_without_rings()
    {
        _fox.SceneObject.SetActive(false);
        _fox.SetIsOnWater(true);
        _fox.SetIsOnWater(false);
        _fox.SceneObject.SetActive(true);
        Frames(60);
        Assert.DoesNotContain(_fox.GetComponentsInChildren<ParticleSystem>(), static system => system.ParticleCount > 0);
    }

    [Fact]
    public void Who_comes_back_into_sight_still_swims_or_flies()
    {
        var ladybug = CharacterRenderer.Create(Load<Model>("Ladybug"), Load<SceneObject>("LadybugRenderer"), new SceneObject("Player"));
        ladybug.ShowSpecialAnim(new SpecialProperties("LadyBugFlightMode"));
        _fox.SetIsOnWater(true);
        Frames(60);
        // Switching off and on within one frame is enough to interrupt the animators, and both
        // must find their way back to the state they were in.
        foreach (var animal in (CharacterRenderer[])[_fox, ladybug])
        {
            animal.SceneObject.SetActive(false);
            animal.SceneObject.SetActive(true);
        }

        Frames(30);
        Assert.True(_fox.GetComponentInChildren<Animator>()!.GetCurrentState(0).IsName("Swim"));
        var flying = ladybug.GetComponentInChildren<Animator>()!;
        // Swimming is a state of layer 0, whereas hovering belongs to the layer named Special.
        Assert.True(flying.GetCurrentState(flying.GetLayerIndex("Special")).IsName("Hover"));
    }

    [Fact]
    public void Dust_does_not_tell_where_a_hidden_animal_runs()
    {
        _fox.StartWalk(walkEffect: true);
        _fox.SetOpacity(0);
        Frames(30);
        // The dust is judged by the alpha of its start colour, not by the number of particles, so
        // it may still be emitted.
        Assert.All(Dust(), static dust => Assert.Equal(0, dust.Main.StartColor.Color.A));

        // No frame passes before the check, so the colour has to change within SetOpacity.
        _fox.SetOpacity(1);
        Assert.All(Dust(), static dust => Assert.NotEqual(0, dust.Main.StartColor.Color.A));
    }

    /// <summary>
    /// Death and revival follow each other at once, well before the wait of 0.05 seconds is over.
    /// The routine must stay cancelled although the animal is alive again when its time comes.
    /// </summary>
    [Fact]
    public void Death_ends_what_the_animal_was_in_the_middle_of()
    {
        GivePlayer();
        var isDone = false;
        _fox.StartRoutine(Finish());
        _fox.OnDeath();
        _fox.ResetState();
        Frames(10);
        Assert.False(isDone);

        IEnumerable<Wait> Finish()
        {
            yield return Wait.Seconds(0.05f);
            isDone = true;
        }
    }

    /// <summary>
    /// Hiding is counted by weapon name: two calls of ForceHideWeapon take two calls of ShowWeapon.
    /// </summary>
    [Fact]
    public void What_two_hide_two_must_show_again()
    {
        Hold("BowWeapon", InventorySlotType.FirstWeapon);
        _fox.Weapons.ForceHideWeapon("Arrow");
        _fox.Weapons.ForceHideWeapon("Arrow");
        Assert.Equal("Bow", Seen());

        _fox.Weapons.ShowWeapon("Arrow");
        // A change of opacity goes over the renderers too and must not reveal the arrow that is
        // still hidden once.
        _fox.SetOpacity(0.5f);
        Assert.Equal("Bow", Seen());

        _fox.Weapons.ShowWeapon("Arrow");
        Assert.Equal("Arrow Bow", Seen());

        // A call of ShowWeapon without a hidden weapon does not count.
        _fox.Weapons.ShowWeapon("Arrow");
        // Had the surplus call been counted, this one would only make up for it and the arrow
        // would still be seen.
        _fox.Weapons.ForceHideWeapon("Arrow");
        Assert.Equal("Bow", Seen());
    }

    [Fact]
    public void Hidden_arrows_stay_hidden_when_the_animal_comes_into_sight()
    {
        Hold("BowWeapon", InventorySlotType.FirstWeapon);
        _fox.SetOpacity(0);
        Assert.Equal("", Seen());

        // The arrow is hidden while nothing is seen anyway; the request has to be remembered until
        // the opacity returns.
        _fox.Weapons.ForceHideWeapon("Arrow");
        _fox.SetOpacity(1);
        Assert.Equal("Bow", Seen());
        Assert.All(Renderers(), static renderer => Assert.Equal(1, Value(renderer, Concealment)));
    }

    [Fact]
    public void Each_slot_keeps_its_weapon()
    {
        Hold("BowWeapon", InventorySlotType.FirstWeapon);
        Hold("BombWeapon", InventorySlotType.ThirdWeapon);
        Assert.Equal("Bomb", Seen());

        // Returning to the first slot must bring back bow and arrow and put the bomb away.
        Hold("BowWeapon", InventorySlotType.FirstWeapon);
        Assert.Equal("Arrow Bow", Seen());

        // No slot and no weapon mean empty hands.
        _fox.ChangeWeapon(InventorySlotType.None, weapon: null, weaponTexture: null, forceCreate: false);
        Assert.Equal("", Seen());
    }

    /// <summary>
    /// Holders are told apart by their text. While one is left, SetXRay(false) has no effect; it
    /// works once the last has been removed.
    /// </summary>
    [Fact]
    public void The_shape_shines_through_walls_until_nobody_holds_it()
    {
        _fox.Look.AddForceXRay("one");
        _fox.Look.AddForceXRay("two");
        _fox.Look.SetXRay(false);
        _fox.Look.RemoveForceXRay("one");
        _fox.Look.SetXRay(false);
        Assert.True(XRay() > 0);

        _fox.Look.RemoveForceXRay("two");
        _fox.Look.SetXRay(false);
        Assert.Equal(0, XRay());
    }

    [Fact]
    public void Whoever_was_heard_has_the_usual_shape_again()
    {
        _fox.Look.SetXRay(true);
        var usual = Shape();
        // A holder may bring its own colour, which replaces the usual one until the holder is
        // removed.
        _fox.Look.AddForceXRay("heard", new Color(1, 0, 0));
        Assert.Equal(new Color(1, 0, 0), Shape());
        _fox.Look.RemoveForceXRay("heard");
        Assert.Equal(usual, Shape());
    }

    [Fact]
    public void A_skill_that_hides_the_animal_goes_on_after_it_was_seen()
    {
        _fox.Look.ApplyOpacity(0.2f);
        _fox.Look.OnForceVisibility(true, 1);
        Assert.Equal(1, Value(Body(), ShaderProperty.Opacity));

        // The opacity of 0.2 has to be kept while visibility is forced, since this call does not
        // pass it: its second argument is 1 both times.
        _fox.Look.OnForceVisibility(false, 1);
        Assert.Equal(0.2f, Value(Body(), ShaderProperty.Opacity));
    }

    /// <summary>
    /// Throwing empties the hand within 5 frames of the shot, and the bomb is back 60 frames later.
    /// </summary>
    [Fact]
    public void A_thrown_bomb_grows_again_in_the_hand()
    {
        Hold("BombWeapon", InventorySlotType.ThirdWeapon);
        _fox.Throws = true;
        Frames(2);
        _fox.ShowShootAnim();
        Frames(5);
        Assert.Equal("", Seen());

        Frames(60);
        Assert.Equal("Bomb", Seen());
    }

    [Fact]
    public void The_dead_are_not_seen_until_they_come_back()
    {
        Hold("BowWeapon", InventorySlotType.FirstWeapon);
        _fox.OnDeath();
        // Setting an opacity on a dead animal must not enable its body or its weapons; only
        // ResetState brings the body back.
        _fox.SetOpacity(0.9f);
        Assert.False(Body().Enabled);
        Assert.Equal("", Seen());

        _fox.ResetState();
        Assert.True(Body().Enabled);
    }

    private ParticleSystem[] Dust()
    {
        var systems = _fox.Particles!.GetComponentsInChildren<ParticleSystem>();
        // Assert.All could pass on an empty list, so the callers rely on this check that there are
        // systems at all.
        Assert.NotEmpty(systems);
        return systems;
    }

    private int CountParticles() => Dust().Sum(static system => system.ParticleCount);

    /// <summary>
    /// Places the fox beneath an object with the components of a player, as the tests of routines
    /// need it. Switching off the fox later leaves this parent active.
    /// </summary>
    private void GivePlayer()
    {
        var player = new SceneObject("Player");
        player.AddComponent<NetworkIdentity>();
        player.AddComponent<PlayerController>();
        player.AddComponent<PlayerRendererController>();
        _fox.Transform.SetParent(player.Transform, keepWorldPose: false);
    }

    [Fact]
    public void Whoever_dies_in_the_middle_of_a_special_comes_back_armed()
    {
        var zebra = CharacterRenderer.Create(Load<Model>("Zebra"), Load<SceneObject>("ZebraRenderer"), new SceneObject("Player"));
        var kick = new SpecialProperties("KickingGallop");
        zebra.ShowSpecialAnim(kick);
        zebra.OnDeath();
        // The end of the special arrives after the death and before the revival. Weapons hidden
        // for the kick must not stay hidden because of that order.
        zebra.EndSpecialAnim(kick);
        Frames(60);
        zebra.ResetState();
        zebra.ChangeWeapon(InventorySlotType.FirstWeapon, Load<SceneObject>("BowWeapon"), weaponTexture: null, forceCreate: false);
        Assert.Contains(zebra.GetComponentsInChildren<MeshRenderer>(), static renderer => renderer is { Enabled: true, Name: "Bow" });
    }

    /// <summary>
    /// The splinters belong to the end of the roar: none may fly while it is shown. Ruby or Rubies
    /// is chosen by IsPrimal, and only one of them may emit.
    /// </summary>
    [Theory]
    [InlineData(false, "Ruby")]
    [InlineData(true, "Rubies")]
    public void Splinters_fly_from_the_ruby_lions_roar(bool isPrimal, string shown)
    {
        var lion = CharacterRenderer.Create(Load<Model>("Lion1"), Load<SceneObject>("RubyLionRenderer"), new SceneObject("Player"));
        lion.ShowSpecialAnim(new SpecialProperties("RoarGun", IsPrimal: isPrimal));
        Frames(10);
        Assert.Empty(Shown());
        lion.EndSpecialAnim(new SpecialProperties("RoarGun", Duration: 0, IsPrimal: isPrimal));
        Frames(5);
        Assert.Equal([shown], Shown());

        IEnumerable<string> Shown() => lion.GetComponentsInChildren<ParticleSystem>().Where(static system => system.ParticleCount > 0).Select(static system => system.Transform.Parent!.Name).Where(static name => name.StartsWith("Rub", StringComparison.Ordinal));
    }

    /// <summary>
    /// Sets the direction once and then runs frames, with UpdateLoop called after each of them. A
    /// yaw of null stands for an animal that does not aim.
    /// </summary>
    private void Aim(float? yaw, int frames)
    {
        _fox.SetRotation(yaw != null, new Vector3(0, yaw ?? 0, 0));
        for (; frames > 0; frames--)
        {
            Frames(1);
            _fox.UpdateLoop();
        }
    }

    private void Hold(string weapon, InventorySlotType slot) => _fox.ChangeWeapon(slot, Load<SceneObject>(weapon), weaponTexture: null, forceCreate: false);

    /// <summary>
    /// Leaves out disabled renderers and marks on the ground, so what remains is the body and
    /// whatever is visibly held.
    /// </summary>
    private IEnumerable<Renderer> Renderers() => _fox.GetComponentsInChildren<MeshRenderer>().Where(static renderer => renderer is { Enabled: true } and not GroundMark);

    /// <summary>
    /// The names are sorted, so that expected texts such as "Arrow Bow" do not depend on the order
    /// of the children.
    /// </summary>
    private string Seen() => string.Join(' ', Renderers().Where(renderer => renderer != Body()).Select(static renderer => renderer.Name).Order());

    private Renderer Body() => _fox.CharacterModel.GetComponent<Renderer>()!;

    /// <summary>
    /// The alpha of the colour is the strength of the shape; 0 means that nothing shines through.
    /// </summary>
    private float XRay() => Shape().A;

    private Color Shape()
    {
        // Reads the values set for this one renderer into a fresh block, not those of its
        // material.
        var values = new MaterialPropertyBlock();
        Body().GetPropertyBlock(values);
        return values.GetColor(XRayColor);
    }

    private static float Value(Renderer renderer, int property)
    {
        var values = new MaterialPropertyBlock();
        renderer.GetPropertyBlock(values);
        return values.GetFloat(property);
    }

    private T Load<T>(string name) where T : EngineObject => Runtime.Get<AssetDatabase>().Load<T>(name)!;
}
