/*
 * Sends the server inputs that an unmodified client would not send, such as floods, false dates,
 * long delays and impossible values, and checks that they gain nothing. Most tests write raw
 * inputs with Send, which goes past the client's own checks, while a few use the client's
 * controller for comparison. Time then advances by ticks, and the result is read from the server's
 * objects or from witness components attached to them. OpenFighters prepares a world for weapons
 * and OpenFox one for a special, and both register the server's handler for input messages.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Stickers;
using Game.Match.Tests.Inventory;
using Game.Match.Tests.Movement;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Input;

/// <summary>Tests what a modified client can achieve by sending any inputs it likes.</summary>
public sealed class AlteredClientTests
{
    private const InventorySlotType Special = InventorySlotType.Special;
    private const InventorySlotType Bomb = InventorySlotType.SecondWeapon;

    [Fact]
    public void A_weapon_fires_once_a_cooldown_however_many_shots_are_ordered()
    {
        using var world = OpenFighters();
        var cooldown = world.OnServer(static fighter => fighter.GetCooldownTicks(Bomb));
        // The first shot starts the cooldown. Of the 20 buffered shots that follow, one may leave
        // when the weapon is ready again, which makes two.
        Send(world.Match.Clients[0], (tick, to) => new ShootGameInput(Bomb, tick, 0, Vector2.UnitX).Serialize(to));
        world.Match.Ticks(4);
        Send(world.Match.Clients[0], (tick, to) =>
        {
            for (var i = 0; i < 20; i++)
                new BufferInput(Bomb, cooldown + 4, tick, 0, Vector2.UnitX).Serialize(to);
        });
        world.Match.Ticks(cooldown + 10);
        Assert.Equal(2, Shots());

        for (var i = 0; i < 3 * cooldown; i++)
        {
            // The server's own remaining time is read anew in each tick, so that the buffered shot
            // is aimed at the moment when the weapon becomes ready.
            var wait = world.OnServer(static fighter => fighter.RemainingTimeToUseSkill(Bomb));
            Send(world.Match.Clients[0], (tick, to) =>
            {
                new ShootGameInput(Bomb, tick, 0, Vector2.UnitX).Serialize(to);
                new BufferInput(Bomb, wait + 4, tick, 0, Vector2.UnitX).Serialize(to);
            });
            world.Match.Ticks(1);
        }

        // Two shots came before and three cooldowns have passed since, which makes about 5. One
        // more or less is allowed for where the loop begins and ends.
        Assert.InRange(Shots(), 4, 6);

        int Shots() => world.OnServer(static fighter => fighter.GetComponent<Witness>()!.Heard.Count(static heard => heard == "shoots Bomb"));
    }

    [Fact]
    public void Dating_each_shot_back_makes_no_weapon_ready_sooner()
    {
        using var world = OpenFighters();
        var cooldown = world.OnServer(static fighter => fighter.GetCooldownTicks(Bomb));
        // Fifteen cooldowns make a small gain on each shot add up. If each came a tenth of the
        // cooldown early, 17 shots would fit and exceed the limit of 16.
        for (var i = 0; i < 15 * cooldown; i++)
        {
            Send(world.Match.Clients[0], (tick, to) => new ShootGameInput(Bomb, tick - 20, 0, Vector2.UnitX).Serialize(to));
            world.Match.Ticks(1);
        }

        Assert.InRange(Shots(world, "shoots Bomb"), 14, 16);
    }

    /// <summary>The end of a lunge releases the shots that have waited for it.</summary>
    [Fact]
    public void A_lunge_that_ends_early_makes_no_weapon_ready_sooner()
    {
        const InventorySlotType claws = InventorySlotType.FirstWeapon;
        // The foe stands at distance 2, so each lunge hits early and releases the shots that wait
        // for it.
        using var match = new SpecialMatch("Lion", foes: new Vector3(2, 0, 0));
        match.TakeUpWeapon(claws);
        var (inventory, witness) = match.OnServer(() => (match.Of<GameInventoryController>(), match.Animal.SceneObject.AddComponent<Witness>()));
        match.World.Ticks(10);
        for (var i = 0; i < 4 * match.OnServer(() => inventory.GetCooldownTicks(claws)); i++)
        {
            var wait = match.OnServer(() => inventory.RemainingTimeToUseSkill(claws));
            Send(match.Player, (tick, to) =>
            {
                new ShootGameInput(claws, tick, 0, Vector2.UnitX).Serialize(to);
                new BufferInput(claws, wait + 4, tick, 0, Vector2.UnitX).Serialize(to);
            });
            match.World.Ticks(1);
        }

        // Four cooldowns allow about 4 shots. More would mean that the early end of a lunge also
        // shortened the cooldown.
        Assert.InRange(witness.Heard.Count(static heard => heard.StartsWith("shoots", StringComparison.Ordinal)), 3, 5);
    }

    [Fact]
    public void A_special_goes_no_farther_and_began_no_earlier_than_a_stick_and_a_network_allow()
    {
        using var world = new MatchWorld(clients: 1);
        var fox = OpenFox(world);
        var uses = world.Server.Run(() => fox.SceneObject.AddComponent<UseWitness>());

        // Two exaggerations in one input: a direction 300 times as long as a full stick and a date
        // 30 ticks in the past. The server must cut the first down to a usual distance, and the
        // second to at most 8 ticks.
        Send(world.Clients[0], (tick, to) => new SpecialGameInput(Special, tick - 30, 0, 300 * Vector2.UnitX).Serialize(to));
        world.Ticks(60);
        Assert.InRange(fox.Transform.Position.X, 4, 6);
        Assert.InRange(Assert.Single(uses.TicksLate), 0, 8);
    }

    [Fact]
    public void Ordering_ahead_does_not_keep_the_server_busy()
    {
        using var world = OpenFighters();
        Send(world.Match.Clients[0], (_, to) =>
        {
            // The orders alternate between 150 and short.MaxValue, which is 32767. The 400 ticks
            // outlast the first kind, so a server that kept all 2000 would bring the fighter to
            // rest far more than 100 times.
            for (var i = 0; i < 2000; i++)
                new AimHideGameInput((short)(i % 2 == 0 ? 150 : short.MaxValue)).Serialize(to);
        });
        world.Match.Ticks(400);
        Assert.InRange(world.OnServer(static fighter => fighter.GetComponent<Witness>()!.Heard.Count(static heard => heard == "rests")), 1, 100);
    }

    [Fact]
    public void Whoever_is_stunned_cannot_heal_by_naming_a_later_tick()
    {
        using var world = OpenFighters();
        world.Add("Bandage");
        world.Match.Ticks(3);
        world.OnServer(static fighter =>
        {
            // The damage comes first, so that the bandage has something to heal.
            fighter.GetComponent<HealthController>()!.TakeDamage(500, attackerObj: null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: false, isCritical: false);
            fighter.LockInventory(LockOrigin.Stun, 20, GameCore.Tick);
        });
        Heal();
        Assert.True(world.OnServer(static fighter => fighter.HasSkillInSlot(InventorySlotType.FirstMedKit)));

        // The same input works once the stun of 20 ticks is over. This shows that it was the stun,
        // and no mistake in the input, that kept the bandage in its slot before.
        world.Match.Ticks(20);
        Heal();
        Assert.False(world.OnServer(static fighter => fighter.HasSkillInSlot(InventorySlotType.FirstMedKit)));

        void Heal()
        {
            // The named tick lies 100 ahead and thus beyond the stun. The lock must be judged by
            // the server's present tick, or the heal would pass.
            Send(world.Match.Clients[0], static (tick, to) => new HealGameInput(InventorySlotType.FirstMedKit, tick + 100).Serialize(to));
            world.Match.Ticks(5);
        }
    }

    [Fact]
    public void Only_a_press_of_the_special_starts_it_and_one_that_the_server_confirms_is_spent_once()
    {
        using var world = new MatchWorld(clients: 1, new NetworkConditions { Delay = 0.05 });
        world.Register("FoxController");
        var player = world.Clients[0];
        var fox = world.SpawnPlayer<AbilitySystem>("FoxController", player);
        world.Ticks(40);
        player.Run(() =>
        {
            // AddInput returns whether the client takes the input. The fox's client must turn down
            // the release and the song, as neither is a press of its special.
            var inputs = player.Find(fox).GetComponent<GameInputController>()!;
            Assert.False(inputs.AddInput(new SpecialUpGameInput(Vector2.UnitX, GameCore.Tick, 5), sendToServer: true, serverValidation: false));
            Assert.False(inputs.AddInput(new MusicAuraSpecialGameInput(Vector2.UnitX, GameCore.Tick, MusicAuraType.Heal), sendToServer: true, serverValidation: false));
            Assert.True(inputs.AddInput(new SpecialGameInput(Special, GameCore.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: true));
        });
        world.Ticks(20);
        // The id must stand at 1 on all sides. The client may not spend a second use when the
        // server's confirmation arrives.
        Assert.All(world.Sides, side => Assert.Equal(1, side.Run(() => side.Find(fox).InventoryController!.GetSkillUsedId(Special))));
    }

    [Fact]
    public void Shots_cannot_be_saved_up_for_one_tick()
    {
        using var world = OpenFighters();
        var cooldown = world.OnServer(static fighter => fighter.GetCooldownTicks(Bomb));
        // The one tick for which the loop orders its shots: the delay shrinks by one as each tick
        // passes, and it turns negative after the end.
        var end = world.Match.Server.Tick + 3 * cooldown;
        var ticks = new List<int>();
        for (var tick = 0; tick < 3 * cooldown + 20; tick++)
        {
            Send(world.Match.Clients[0], (now, to) => new ShootGameInput(Bomb, now, (short)(end - now), Vector2.UnitX).Serialize(to));
            world.Match.Ticks(1);
            // Adds the current tick once for each new shot. Two shots in one tick would give two
            // equal entries, whose distance of 0 fails the check below.
            for (var shots = Shots(world, "shoots Bomb"); shots > ticks.Count;)
                ticks.Add(world.Match.Server.Tick);
        }

        // Three cooldowns have room for four shots, at about 0, 1, 2 and 3 cooldowns.
        Assert.Equal(4, ticks.Count);
        Assert.All(ticks.Zip(ticks.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, cooldown - 10, cooldown + 10));
    }

    [Theory]
    [InlineData("he is stunned")]
    [InlineData("he is dead")]
    [InlineData("he holds another")]
    public void A_shot_that_was_ordered_ahead_does_not_leave_when(string meanwhile)
    {
        using var world = OpenFighters();
        Send(world.Match.Clients[0], static (tick, to) => new ShootGameInput(Bomb, tick, 8, Vector2.UnitX).Serialize(to));
        world.Match.Ticks(3);
        // The use is already spent though the shot has yet to leave. Without this check, the test
        // would also pass if the order had been ignored.
        Assert.False(world.OnServer(static fighter => fighter.CanUseSkill(Bomb)));
        // About 5 of the 8 ticks are left, so the event falls between the order and the shot. In
        // the third case, a Bomb of another rarity takes the place of the first.
        world.OnServer(fighter =>
        {
            if (meanwhile == "he is stunned")
                fighter.LockInventory(LockOrigin.Stun, 15, GameCore.Tick);
            else if (meanwhile == "he is dead")
                fighter.GetComponent<HealthController>()!.TakeDamage(5000, attackerObj: null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
            else
                fighter.AddSkill(FighterWorld.Load<SkillObject>("Bomb")!.GetSkillProfile(SkillRarity.Unique)!, out _);
        });
        world.Match.Ticks(20);
        Assert.Equal(0, Shots(world, "shoots Bomb"));
        // The use has to be given back, on the server and for the owner. The 20 ticks outlast the
        // stun of 15, so the lock itself can no longer make the answer false.
        Assert.True(world.OnServer(static fighter => fighter.CanUseSkill(Bomb)));
        Assert.True(world.OnOwner(static own => own.CanUseSkill(Bomb)));
    }

    [Fact]
    public void A_weapon_that_is_kept_ready_does_not_fire_for_who_is_stunned()
    {
        using var world = OpenFighters();
        Send(world.Match.Clients[0], static (tick, to) => new BufferInput(Bomb, 15, tick, 0, Vector2.UnitX).Serialize(to));
        world.Match.Ticks(5);
        // The shot is due about 15 ticks after the order and the stun covers about 5 to 25, so it
        // falls due in the middle. The 30 ticks that follow show that it is not made up for
        // afterwards.
        world.OnServer(static fighter => fighter.LockInventory(LockOrigin.Stun, 20, GameCore.Tick));
        world.Match.Ticks(30);
        Assert.Equal(0, Shots(world, "shoots Bomb"));
        Assert.True(world.OnServer(static fighter => fighter.CanUseSkill(Bomb)));
    }

    [Fact]
    public void Nobody_orders_an_item_for_much_later()
    {
        using var world = OpenFighters();
        world.Match.Register("TrapController");
        world.Add("Trap");
        world.Match.Ticks(3);
        // The order asks for a delay of 190, but the trap must have left the inventory after 14
        // ticks.
        Send(world.Match.Clients[0], static (tick, to) => new ConsumableGameInput(InventorySlotType.FirstConsumable, tick, Vector2.UnitX, 190).Serialize(to));
        world.Match.Ticks(14);
        Assert.False(world.OnServer(static fighter => fighter.HasSkillInSlot(InventorySlotType.FirstConsumable)));
    }

    [Fact]
    public void One_use_makes_one_burst_however_many_releases_are_sent_for_later()
    {
        using var world = OpenFighters();
        world.Add("Gun", SkillRarity.Common);
        world.Match.Ticks(3);
        Send(world.Match.Clients[0], static (_, to) =>
        {
            // Twenty releases with delays from 0 to 190. The 200 ticks below let the last one fall
            // due, and still there may be no more than the 9 shots of one burst.
            for (var delay = 0; delay < 200; delay += 10)
                new AimShootCancelGameInput(InventorySlotType.ThirdWeapon, Vector2.UnitX, delayToHide: (short)delay).Serialize(to);
        });
        world.Match.Ticks(200);
        Assert.Equal(9, Shots(world, "shoots Gun"));
    }

    [Fact]
    public void A_special_that_was_ordered_ahead_does_not_help_against_a_stun()
    {
        using var world = new MatchWorld(clients: 1);
        var fox = OpenFox(world);
        Send(world.Clients[0], static (tick, to) => new SpecialGameInput(Special, tick + 20, 10, Vector2.UnitX).Serialize(to));
        world.Ticks(4);
        // The order is for 20 ticks ahead and 10 more, and the stun lasts from about 4 to 44, so
        // it covers that whole time. After 250 ticks, a dash that was merely put off would show as
        // well.
        world.Server.Run(() => fox.InventoryController!.LockInventory(LockOrigin.Stun, 40, GameCore.Tick));
        world.Ticks(250);
        Assert.Equal(0, fox.Transform.Position.X);
        Assert.Equal(2, world.Server.Run(() => fox.InventoryController!.CheckForCharges(Special)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Charges_leave_one_after_the_other(bool isConfirmed)
    {
        using var world = new MatchWorld(clients: 1);
        var fox = OpenFox(world);
        var places = new List<float>();
        if (isConfirmed)
        {
            world.Clients[0].Run(() =>
            {
                // Both uses are made in the same tick, here through the client's own controller
                // and in the other case as raw inputs. They must not merge into one push or add up
                // to a double one.
                for (var use = 0; use < 2; use++)
                    world.Clients[0].Find(fox).GetComponent<GameInputController>()!.AddInput(new SpecialGameInput(Special, GameCore.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: true);
            });
        }
        else
        {
            Send(world.Clients[0], static (tick, to) =>
            {
                for (var use = 0; use < 2; use++)
                    new SpecialGameInput(Special, tick, 0, Vector2.UnitX).Serialize(to);
            });
        }

        world.Ticks(30, () => places.Add(fox.Transform.Position.X));
        // Turns the places into distances per tick. The leading 0 lets a push in the first of them
        // count too.
        var steps = places.Zip(places.Skip(1), static (before, after) => after - before).Prepend(0).ToList();
        // A push is a step that exceeds the one before by more than 1. Steps of 0, 2, 1.5, 0, 2
        // contain two pushes, while two dashes at once would give only one.
        Assert.Equal(2, steps.Zip(steps.Skip(1), static (before, after) => after > before + 1).Count(static isPush => isPush));
        Assert.InRange(steps.Max(), 1, 3);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(15)]
    public void Steps_that_were_saved_up_hardly_count(int saved)
    {
        // The unit of the limits, about as far as a player runs in one tick. A lead of 5 steps is
        // 1.05.
        const float step = 0.21f;
        using var match = new MovementMatch(players: 2, arena: static () => { });
        var start = Places();
        // Run measures from "start" and not from its own beginning, so the second call also
        // includes the lead of the first. The lower limits allow the altered client to fall
        // behind, as only a lead would be an advantage.
        Assert.InRange(Run(ticks: 4), -step, 5 * step);
        Assert.InRange(Run(ticks: 16), -16 * step, 5 * step);

        // Steps that were sent during a stun must not count after it.
        match.World.Ticks(10);
        // Run reads this variable when it is called, so the new places become the base of the last
        // measurement.
        start = Places();
        match.World.Server.Run(() => match.Characters.ForEach(static character => character.LockMovement(LockOrigin.Stun, 20, GameCore.Tick)));
        // The stun has been over for about 3 ticks when Run begins. With 15 saved ticks, the
        // oldest steps it sends are thus dated well within the stun.
        match.World.Ticks(23);
        Assert.InRange(Run(ticks: 6), -6 * step, 2 * step);

        List<float> Places() => match.Characters.ConvertAll(static character => character.Transform.Position.X);

        // Both players run. The second one's clock is ahead by the saved ticks, so that this client also sends steps for earlier and later ticks.
        float Run(int ticks)
        {
            // The first message holds the steps from "saved" ticks back to "saved" ticks ahead,
            // for example 8 steps if 4 are saved. After that, each tick adds one.
            var next = match.World.Clients[1].Tick - saved;
            match.Steer(0, Vector2.UnitX);
            for (; ticks > 0; ticks--)
            {
                Send(match.World.Clients[1], (now, to) =>
                {
                    for (; next < now + saved; next++)
                    {
                        // Write leaves out the type of the input, which the server needs in front,
                        // so it is written by hand.
                        to.WriteByte((byte)InputType.Move);
                        new MoveGameInput(Vector2.UnitX, next).Write(to);
                    }
                });
                match.World.Ticks(1);
            }

            match.Steer(0, null);
            var places = Places();
            // Comparing with the player who runs honestly takes out whatever slows or moves both
            // alike.
            return places[1] - start[1] - (places[0] - start[0]);
        }
    }

    /// <summary>
    /// One value is a member of the enum, but no song to choose. The other is no member at all,
    /// which C# allows, so the server has to check the value it receives.
    /// </summary>
    [Theory]
    [InlineData(MusicAuraType.All)]
    [InlineData((MusicAuraType)99)]
    public void The_macaw_plays_no_song_that_its_player_cannot_choose(MusicAuraType song)
    {
        using var match = new SpecialMatch("BlueMacaw", foes: new Vector3(3, 0, 0));
        match.World.ExpectsErrors = true;
        Send(match.Player, (tick, to) => new MusicAuraSpecialGameInput(Vector2.UnitX, tick, song).Serialize(to));
        match.World.Ticks(20);
        Assert.False(match.Of<MusicAuraController>().IsActive);
        Assert.Equal([false], match.AreHurt);
    }

    /// <summary>The second cancellation arrives just before the first one ends the special. It would be an error in the server's log.</summary>
    [Fact]
    public void Many_cancellations_end_one_special()
    {
        using var match = new SpecialMatch("Koala");
        match.Use();
        match.World.Ticks(12);
        // One cancellation in each of ten ticks, so that one arrives just before the end whichever
        // tick that is. There is no assertion, because the sign of a failure is the error in the
        // log.
        for (var i = 0; i < 10; i++)
        {
            Send(match.Player, static (_, to) => new CancelSkillGameInput(Special).Serialize(to));
            match.World.Ticks(1);
        }
    }

    [Fact]
    public void The_macaw_does_not_begin_anew_by_changing_the_song_as_it_ends()
    {
        using var match = new SpecialMatch("BlueMacaw");
        var songs = new List<bool>();
        // The duration is in milliseconds, so it is converted to ticks. The 40 extra ticks reach
        // past the end of the song, and inputs are still sent during them.
        for (var i = 0; i < match.Number(NetworkDataType.Duration) * GameConstants.TicksPerSecond / 1000 + 40; i++)
        {
            Send(match.Player, static (tick, to) => new MusicAuraSpecialGameInput(Vector2.UnitX, tick + 10, MusicAuraType.Speed).Serialize(to));
            match.World.Ticks(1);
            songs.Add(match.Of<MusicAuraController>().IsActive);
        }

        // The song must have played at some time, or its silence at the end would prove nothing.
        Assert.Contains(true, songs);
        Assert.False(songs[^1]);
    }

    /// <summary>An honest player is slow or stands still while aiming, strikes as far as the aim has reached, and has to aim again for the next strike.</summary>
    [Theory]
    [InlineData("Snake", true)]
    [InlineData("Snake", false)]
    [InlineData("Crocodile", true)]
    [InlineData("Crocodile", false)]
    public void A_charge_costs_the_time_to_aim_and_serves_one_strike(string animal, bool isAltered)
    {
        using var match = new SpecialMatch(animal);
        var uncharged = Range();
        // The player tries to walk along Z throughout the aim, so that the distance covered shows
        // whether aiming slows the player down.
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.MoveInputState = new MoveGameInput(Vector2.UnitY, 0));
        for (var tick = 0; tick < 60; tick++)
        {
            Send(match.Player, (now, to) =>
            {
                new AimDynamicGameInput(new AimedSlot(Special, Vector2.UnitX), now, isDragging: true).Serialize(to);
                // The altered client adds an end of the aim, dated tick 0, to each aim. It tries
                // to walk freely while the charge still grows.
                if (isAltered)
                    new AimHideDynamicGameInput(Special, Cancelled: false, TickToHide: 0).Serialize(to);
            });
            match.World.Ticks(1);
        }

        // Only the honest player gets the longer range. That player pays by covering little
        // ground, up to 8 for the snake and hardly any for the crocodile.
        Assert.Equal(!isAltered, Range() > 8);
        if (!isAltered)
            Assert.InRange(match.Position.Z, 0, animal == "Snake" ? 8 : 1.5f);

        Send(match.Player, static (now, to) => new AimHideDynamicGameInput(Special, Cancelled: false, now).Serialize(to));
        match.World.Ticks(40);
        // After the release the range is back at its first value, so the charge cannot serve a
        // second strike.
        Assert.Equal(uncharged, Range());

        // Reads the range from the server's copy of the skill, where the charge appears.
        float Range() => match.Of<GameInventoryController>().GetSkillInSlot(Special)!.SkillData.Get<float>(NetworkDataType.Range);
    }

    [Fact]
    public void Nobody_aims_well_at_once_or_for_ever()
    {
        using var match = new SpecialMatch("Fox");
        match.TakeUpWeapon(InventorySlotType.FirstWeapon);
        // The client claims a large latency, which must not put its aim far ahead from the first
        // tick.
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<PlayerLatencyController>()!.CmdRefreshLatency(255, 255));
        match.World.Ticks(10);
        var radii = new List<float>();
        for (var tick = 0; tick < 200; tick++)
        {
            Send(match.Player, static (now, to) => new AimDynamicGameInput(new AimedSlot(InventorySlotType.FirstWeapon, Vector2.UnitX), now).Serialize(to));
            match.World.Ticks(1);
            // Ticks without an aim, or with one about to be destroyed, are left out. The last
            // value of one aim thus stands right before the first of the next.
            if (match.Of<AimDynamicController>() is { MarkedForDestruction: false } aim)
                radii.Add(aim.CurrentValue);
        }

        Assert.InRange(radii[0], 2, 3.4f);
        Assert.Equal(2, radii.Min(), 0.01f);
        // The value falls while an aim lasts, so a rise marks a new aim. Values of 3, 2.5, 2, 3
        // contain one rise. Fewer than 2 in 200 ticks would mean that an aim can be held too long.
        Assert.InRange(radii.Zip(radii.Skip(1)).Count(static pair => pair.Second > pair.First), 2, 4);
    }

    [Theory]
    [InlineData("default_type1", true)]
    [InlineData("bought_by_somebody_else", false)]
    public void Players_show_their_own_stickers_and_for_as_long_as_everybody(string sticker, bool isShown)
    {
        using var match = new SpecialMatch("Fox");
        // The witnesses must be in place on all sides before the sticker is sent, since they only
        // note the calls they receive.
        foreach (var side in match.World.Sides)
            side.Run(() => side.Find(match.Animal).SceneObject.AddComponent<StickerWitness>());

        match.OnServer(() => match.Animal.SetupProfile(new PlayerProfile("Ada", "p", "fox", stickerDeck: ["default_type0", "default_type1"])));
        // The longest duration that a short can hold. Onlookers must get the usual one instead,
        // and nothing at all if the sticker is not in the player's deck.
        Send(match.Player, (_, to) => new StickerGameInput(sticker, short.MaxValue).Serialize(to));
        match.World.Ticks(20);
        var onlooker = match.World.Clients[1];
        Assert.Equal(isShown ? [(sticker, StickerGameInput.UsualDuration)] : [], onlooker.Find(match.Animal).GetComponent<StickerWitness>()!.Shown);
    }

    /// <summary>
    /// Counts since the world was opened, as nothing here clears the witness. Tests that need new
    /// shots compare with an earlier count.
    /// </summary>
    private static int Shots(FighterWorld world, string heard) => world.OnServer(fighter => fighter.GetComponent<Witness>()!.Heard.Count(each => each == heard));

    /// <summary>
    /// Returns the server's fox. Code that runs on a client has to look up its own copy with Find.
    /// The 40 ticks give the client time to receive the spawned objects.
    /// </summary>
    private static AbilitySystem OpenFox(MatchWorld world)
    {
        world.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Register("FoxController");
        world.Register("MovementSync");
        world.Spawn<MovementSyncController>("MovementSync");
        var fox = world.SpawnPlayer<AbilitySystem>("FoxController", world.Clients[0]);
        world.Ticks(40);
        return fox;
    }

    /// <summary>
    /// The caller owns the world and has to dispose it. No network conditions are set here, unlike
    /// in the tests that need a delay.
    /// </summary>
    private static FighterWorld OpenFighters()
    {
        var world = new FighterWorld();
        world.Match.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Match.Register("TimeBombInflictDamageController");
        world.Match.Register("ProjectileController");
        world.Add("Bomb", SkillRarity.Common);
        world.Match.Ticks(10);
        return world;
    }

    /// <summary>Sends inputs without the checks of the client's own game.</summary>
    private static void Send(MatchSide client, Action<int, NetworkWriter> write) => client.Run(() =>
    {
        var message = new NetworkWriter();
        // The callback gets the client's current tick, so that a test can date its inputs before
        // or after it. All that it writes travels in one message.
        write(client.Tick, message);
        client.NetworkClient.Send(new GameInputsMsg(message.WrittenSegment));
    });

    private sealed class StickerWitness : GameBehaviour, ISticker
    {
        public List<(string, short)> Shown { get; } = [];

        public void ShowSticker(string type, short duration) => Shown.Add((type, duration));
    }

    private sealed class UseWitness : GameBehaviour, ISkill
    {
        public List<int> TicksLate { get; } = [];

        /// <summary>
        /// The tick in which the special really starts, less the tick it is dated. A use dated 44
        /// that runs in tick 50 gives 6.
        /// </summary>
        public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick) => TicksLate.Add(GameCore.Tick - tick);
    }
}
