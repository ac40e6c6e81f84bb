/*
 * Checks which particle effects, opacity and model state a player shows after hits, status
 * effects, specials and changes of animal. The constructor attaches one player to a fox model, and
 * each test drives it directly, without a match: it starts or ends something, may let frames pass
 * and then reads what is visible. Many tests compare the names from Playing, while others count
 * live particles or inspect colour, position and scale. The fading tests step with Frame, which
 * also updates the player, and Become swaps the animal where a test needs another one.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Players;

public sealed class PlayerRendererTests : RuntimeTest
{
    private readonly PlayerRenderer _player;

    public PlayerRendererTests()
    {
        ContentTypes.Include(typeof(PlayerRenderer).Assembly);
        _player = PlayerRenderer.Attach(new SceneObject("Player"), Runtime.Get<AssetDatabase>().Load<Model>("Fox")!);
        Frames(1);
    }

    /// <summary>
    /// The rows sit near the limits: 100 is still a small hit, 101 is already a medium one and 201
    /// is a big one. Tests that want a big burst pass 300.
    /// </summary>
    [Theory]
    [InlineData(100, "HitSmall")]
    [InlineData(101, "HitMedium")]
    [InlineData(201, "HitBig")]
    public void Harder_hits_burst_more(int damage, string effect)
    {
        _player.StartHitAnimation(Hit(damage, SkillSubCategory.None));
        Assert.Equal([effect], Playing());
    }

    [Theory]
    [InlineData(EffectType.Stun)]
    [InlineData(EffectType.Frozen)]
    [InlineData(EffectType.Blind)]
    [InlineData(EffectType.SnakePoisonFangs)]
    [InlineData(EffectType.Flames)]
    [InlineData(EffectType.SlowStatus)]
    public void What_lasts_is_seen_all_the_time(EffectType effect)
    {
        // Duration 0 sets no end here: the effect must still show after eight rounds of 10 frames.
        // Live particles are counted because a system can be playing with none left, which would
        // look like a gap.
        _player.Status.StartEffect(effect, 0);
        for (var i = 0; i < 8; i++)
        {
            Frames(10);
            Assert.Contains(_player.GetComponentsInChildren<ParticleSystem>(), static system => system.ParticleCount > 0);
        }
    }

    /// <summary>The signs of a status fade for a while after its end.</summary>
    [Theory]
    [InlineData(EffectType.DamageUp)]
    [InlineData(EffectType.Blind)]
    public void What_begins_again_shortly_after_its_end_is_seen(EffectType effect)
    {
        _player.Status.StartEffect(effect, 0);
        Frames(30);
        _player.Status.StopEffect(effect);
        // Three frames leave the old signs still fading at the restart. The 200 frames afterwards
        // give a late end of the first run time to take the second one away, which must not
        // happen.
        Frames(3);
        _player.Status.StartEffect(effect, 0);
        Frames(200);
        Assert.Contains(_player.GetComponentsInChildren<ParticleSystem>(), static system => system.ParticleCount > 0);
    }

    [Theory]
    [InlineData(EffectType.Stun)]
    [InlineData(EffectType.BuffaloThrust)]
    public void What_shows_a_blow_is_gone_when_it_has_worn_off(EffectType blow)
    {
        // The blow ends by its duration of 1, without StopEffect: it still shows after 30 frames
        // and is gone after 70.
        _player.Status.StartEffect(blow, 1);
        Frames(30);
        Assert.NotEmpty(Playing());
        Frames(40);
        Assert.Empty(Playing());
    }

    [Fact]
    public void No_gust_follows_an_eagle_that_has_landed()
    {
        _player.StartSpecialAnim(new SpecialProperties("FlyDive"));
        Frames(10);
        Assert.NotEmpty(Playing());
        _player.EndSpecialAnim(new SpecialProperties("FlyDive"));
        Frames(60);
        Assert.Empty(Playing());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_ones_own_player_is_shown_where_a_hit_came_from(bool isOwn)
    {
        _player.SetPlayerColors(new PlayerSide(IsHolder: isOwn));
        _player.StartHitAnimation(Hit(300, SkillSubCategory.None));
        Assert.Equal(isOwn, Playing().Contains("HitFrom"));
    }

    [Fact]
    public void Hits_from_two_sides_are_both_seen_where_they_came_from()
    {
        _player.SetPlayerColors(new PlayerSide(IsHolder: true));
        // The third hit comes from the same side as the first and must not leave a third sign.
        foreach (var direction in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitX])
        {
            _player.StartHitAnimation(Hit(300, SkillSubCategory.None) with { Direction = direction });
            Frames(3);
        }

        // The signs must not turn with the player.
        _player.Transform.Parent!.Rotation = Rotation.Yaw(90);
        Frames(1);

        // For each name, one sign has to point each way along X. Had they turned by 90 degrees
        // with the parent, X would round to 0; rounding also removes small errors of the rotation.
        foreach (var sign in (string[])["HitFrom", "HitBig"])
            Assert.Equal([-1, 1], _player.GetComponentsInChildren<PooledParticleSystem>().Where(effect => effect.IsPlaying && effect.Name == sign).Select(static effect => MathF.Round(effect.Transform.Forward.X)).Order());
    }

    /// <summary>Fire hurts five times a second, and each time the lion rages. With vampire teeth, each hit of a burst bites and heals.</summary>
    [Fact]
    public void Signs_that_come_fast_do_not_pile_up()
    {
        for (var hits = 0; hits < 4; hits++)
        {
            _player.Status.StartEffect(EffectType.Rage, 0);
            _player.Status.StartEffect(EffectType.VampireTeeth, 0);
            _player.Status.ShowHealEffect();
            Frames(9);
        }

        // The wave of the first rage has passed.
        Assert.Equal((0, 1, 2), (Count("RageEffect"), Count("Upper"), Count("HealingBondEffect")));

        // Single also fails if a second system of that name exists, so repeated starts have to
        // share one.
        int Count(string name) => _player.GetComponentsInChildren<ParticleSystem>().Single(part => part.Name == name).ParticleCount;
    }

    [Fact]
    public void A_grabbing_claw_does_not_burst()
    {
        // With SkillSubCategory.None, a damage of 300 would show HitBig; the subcategory alone
        // suppresses it.
        _player.StartHitAnimation(Hit(300, SkillSubCategory.ClawGrab));
        Assert.Empty(Playing());
    }

    [Fact]
    public void Shots_slide_off_a_shell_as_long_as_somebody_is_in_it()
    {
        var turtle = Runtime.Get<AssetDatabase>().Load<CharacterObject>("TurtleCharacter")!;
        _player.SetupCharacterRenderer(turtle, turtle.Skin.Model!);
        Frames(1);
        _player.StartSpecialAnim(new SpecialProperties("Immunity", Duration: 3));
        _player.StartHitAnimation(Hit(300, SkillSubCategory.None));
        Assert.Contains("ShellRicochet", Playing());
        Assert.DoesNotContain("HitBig", Playing());

        _player.EndSpecialAnim(new SpecialProperties("Immunity"));
        _player.StartHitAnimation(Hit(300, SkillSubCategory.None));
        Assert.Contains("HitBig", Playing());
    }

    [Fact]
    public void Only_the_latest_speed_of_a_rocket_shows()
    {
        _player.Status.StartEffect(EffectType.TurboRocketSpeed1, 0);
        _player.Status.StartEffect(EffectType.TurboRocketSpeed2, 0);
        Assert.Contains("TurboRocketSpeed2Effect", Playing());
        Assert.DoesNotContain("TurboRocketSpeed1Effect", Playing());

        // Speed 3 was not started, yet its stop must remove the sign of speed 2: ending one stage
        // clears the stage that shows.
        _player.Status.StopEffect(EffectType.TurboRocketSpeed3);
        Assert.DoesNotContain("TurboRocketSpeed2Effect", Playing());
    }

    [Fact]
    public void Fire_does_not_hurt_as_long_as_anything_protects()
    {
        // Protections are counted: two starts and one end leave one, so the sign stays.
        _player.Status.EnableFireRetardant(9);
        _player.Status.EnableFireRetardant(9);
        _player.Status.DisableFireRetardant();
        Assert.Equal(["FireRepellentEffect"], Playing());

        // One protection is left, so the second of these ends is surplus. The count must stop at
        // 0: at -1, the next start would only bring it back to 0 and show no sign.
        _player.Status.DisableFireRetardant();
        _player.Status.DisableFireRetardant();
        _player.Status.EnableFireRetardant(9);
        Assert.Equal(["FireRepellentEffect"], Playing());
    }

    [Fact]
    public void Two_blinks_in_a_row_are_both_seen()
    {
        _player.Status.StartEffect(EffectType.BlinkIn, 0, Vector3.UnitX, Quaternion.Identity);
        _player.Status.StartEffect(EffectType.BlinkIn, 0, Vector3.UnitZ, Quaternion.Identity);
        Assert.Equal(["BlinkInEffect", "BlinkInEffect"], Playing());
    }

    [Fact]
    public void A_knockback_shows_its_reach_and_stays_where_it_began()
    {
        _player.Status.StartEffect(EffectType.SpecialKnockback, 4.2f);
        Frame();
        // The ring is sought in the scenes and not below the player, since it stays behind when
        // the player moves.
        var ring = Runtime.Scenes.FindAll<ParticleSystem>().First(static shown => shown.Name.StartsWith("SpecialKnockback", StringComparison.Ordinal) && shown.IsPlaying).Transform;
        // A reach of 4.2 gives a scale of 2, so one unit of scale stands for 2.1 units of reach.
        Assert.Equal(2, ring.LossyScale.X, 0.01f);

        var place = ring.Position;
        _player.Transform.Position += 3 * Vector3.UnitX;
        Frame();
        Assert.Equal(place, ring.Position);
    }

    [Fact]
    public void Lightning_looks_dangerous_to_enemies_only()
    {
        _player.Status.StartEffect(EffectType.ElectricGauntlets, 5, 3.2f, true, 7u);
        var harmless = ColorOfRing();
        // The two starts differ only in the flag: true gives a bluish ring, false a reddish one.
        // Without this stop, ColorOfRing could find the first ring again and compare it with
        // itself.
        _player.Status.StopEffect(EffectType.ElectricGauntlets);
        Frame();
        _player.Status.StartEffect(EffectType.ElectricGauntlets, 5, 3.2f, false, 7u);
        var harmful = ColorOfRing();
        Assert.True(harmless.B > harmless.R && harmful.R > harmful.B);

        Color ColorOfRing() =>
            Runtime.Scenes.FindAll<ParticleSystem>().First(static shown => shown.Name.StartsWith("ElectricGauntlets", StringComparison.Ordinal) && shown.IsPlaying).Main.StartColor.Color;
    }

    [Theory]
    [InlineData(EffectType.Defibrillator)]
    [InlineData(EffectType.SelfDefibrillatorRevive)]
    [InlineData(EffectType.ElectricGauntlets)]
    [InlineData(EffectType.DamageUp)]
    public void What_belongs_on_the_surface_stays_there_when_the_player_walks_out_of_water(EffectType effect)
    {
        _player.SetIsOnWater(true);
        // In water the player is shifted by the animal's offset, while the effect must sit at
        // height 0. Leaving the water moves the player without a new start, so the running effect
        // has to correct its own height.
        _player.Transform.Position = new Vector3(0, -_player.Character!.WaterYOffset, 0);
        _player.Status.StartEffect(effect, 0);
        AssertOnSurface();

        _player.SetIsOnWater(false);
        _player.Transform.Position = Vector3.Zero;
        AssertOnSurface();

        void AssertOnSurface()
        {
            Frames(1);
            // Assert.All passes on an empty list, so this line first makes sure that the effect is
            // there.
            Assert.Contains($"{effect}Effect", Playing());
            Assert.All(_player.GetComponentsInChildren<PooledParticleSystem>().Where(shown => shown.Name == $"{effect}Effect"), static shown => Assert.Equal(0, shown.Transform.Position.Y, 0.001f));
        }
    }

    [Fact]
    public void The_player_fades_within_a_tenth_of_a_second()
    {
        // The target of -2 must end as 0. Three frames are 0.05 s, half of the fade, so the
        // opacity is near 0.5; after seven frames, about 0.117 s, it is exactly 0 and the body's
        // renderer is off.
        _player.SetOpacity(-2, force: false);
        for (var i = 0; i < 3; i++)
            Frame();

        Assert.InRange(_player.Opacity, 0.4f, 0.6f);
        for (var i = 0; i < 4; i++)
            Frame();

        Assert.Equal(0, _player.Opacity);
        Assert.False(_player.Character!.CharacterModel.GetComponent<Engine.Rendering.Renderer>()!.Enabled);
    }

    [Fact]
    public void Who_comes_back_from_the_dead_is_seen_again()
    {
        // The renderer is fetched once, so the respawn must switch this same one on again.
        var body = _player.Character!.CharacterModel.GetComponent<Engine.Rendering.Renderer>()!;
        _player.ShowDeathAnim();
        _player.HideRenderer();
        Frame();
        Assert.False(body.Enabled);

        _player.ShowRespawn();
        Frame();
        Assert.True(body is { Enabled: true, IsActiveAndEnabled: true });
    }

    [Fact]
    public void A_fox_that_has_grown_stays_so_when_it_dashes()
    {
        Become("Fox");
        _player.Status.StartEffect(EffectType.InflatableMusclesInitialize, 1.4f);
        // After the dash, the scale has to return to the grown 1.4 and not to the plain size.
        _player.StartSpecialAnim(new SpecialProperties("Dash", Duration: 0.2f));
        Frames(60);
        Assert.Equal(1.4f, _player.Character!.CharacterModel.LossyScale.X, 0.01f);
    }

    [Fact]
    public void Who_is_hit_while_it_is_squashed_does_not_stay_white()
    {
        Become("RatMinion");
        _player.Character!.Look.PlayDamageTintAnimation(100);
        // The squash comes 4 frames into the tint and must not freeze it: W of _MixColor has to be
        // back at 0 in the end.
        Frames(4);
        ((MinionRenderer)_player.Character).Squash();
        Frames(60);
        var values = new Engine.Rendering.MaterialPropertyBlock();
        _player.Character.CharacterModel.GetComponent<Engine.Rendering.Renderer>()!.GetPropertyBlock(values);
        Assert.Equal(0, values.GetVector("_MixColor").W, 0.01f);
    }

    [Fact]
    public void Who_is_struck_in_a_leap_lands_on_the_ground()
    {
        Become("Panther");
        _player.StartSpecialAnim(new SpecialProperties(HideAndPounceController.Special, Range: 1, Duration: 0.3f));
        Frames(8);
        // The critical hit interrupts the leap. The height checked below is local to the player,
        // so 0 means that the model is back where the player stands.
        _player.Status.ShowCriticalHit();
        Frames(30);
        Assert.Equal(0, _player.Character!.CharacterModel.LocalPosition.Y, 0.001f);
    }

    [Theory]
    [InlineData("Shark", "Primal")]
    [InlineData("BlueMacaw", "Speed")]
    [InlineData("BlueMacaw", "Encore")]
    [InlineData("Ladybug", "Trail")]
    [InlineData("Beaver", "Chips")]
    public void What_lasts_around_an_animal_does_not_betray_it(string animal, string effect)
    {
        Become(animal);
        var aura = _player.GetComponentsInChildren<PooledParticleSystem>().Single(shown => shown.Name == effect);
        aura.Play();
        // Fading must not stop the aura: it goes on playing with an alpha of 0, in its child
        // systems too.
        _player.SetOpacity(0, force: false);
        for (var i = 0; i < 60; i++)
            Frame();

        Assert.Contains(effect, Playing());
        Assert.All(aura.GetComponentsInChildren<ParticleSystem>(), static shown => Assert.Equal(0, shown.Main.StartColor.Color.A));
    }

    [Fact]
    public void A_field_that_was_charged_in_hiding_has_its_colour_when_it_is_seen()
    {
        _player.SetOpacity(0, force: true);
        // The field starts while the opacity is 0, so its alpha hides it, but its red must be kept
        // for the moment when the opacity rises again.
        _player.Status.StartEffect(EffectType.ElectricGauntlets, 0, 2f, false);
        var field = _player.GetComponentsInChildren<PooledParticleSystem>().Single(static shown => shown.Name == "ElectricGauntletsEffect").GetComponentInChildren<ParticleSystem>()!;
        Assert.Equal(0, field.Main.StartColor.Color.A);

        _player.SetOpacity(1, force: true);
        Assert.Equal(1, field.Main.StartColor.Color.R);
    }

    [Fact]
    public void Bubbles_and_a_splash_show_where_somebody_dives()
    {
        _player.Status.PlaySnorkelParticle(3);
        _player.Status.SplashWater();
        // Hiding the body this way leaves both effects opaque; an opacity of 0 hides them as well.
        _player.ForceHidePlayerRenderer(true);
        for (var i = 0; i < 20; i++)
            Frame();

        var shown = _player.GetComponentsInChildren<PooledParticleSystem>().Where(static effect => effect.Name is "SnorkelEffect" or "WaterSplashEffect").Select(static effect => effect.GetComponentInChildren<ParticleSystem>()!).ToArray();
        Assert.Equal([1, 1], shown.Select(static part => part.Main.StartColor.Color.A));

        _player.SetOpacity(0, force: true);
        Assert.Equal([0, 0], shown.Select(static part => part.Main.StartColor.Color.A));
    }

    [Fact]
    public void What_hung_on_one_animal_serves_the_next_one()
    {
        _player.Status.StartEffect(EffectType.PoisonHands, 0);
        _player.Status.EnableFireRetardant(9);
        // The effects are reset before the old animal is destroyed and a new model is set up.
        // Starting the same effect again shows whether it still works on the new one, and the
        // empty log rules out errors on the way.
        _player.ResetState();
        _player.DestroyCharacterRenderer();
        _player.SetupCharacterRenderer(character: null, Runtime.Get<AssetDatabase>().Load<Model>("Owl")!);
        Frames(1);
        Assert.Empty(Playing());

        _player.Status.StartEffect(EffectType.PoisonHands, 0);
        Assert.Equal(["PoisonHandsEffect"], Playing());
        Assert.Empty(Logged);
    }

    private void Become(string animal)
    {
        // The asset's name is the animal plus "Character", so "Panther" loads "PantherCharacter".
        // Effects that belong to an animal can be looked up only after this call.
        var character = Runtime.Get<AssetDatabase>().Load<CharacterObject>($"{animal}Character")!;
        _player.SetupCharacterRenderer(character, character.Skin.Model!);
        Frames(1);
    }

    private void Frame()
    {
        // The runtime advances by a sixtieth of a second, then the player is updated by hand, as
        // no match drives it. The frame counts of the fading tests rest on this length.
        Runtime.Frame(1 / 60.0);
        _player.UpdateOutsideMatch();
    }

    /// <summary>
    /// The player's effects are searched anew at each use, and a name appears twice if two such
    /// effects play. Running dust is left out so that exact lists and checks for emptiness hold.
    /// </summary>
    private IEnumerable<string> Playing() =>
        _player.GetComponentsInChildren<PooledParticleSystem>().Where(static effect => effect.IsPlaying && !effect.Name.StartsWith("RunDust", StringComparison.Ordinal)).Select(static effect => effect.Name);

    /// <summary>
    /// The hit runs along X, is not critical and carries no status, so damage and subcategory
    /// decide what shows.
    /// </summary>
    private static HitData Hit(int damage, SkillSubCategory kind) =>
        new(0, 0, damage, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, kind, false, null);
}
