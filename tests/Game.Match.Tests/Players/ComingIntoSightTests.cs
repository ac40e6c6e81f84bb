/*
 * Plays whole matches to check what a client shows of a player whom it comes to see late, or sees
 * again. Most tests keep the viewer or the player far away with SyncWarp, change something on the
 * server, bring them together and then look into the viewer's own scene. Each side has a runtime
 * of its own, so state is read and changed inside Run of the side that it belongs to, and
 * match.Wait has to pass before the other sides can follow. IsPlaying and IsSeen search the whole
 * scene by the beginning of an effect's name, not on a certain player.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Animals;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Protos;
using PlayerStatus = Game.Match.Players.PlayerStatus;

namespace Game.Match.Tests.Players;

/// <summary>Lasting effects on a player are visible on all clients that see the player, even if they joined later.</summary>
public sealed class ComingIntoSightTests
{
    [Theory]
    [InlineData(EffectType.PeacockDazzle)]
    [InlineData(EffectType.Stinky)]
    public void Whoever_joins_later_sees_what_lasts_on_others(EffectType effect)
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Wait(1);
        var ann = match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!;
        match.ServerSide.Run(() => Set(ann, effect, isOn: true));
        // Bob joins after the effect has begun, so his client cannot have witnessed the start. It
        // has to build the effect from the state that it receives with Ann's player.
        var bob = match.Join("bob");
        match.Wait(1);
        Assert.True(IsSeen(bob.Side, effect));
        match.ServerSide.Run(() => Set(ann, effect, isOn: false));
        match.Wait(2);
        Assert.False(IsSeen(bob.Side, effect));
    }

    /// <summary>The host's player, like any other, hears nothing of effects on players out of sight.</summary>
    [Theory]
    [InlineData(EffectType.PeacockDazzle)]
    [InlineData(EffectType.Stinky)]
    [InlineData(EffectType.MolotovFire)]
    public void A_host_sees_no_more_and_no_less_on_who_comes_back(EffectType effect)
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        // A deconstructed variable cannot be declared with using, so a second variable takes over
        // the disposal of the match.
        using var _ = match;
        match.Wait(1);
        // One unit beside the host's player, so that the bot is in sight whenever it stands here.
        var place = ann.Own!.Transform.Position + Vector3.UnitX;
        var bot = match.Referee.PlayersCollection.BotsInGame[0];
        Go(place);
        Switch(true);
        Assert.True(IsSeen(ann.Side, effect));

        // The bot leaves and returns while the effect lasts, and the effect has to be there again
        // without a new start.
        Go(place + new Vector3(100, 0, 0));
        Go(place);
        Assert.True(IsSeen(ann.Side, effect));

        // Now the effect ends while the bot is out of sight. The host has to show the bot without
        // it, although it was on when the bot left.
        Go(place + new Vector3(100, 0, 0));
        Switch(false);
        Go(place);
        Assert.False(IsSeen(ann.Side, effect));

        // Switches once more in plain sight, to show that the comings and goings before have not
        // left the effect stuck in either state.
        Switch(true);
        Assert.True(IsSeen(ann.Side, effect));
        Switch(false);
        Assert.False(IsSeen(ann.Side, effect));

        void Go(Vector3 to)
        {
            match.ServerSide.Run(() => bot.GetComponent<MovementController>()!.SyncWarp(to));
            // The wait lets the host's view follow the warp before the next step relies on it.
            match.Wait(2);
        }

        void Switch(bool isOn)
        {
            match.ServerSide.Run(() => Set(bot, effect, isOn));
            match.Wait(2);
        }
    }

    [Fact]
    public void Whoever_meets_a_ladybug_does_not_see_how_it_once_landed()
    {
        using var match = OpenMatch.Dedicated(animals: ["ladybug", "frog", "lion", "cat"]);
        match.Characters["ann"] = "ladybug";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        // Bob leaves before Ann is placed, so her whole flight happens about 100 units away from
        // him.
        Put(match, "bob", new Vector3(100, 0, 0));
        Put(match, "ann", Vector3.Zero);
        ann.Do(static input => input.SpecialInputDown(null));
        match.Wait(3);
        ann.Do(static input => input.SpecialInputDown(null));
        // Proves that there was a landing to be seen. Without it, the result for Bob below would
        // hold even if the effect had not played for anyone.
        Assert.True(Lands(ann.Side));
        // Warps without Put, whose wait of two seconds could hide a landing that is wrongly played
        // when Ann comes into sight.
        match.ServerSide.Run(() => Of(match, "bob").GetComponent<MovementController>()!.SyncWarp(new Vector3(5, 0, 0)));
        Assert.False(Lands(bob.Side));

        bool Lands(MatchSide side)
        {
            var isSeen = false;
            // Looks 40 times, 0.05 seconds apart, which covers two seconds. An effect that is over
            // quickly would be missed by a single look at the end.
            for (var i = 0; i < 40; i++)
            {
                match.Wait(0.05);
                isSeen |= IsPlaying(side, "LadybugLand");
            }

            return isSeen;
        }
    }

    [Fact]
    public void Whoever_comes_to_a_cloud_of_ink_sees_the_cloud_and_not_how_it_once_landed()
    {
        using var match = OpenMatch.Dedicated(animals: ["octopus", "frog", "lion", "cat"]);
        match.Characters["ann"] = "octopus";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        Put(match, "bob", new Vector3(100, 0, 0));
        Put(match, "ann", Vector3.Zero);
        // Gives the input straight to the server's copy of Ann, so the ink does not depend on what
        // her client would send.
        match.ServerSide.Run(() => Of(match, "ann").GetComponent<GameInputController>()!.AddInput(
            new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: false));
        // Ann was there from the start, so she sees both the burst and the cloud that stays. That
        // makes the missing burst in Bob's result meaningful.
        Assert.Equal((true, true), Look(ann.Side, seconds: 1));
        // Bob is warped without the wait in Put, so that Look begins at once and would catch a
        // burst on his arrival.
        match.ServerSide.Run(() => Of(match, "bob").GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, 5)));
        Assert.Equal((true, false), Look(bob.Side, seconds: 2));

        (bool HasCloud, bool HasBurst) Look(MatchSide side, double seconds)
        {
            var (hasCloud, hasBurst) = (false, false);
            // Collects over the whole time instead of stopping at the first hit, since the absence
            // of a burst has to hold for all looks: two seconds give about 40 of them.
            for (var waited = 0.0; waited < seconds; waited += 0.05)
            {
                match.Wait(0.05);
                hasCloud |= IsPlaying(side, "InkCloud");
                hasBurst |= IsPlaying(side, "InkBurst");
            }

            return (hasCloud, hasBurst);
        }
    }

    /// <summary>The wind slows, so everybody has to see it.</summary>
    [Fact]
    public void Whoever_meets_a_sliding_penguin_sees_its_wind()
    {
        using var match = OpenMatch.Dedicated();
        match.Characters["ann"] = "penguin";
        // The instinct is in Ann's profile before she joins, so that her penguin enters the match
        // with it.
        var earned = new AchievedPrimalInstincts { Keys = { "penguin_instinct" } };
        match.Profiles["ann"] = new GetPlayerProfileAnswer { CharacterUpgrade = new ProfileCharacterUpgrade { AchievedPrimalInstincts = earned } };
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        Put(match, "bob", new Vector3(100, 0, 0));
        Put(match, "ann", Vector3.Zero);
        // The input stays set until it is replaced, so Ann keeps running through the waits below,
        // and the slide starts from a run.
        Run(Vector2.UnitX);
        match.ServerSide.Run(() => Of(match, "ann").GetComponent<SlideNetworkController>()!.TryStartSlide());
        match.Wait(0.5);
        // Bob is put 8 units ahead of Ann and 5 to the side, because she slides on during the two
        // seconds that Put waits. He has to be near her when the wind is looked for.
        Put(match, "bob", Of(match, "ann").Transform.Position + new Vector3(8, 0, 5));
        Assert.True(IsPlaying(bob.Side, "IceWind"));
        // Without an input Ann stops, and the wind has to be gone for Bob three seconds later.
        Run(null);
        match.Wait(3);
        Assert.False(IsPlaying(bob.Side, "IceWind"));

        void Run(Vector2? direction) => ann.Side.Run(() =>
            ann.Own!.GetComponent<GameInputController>()!.MoveInputState = direction is { } way ? new MoveGameInput(way, 0) : null);
    }

    [Fact]
    public void A_rabbit_that_leapt_out_of_a_bush_still_has_its_weapon()
    {
        using var match = OpenMatch.Dedicated(animals: ["frog", "rabbit"]);
        match.Characters["ann"] = "rabbit";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        match.ServerSide.Run(() =>
        {
            // Gives the rabbit a weapon that fits its first slot. An unarmed rabbit would make
            // both looks at its hands worthless.
            var inventory = Of(match, "ann").GetComponent<GameInventoryController>()!;
            var weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(InventorySlotType.FirstWeapon));
            Assert.True(inventory.AddSkill(weapon.GetSkillProfile(SkillRarity.Epic)!, out _));
        });
        Put(match, "ann", Vector3.Zero);
        Put(match, "bob", new Vector3(14, 0, 0));
        // Bob sees the weapon before the bush hides it, so the second look tests the return of the
        // same weapon.
        Assert.True(IsArmed());

        var bush = new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true };
        MatchSide[] sides = [match.ServerSide, ann.Side, bob.Side];
        // The rock and the bush are built on each side by hand, since each has its own scene and
        // its own copy of Ann.
        foreach (var side in sides)
        {
            side.Run(() =>
            {
                // The rock stands at Z = 4, between Ann at the origin and the place to which she
                // runs.
                Rock.Raise(new Vector3(0, 1, 4));
                side.Find(ann.Own!).GetComponent<VisibilityController>()!.InjectConfiguration(bush);
            });
        }

        match.Wait(4);
        // The second part of the input's direction moves her along Z.
        ann.Side.Run(() => ann.Own!.GetComponent<GameInputController>()!.MoveInputState = new MoveGameInput(Vector2.UnitY, 0));
        match.Wait(2.5);
        // Having passed Z = 6, Ann is beyond the rock, so she has got over it and did not just
        // stop in front of it.
        Assert.True(Of(match, "ann").Transform.Position.Z > 6);
        // Takes the bush away by its Id on the same three sides on which it was added.
        foreach (var side in sides)
            side.Run(() => side.Find(ann.Own!).GetComponent<VisibilityController>()!.RemoveConfiguration(bush.Id));

        match.Wait(1);
        Assert.True(IsArmed());

        // Reads Bob's copy of Ann, and one enabled mesh of the weapon is enough. A weapon that
        // exists but is switched off counts as missing.
        bool IsArmed() => bob.Side.Run(() =>
            bob.Side.Find(ann.Own!).GetComponent<PlayerRendererController>()!.Character!.Weapons.WeaponObj.GetComponentsInChildren<MeshRenderer>().Any(static part => part.Enabled));
    }

    [Fact]
    public void A_tiger_that_slowed_down_out_of_a_hosts_sight_comes_back_without_its_trail()
    {
        var (match, ann) = OpenMatch.Hosted("ann", animals: ["frog", "tiger"]);
        using var _ = match;
        match.Wait(1);
        var place = ann.Own!.Transform.Position + Vector3.UnitX;
        // Finds the tiger among the bots by the component that the test needs, since the order of
        // the bots does not tell which animal each one is.
        var tiger = match.Referee.PlayersCollection.BotsInGame.First(static bot => bot.GetComponent<SpeedBoostNetworkController>().Exists());
        Go(place);
        match.ServerSide.Run(() => tiger.GetComponent<SpeedBoostNetworkController>()!.StartSpeedBoost());
        match.Wait(0.5);
        // The trail has to be there first, or its absence at the end would prove nothing.
        Assert.True(IsPlaying(ann.Side, "TigerBlur"));
        Go(place + new Vector3(100, 0, 0));
        // Gives the boost time to end while the host's player cannot see the tiger.
        match.Wait(8);
        Go(place);
        Assert.False(IsPlaying(ann.Side, "TigerBlur"));

        void Go(Vector3 to)
        {
            match.ServerSide.Run(() => tiger.GetComponent<MovementController>()!.SyncWarp(to));
            match.Wait(2);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_comes_where_somebody_was_just_killed_sees_nobody_until_the_respawn(bool isHost)
    {
        // The host looks through the server's own side, and the dedicated match through the client
        // of Bob. Both have to hide the victim in the same way.
        var match = isHost ? OpenMatch.Hosted("bob", "deathmatch").Match : OpenMatch.Dedicated(gameMode: "deathmatch");
        using var _ = match;
        var side = isHost ? match.ServerSide : match.Join("bob").Side;
        match.Wait(6);
        var victim = match.Referee.PlayersCollection.BotsInGame[0];
        var player = victim.GetComponent<PlayerController>()!;
        // Bob is far away when the victim dies, so he does not witness the death.
        Put(match, "bob", new Vector3(100, 0, 0));
        match.Kill([victim]);
        // Put waits two seconds, so the first look comes about two seconds after the death, before
        // the respawn. The three seconds after it bring the victim back.
        Put(match, "bob", victim.Transform.Position + new Vector3(5, 0, 0));
        Assert.Equal((false, false), (IsSeen(), IsAimedAt()));
        match.Wait(3);
        Assert.Equal((true, true), (IsSeen(), IsAimedAt()));

        // Looks at the object that is drawn, which can be switched off while the player itself
        // still exists on this side.
        bool IsSeen() => side.Run(() => side.Find(player).GetComponent<PlayerRendererController>()!.Renderer!.SceneObject.ActiveInHierarchy);

        // A layer is a position in the mask: layer 8 is the bit 256, for instance. If the bit of
        // the player's layer is not set, shots are not aimed at the player.
        bool IsAimedAt() => side.Run(() => (GameplayHelper.PlayerDamageMask & (1 << side.Find(player).SceneObject.Layer)) != 0);
    }

    /// <summary>Some items are ready before a death, and after it.</summary>
    [Fact]
    public void What_outlasts_a_death_is_seen_again_after_the_respawn()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        var ann = match.Join("ann");
        match.Wait(5);
        // Switched on once, before the death. The test does not start it again, so it has to come
        // back with the respawn on its own.
        match.ServerSide.Run(() => Set(Of(match, "ann"), EffectType.SharpScytheReady, isOn: true));
        match.Wait(0.5);
        Assert.True(IsSeen(ann.Side, EffectType.SharpScytheReady));

        match.Kill([Of(match, "ann")]);
        match.Wait(0.5);
        // The effect must not go on playing on a dead body.
        Assert.False(IsSeen(ann.Side, EffectType.SharpScytheReady));

        match.Wait(5);
        // Makes sure that the respawn has happened, so that a failure of the next line is about
        // the effect and not about the time.
        Assert.False(Of(match, "ann").GetComponent<HealthController>()!.IsDead());
        Assert.True(IsSeen(ann.Side, EffectType.SharpScytheReady));
    }

    [Fact]
    public void Whoever_comes_where_somebody_has_just_fallen_meets_no_body()
    {
        using var match = OpenMatch.Dedicated();
        var bob = match.Join("bob");
        match.Wait(6);
        var victim = match.Referee.PlayersCollection.BotsInGame[0];
        var player = victim.GetComponent<PlayerController>()!;
        Put(match, "bob", victim.Transform.Position + new Vector3(100, 0, 0));
        // At 100 units Bob's client has no copy of the victim at all, so whatever it finds later
        // has come with the approach.
        Assert.Null(bob.Side.TryFind(player));
        match.Kill([victim]);
        Put(match, "bob", victim.Transform.Position + new Vector3(5, 0, 0));
        // There is no respawn in this mode, so the client still must not receive the dead player
        // when it is 5 units from the place.
        Assert.Null(bob.Side.TryFind(player));
    }

    [Fact]
    public void Whoever_is_helped_up_just_as_somebody_comes_does_not_stay_lying_for_him()
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        // Ann and Carl share a party, and with a partner in the match Ann falls to the ground
        // instead of being out. The assertion on IsOnGround below makes sure of it.
        match.Parties["ann"] = match.Parties["carl"] = "friends";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Join("carl");
        match.Wait(4);
        // Tries six delays, from 2 * 0.02 = 0.04 to 7 * 0.02 = 0.14 seconds, between Ann's arrival
        // on Bob's client and the revival. An overlap with the setting up of her lying pose
        // depends on the moment, so one delay might miss it.
        for (var frames = 2; frames < 8; frames++)
        {
            // Each round begins with Bob out of reach, so that his client has to receive Ann anew.
            Put(match, "bob", Of(match, "ann").Transform.Position + new Vector3(40, 0, 0));
            match.Kill([Of(match, "ann")]);
            match.Wait(1);
            Assert.True(match.ServerSide.Run(() => Of(match, "ann").GetComponent<HealthController>()!.IsOnGround));
            // Warped without Put, as its two seconds would let the moment of arrival pass.
            match.ServerSide.Run(() => Of(match, "bob").GetComponent<MovementController>()!.SyncWarp(Of(match, "ann").Transform.Position + new Vector3(5, 0, 0)));
            // Moves on in small steps and stops as soon as Bob's client has Ann, which is the
            // moment from which the delay counts.
            Patience.Until(() => bob.Side.TryFind(ann.Own!).Exists(), () => match.Wait(0.02, static _ => 60));

            match.Wait(frames * 0.02, static _ => 60);
            match.ServerSide.Run(() => Of(match, "ann").GetComponent<HealthController>()!.Revive(priest: null));
            match.Wait(1);
            // The layer tells whether a player lies or stands. Ann's own client is the measure,
            // and Bob's copy of her has to agree with it.
            Assert.True(ann.Own!.SceneObject.Layer == bob.Side.Run(() => bob.Side.Find(ann.Own!).SceneObject.Layer), $"Still lying, {frames} frames");
        }
    }

    [Fact]
    public void A_blind_player_darkens_the_picture_only_for_who_watches_him()
    {
        using var match = OpenMatch.Dedicated();
        var bob = match.Join("bob");
        match.Join("ann");
        match.Join("carl");
        match.Wait(4);
        // Ann is named as the killer, and Bob's spectator then watches her, as the dark picture
        // below shows.
        match.Kill([Of(match, "bob")], Of(match, "ann"));
        match.Wait(4);
        match.ServerSide.Run(() => Of(match, "ann").GetComponent<VisibilityController>()!.ApplyBlindness(4, EffectType.Blind));
        match.Wait(1);
        Assert.True(IsDark());
        // Nothing lifts Ann's blindness here. Just the target changes, so the picture has to
        // become bright because Bob watches somebody else.
        match.ServerSide.Run(() => Runtime.Current.Scenes.FindAll<PlayerSpectatorController>().First().SetTarget(Of(match, "carl")));
        match.Wait(1);
        Assert.False(IsDark());

        // Objects that are switched off do not count, since the darkness may stay in the scene
        // without being shown.
        bool IsDark() => bob.Side.Run(() => Runtime.Current.Scenes.FindAll<MeshRenderer>().Any(static shown => shown.SceneObject.ActiveInHierarchy && shown.Name.StartsWith("BlindnessVfx", StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData("snorkel")]
    [InlineData("holy_sandals")]
    public void Whoever_meets_a_swimmer_whose_time_is_over_sees_him_swim(string item)
    {
        using var match = OpenMatch.Dedicated();
        // Level 10 of the one item is the sole difference between the two cases. Each item lets
        // Ann stay out of the swimming state for a limited time.
        match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = item, Level = 10 } } } };
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        Put(match, "bob", new Vector3(100, 0, 0));
        // Each side judges the ground with its own BiomeManager, so the water has to be laid on
        // all three.
        foreach (var side in (MatchSide[])[match.ServerSide, ann.Side, bob.Side])
            side.Run(Flood);

        Put(match, "ann", Vector3.UnitX);
        // Together with the two seconds in Put, Ann is in the water for nine seconds, longer than
        // the item helps.
        match.Wait(7);
        Put(match, "bob", new Vector3(5, 0, 0));
        Assert.Equal(PlayerStatus.OnWater, match.ServerSide.Run(() => Of(match, "ann").GetComponent<PlayerStatusController>()!.Status));
        // Bob did not see the time run out, yet his copy of Ann has to swim like the server's.
        Assert.Equal(PlayerStatus.OnWater, bob.Side.Run(() => bob.Side.Find(ann.Own!).GetComponent<PlayerStatusController>()!.Status));

        var back = match.Return(ann, "ann");
        // The client that comes back has a new world without the water, so it is flooded again
        // before its status is read.
        back.Side.Run(Flood);
        match.Wait(0.2);
        Assert.Equal(PlayerStatus.OnWater, back.Side.Run(() => back.Own!.GetComponent<PlayerStatusController>()!.Status));
        // The snorkel's owner must not come back with a fresh supply of time: at most one second
        // may be left.
        if (item == "snorkel")
            Assert.InRange(back.Side.Run(() => back.Own!.GetComponent<ItemWalkUnderWaterController>()!.WalkUnderWaterSeconds), 0, 1);
    }

    [Fact]
    public void Whoever_comes_back_while_he_walks_on_water_swims_as_soon_as_the_time_is_over()
    {
        using var match = OpenMatch.Dedicated();
        match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "holy_sandals", Level = 10 } } } };
        var ann = match.Join("ann");
        match.Wait(4);
        match.ServerSide.Run(Flood);
        ann.Side.Run(Flood);
        Put(match, "ann", Vector3.UnitX);
        // Confirms that the sandals still carry Ann, so that she returns in the middle of their
        // time.
        Assert.False(IsSwimming(match.ServerSide));
        // The variable is replaced on purpose, because IsSwimming captures it and has to look for
        // the player of the new connection from here on.
        ann = match.Return(ann, "ann");
        ann.Side.Run(Flood);
        match.Wait(0.5);
        Assert.False(IsSwimming(ann.Side));
        // Waits for the server to end the time instead of counting seconds, and then allows the
        // client 0.2 seconds to follow.
        Patience.Until(() => IsSwimming(match.ServerSide), () => match.Wait(0.05));

        match.Wait(0.2);
        Assert.True(IsSwimming(ann.Side));

        bool IsSwimming(MatchSide side) => side.Run(() => side.Find(ann.Own!).GetComponent<PlayerStatusController>()!.Status == PlayerStatus.OnWater);
    }

    /// <summary>
    /// Turns the whole ground of the current side into water and adds a lake object. It changes
    /// just the runtime in which it is run, so callers repeat it for each side that has to know of
    /// the water.
    /// </summary>
    private static void Flood()
    {
        var biomes = GameCore.Instance!.BiomeManager;
        biomes.QuadBiome = new QuadTree<BiomeTuple>(512, 1, static _ => new BiomeTuple(BiomeType.Water, 1));
        biomes.InjectObject(new SceneObject("Lake").AddComponent<LakeController>().SceneObject, BiomeType.Water, 1);
    }

    private static SceneObject Of(OpenMatch match, string name) => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(name)!;

    /// <summary>
    /// Warps a player on the server and waits two seconds for the clients to follow. Tests that
    /// must see what happens right on arrival call SyncWarp themselves.
    /// </summary>
    private static void Put(OpenMatch match, string name, Vector3 place)
    {
        match.ServerSide.Run(() => Of(match, name).GetComponent<MovementController>()!.SyncWarp(place));
        match.Wait(2);
    }

    private static bool IsPlaying(MatchSide side, string effect) => side.Run(() =>
        Runtime.Current.Scenes.FindAll<ParticleSystem>().Any(shown => shown.IsPlaying && shown.SceneObject.ActiveInHierarchy && shown.Name.StartsWith(effect, StringComparison.Ordinal)));

    /// <summary>
    /// Works on the server's copy of a player and has to be called within Run. The dazzle of the
    /// peacock belongs to TimedShootModifier, the other effects go through StatusSystem.
    /// </summary>
    private static void Set(SceneObject player, EffectType effect, bool isOn)
    {
        var (aim, statuses) = (player.GetComponent<TimedShootModifier>()!, player.GetComponent<StatusSystem>()!);
        if (effect == EffectType.PeacockDazzle && isOn)
            aim.Activate();
        else if (effect == EffectType.PeacockDazzle)
            aim.Deactivate();
        else if (isOn)
            statuses.TriggerStartEffect(effect);
        else
            statuses.TriggerStopEffect(effect);
    }

    private static bool IsSeen(MatchSide side, EffectType effect)
    {
        // The fire of a Molotov is drawn by the effect named after Flames, so the search uses that
        // name instead.
        var look = effect == EffectType.MolotovFire ? EffectType.Flames : effect;
        return side.Run(() =>
            Runtime.Current.Scenes.FindAll<ParticleSystem>().Any(shown => shown.IsPlaying && shown.SceneObject.ActiveInHierarchy && shown.Name.StartsWith($"{look}Effect", StringComparison.Ordinal)));
    }
}
