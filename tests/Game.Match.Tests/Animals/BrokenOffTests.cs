/*
 * Drives a PlayerRenderer by hand, frame by frame, through aiming, specials, falls and deaths, and
 * looks at what is left on screen. InMatch runs a test inside the client's runtime with a referee
 * in place; Create must come next, since it sets the _player that the other helpers use. Frame
 * advances the engine and the renderer together. Whether an animal holds its weapon is read from
 * the visible bow, and whether it still aims from the animator's "Special" layer.
 */
using Engine.Animation;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Simulation;

namespace Game.Match.Tests.Animals;

/// <summary>Checks how an animal looks before its special begins, and after something has interrupted it.</summary>
public sealed class BrokenOffTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 1);
    /// <summary>
    /// Create replaces it for each animal, so the helpers look at the latest one.
    /// </summary>
    private PlayerRenderer _player = null!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Nobody_takes_up_his_weapon_between_the_aim_of_his_special_and_the_special() => InMatch(() =>
    {
        // Names are gathered and asserted at the end, so that one run reports all the animals that
        // fail and not just the first.
        var (flashing, unarmed) = (new List<string>(), new List<string>());
        foreach (var character in Load<CharactersConfigObject>("CharactersConfigData").CharactersData)
        {
            Create(character);
            var special = SpecialOf(character);
            for (var i = 0; i < 20; i++)
            {
                // The aim is shown anew before each frame, as it would be while a player keeps
                // aiming.
                _player.ShowAimAnim(special, isCancelling: false);
                Frame();
            }

            // The weapon's visibility in the last frame of the aim is compared with the first
            // frame after it. An animal may aim with or without its weapon, but must not switch in
            // that one frame, or the weapon would flash up before the special starts.
            var isArmed = IsArmed();
            _player.HideAimAnim(special);
            Frame();
            if (IsArmed() != isArmed)
                flashing.Add(character.Key);

            // The server has refused the special.
            for (var i = 0; i < 36; i++)
                Frame();

            // After 36 frames, 0.6 seconds, without a special, the weapon must be back in hand.
            if (!IsArmed())
                unarmed.Add(character.Key);
        }

        Assert.Empty(flashing);
        Assert.Empty(unarmed);
    });

    [Fact]
    public void Whoever_falls_while_he_aims_his_special_holds_his_weapon_when_he_is_up_again() => InMatch(() =>
    {
        var unarmed = new List<string>();
        foreach (var character in Load<CharactersConfigObject>("CharactersConfigData").CharactersData)
        {
            Create(character);
            var special = SpecialOf(character);
            for (var i = 0; i < 20; i++)
            {
                _player.ShowAimAnim(special, isCancelling: false);
                Frame();
            }

            // Fall also ends the aim, and gives the animal a second on the ground and another to
            // get up.
            Fall();
            if (!IsArmed())
                unarmed.Add(character.Key);
        }

        Assert.Empty(unarmed);
    });

    [Fact]
    public void Whoever_dies_while_he_aims_his_special_is_back_at_rest() => InMatch(() =>
    {
        var busy = new List<string>();
        foreach (var character in Load<CharactersConfigObject>("CharactersConfigData").CharactersData)
        {
            Create(character);
            var animator = _player.Character!.GetComponentInChildren<Animator>()!;
            var layer = animator.GetLayerIndex("Special");
            // The state is read before the first aim, so each animal is measured against its own
            // rest.
            var rest = animator.GetCurrentState(layer).ShortNameHash;
            for (var i = 0; i < 20; i++)
            {
                _player.ShowAimAnim(SpecialOf(character), isCancelling: false);
                Frame();
            }

            // HideAimAnim is not called here: death and respawn have to clear the aim by
            // themselves.
            _player.ShowDeathAnim();
            _player.HideRenderer();
            Frame();
            _player.ShowRespawn();
            for (var i = 0; i < 20; i++)
                Frame();

            if (animator.GetCurrentState(layer).ShortNameHash != rest)
                busy.Add(character.Key);
        }

        Assert.Empty(busy);
    });

    /// <summary>On a touch screen, one thumb may aim the special while the other one fires.</summary>
    [Fact]
    public void Whoever_shoots_while_he_aims_his_special_does_not_go_on_aiming_it() => InMatch(() =>
    {
        var (busy, unarmed) = (new List<string>(), new List<string>());
        foreach (var character in Load<CharactersConfigObject>("CharactersConfigData").CharactersData)
        {
            Create(character);
            var animator = _player.Character!.GetComponentInChildren<Animator>()!;
            var layer = animator.GetLayerIndex("Special");
            var rest = animator.GetCurrentState(layer).ShortNameHash;
            for (var i = 0; i < 20; i++)
            {
                _player.ShowAimAnim(SpecialOf(character), isCancelling: false);
                Frame();
            }

            // The shot comes while the aim is still shown, and the aim is hidden only afterwards.
            // The shot must not make the renderer lose track of the aim it has to end.
            _player.ShowShootAnim(muzzle: null);
            _player.HideAimAnim(SpecialOf(character));
            // 90 frames are 1.5 seconds, enough for the shot to play out before the layer and the
            // weapon are checked.
            for (var i = 0; i < 90; i++)
                Frame();

            if (animator.GetCurrentState(layer).ShortNameHash != rest)
                busy.Add(character.Key);
            if (!IsArmed())
                unarmed.Add(character.Key);
        }

        Assert.Empty(busy);
        Assert.Empty(unarmed);
    });

    /// <summary>They would take up their weapons a moment after the special, or never again.</summary>
    [Theory]
    [InlineData("Beaver", "Complete")]
    [InlineData("Bee", "")]
    [InlineData("Hippo", "")]
    [InlineData("Rat", "")]
    [InlineData("Elephant", "WaterGun")]
    [InlineData("Reindeer", "ViolentHorns")]
    [InlineData("Capybara", "BombDive")]
    [InlineData("Echidna", "")]
    [InlineData("Lemur", "LemurSpecial")]
    [InlineData("Frog", nameof(SkillSubCategory.LittleKiss), (int)FrogSpecialState.Finish)]
    public void Whoever_aims_again_right_after_his_special_keeps_his_hands_free(string name, string special, int detail = -1) => InMatch(() =>
    {
        var character = Load<CharacterObject>($"{name}Character");
        Create(character);
        // The long aim of 1.5 seconds would reveal a weapon that the finished special brings back
        // late. The short one of 0.2 seconds ends soon after the special, and the weapon must
        // still return. The second round starts from the armed state that the first one has
        // asserted.
        foreach (var framesOfAim in (int[])[90, 12])
        {
            // The special is ended one frame after its start, so the aim begins while the end of
            // the special may still be playing.
            _player.StartSpecialAnim(new SpecialProperties(special, detail, Duration: 0.2f, TravelTime: 0.2f));
            Frame();
            _player.EndSpecialAnim(new SpecialProperties(special));
            for (var i = 0; i < framesOfAim; i++)
            {
                _player.ShowAimAnim(SpecialOf(character), isCancelling: false);
                Frame();
            }

            // This is the last frame of the aim, when the hands must still be free.
            Assert.False(IsArmed());
            _player.HideAimAnim(skillProfile: null);
            for (var i = 0; i < 60; i++)
                Frame();

            Assert.True(IsArmed());
        }
    });

    /// <summary>An interrupted special must not leave the animal in the air or on its pole.</summary>
    [Theory]
    [InlineData("Capybara", "BombDive", "BombDive", false)]
    [InlineData("Capybara", "BombDive", "BombDive", true)]
    [InlineData("Koala", "Pole", "PoleDown", false)]
    [InlineData("Koala", "Pole", "PoleDown", true)]
    [InlineData("Ladybug", "LadyBugFlightMode", "LadyBugGroundMode", false)]
    [InlineData("Ladybug", "LadyBugFlightMode", "LadyBugGroundMode", true)]
    [InlineData("Lemur", "Leap", "Leap", false)]
    [InlineData("Lemur", "Leap", "Leap", true)]
    [InlineData("Reindeer", "ViolentHorns", "ViolentHorns", true)]
    [InlineData("Polarbear", "Snowball", "", true)]
    public void Whose_special_was_broken_off_stands_on_the_ground_with_his_weapon(string name, string special, string end, bool falls) => InMatch(() =>
    {
        Create(Load<CharacterObject>($"{name}Character"));
        // One set of values serves all the rows, so some of them mean nothing to a given special.
        var properties = new SpecialProperties(special, Duration: 1, Range: 1, Height: 2.6f, TravelTime: 0.9f, TargetNetId: 7);
        _player.StartSpecialAnim(properties);
        for (var i = 0; i < 20; i++)
            Frame();

        _player.Status.StartEffect(EffectType.Stun, 1);
        // Only the name changes for the end: the koala starts with "Pole" and ends with
        // "PoleDown", while the values of the start are kept.
        _player.EndSpecialAnim(properties with { Name = end });
        if (falls)
            Fall();

        // 1.5 seconds pass before the check, so that a descent or a revival can finish.
        for (var i = 0; i < 90; i++)
            Frame();

        // The model's height within the character must be back at zero, since a leap or a pole
        // lifts the model.
        Assert.Equal(0, _player.Character!.CharacterModel.LocalPosition.Y, 0.01f);
        Assert.True(IsArmed());
    });

    [Fact]
    public void The_frog_does_not_leap_before_its_tongue_hits_after_one_was_broken_off() => InMatch(() =>
    {
        Create(Load<CharacterObject>("FrogCharacter"));
        var animator = _player.Character!.GetComponentInChildren<Animator>()!;
        // The tongue flies, the frog is knocked down, and the Finish of that special still arrives
        // while it lies there. A Finish that was remembered would make the next Start skip
        // straight to the leap, instead of staying in "ActiveStart".
        Show(FrogSpecialState.Start);
        _player.ShowGroundAnim();
        Show(FrogSpecialState.Finish);
        _player.ShowReviveAnim();
        Show(FrogSpecialState.Start);
        Assert.True(animator.GetCurrentState(animator.GetLayerIndex("Special")).IsName("ActiveStart"));

        void Show(FrogSpecialState state)
        {
            // The state travels as the number in the second argument, the detail of the special.
            _player.StartSpecialAnim(new SpecialProperties(nameof(SkillSubCategory.LittleKiss), (int)state));
            for (var i = 0; i < 10; i++)
                Frame();
        }
    });

    [Theory]
    [InlineData(BiomeType.GrassDefault, "DiveCrash")]
    [InlineData(BiomeType.Water, "DiveSplash")]
    public void The_capybara_leaves_a_mark_where_it_comes_down(BiomeType ground, string effect) => InMatch(() =>
    {
        Create(Load<CharacterObject>("CapybaraCharacter"));
        _player.Status.StartEffect(EffectType.BombDive, 0, ground);
        // Pooled effects are told apart by the template they were made from. One that lies idle in
        // the pool must not count, hence the check that it is playing.
        Assert.Contains(_player.GetComponentsInChildren<PooledParticleSystem>(), shown => shown.IsPlaying && shown.Template.Exists() && shown.Template.Name == effect);
    });

    private static SkillProfile SpecialOf(CharacterObject character)
    {
        // The profile holds just the category and the animal's own special, read from its
        // controller template, which is what the aim needs to choose its animation.
        var data = new NetworkData();
        data.Set((byte)SkillCategory.Special, NetworkDataType.Category);
        data.Set((byte)character.ControllerTemplate!.GetComponent<GameInventoryController>()!.SpecialSkill, NetworkDataType.SubCategory);
        return new SkillProfile(data);
    }

    private void InMatch(Action test)
    {
        var client = _world.Clients[0];
        // Inside Run, Runtime.Current is the client's runtime, on which Load and Frame depend.
        client.Run(() =>
        {
            var referee = new SceneObject("Referee").AddComponent<Whistle>();
            // The match counts as running before the test creates any animal.
            referee.At = MatchState.Running;
            client.Core.RefereeHolder.MatchReferee = referee;
            test();
        });
    }

    private void Create(CharacterObject character)
    {
        _player = PlayerRenderer.Attach(new SceneObject(character.Key), character.Skin.Model!, character);
        // All the animals get the same bow, so IsArmed can look for a single name.
        _player.ChangeWeapon(InventorySlotType.FirstWeapon, Load<SceneObject>("BowWeapon"), weaponTexture: null, forceCreate: false);

        // Some animals unfold a wing before they hold their weapon.
        for (var i = 0; i < 30 && !IsArmed(); i++)
            Frame();

        // An animal that never held its weapon would make the later checks meaningless, so the
        // test stops here and names it.
        Assert.True(IsArmed(), $"{character.Key} holds nothing.");
    }

    /// <summary>Knocks the animal down, and revives it.</summary>
    private void Fall()
    {
        // The aim is hidden first, without a profile, as the fall cuts it short.
        _player.HideAimAnim(skillProfile: null);
        _player.ShowGroundAnim();
        for (var i = 0; i < 60; i++)
            Frame();

        _player.ShowReviveAnim();
        for (var i = 0; i < 60; i++)
            Frame();
    }

    /// <summary>
    /// A weapon that is put away counts as missing even if its object still exists, because its
    /// renderer must be enabled. The search stays below the current player, so animals created
    /// earlier do not count.
    /// </summary>
    private bool IsArmed() => _player.GetComponentsInChildren<MeshRenderer>().Any(static renderer => renderer is { Enabled: true, Name: "Bow" });

    private void Frame()
    {
        // The engine moves on by a sixtieth of a second before the renderer updates, so 60 calls
        // make one second.
        Runtime.Current.Frame(1 / 60.0);
        _player.UpdateOutsideMatch();
    }

    private static T Load<T>(string name) where T : EngineObject => Runtime.Current.Get<AssetDatabase>().Load<T>(name)!;
}
