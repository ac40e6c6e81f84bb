/*
 * Plays ability graphs that shoot, throw or leap, and compares what the server and the clients see
 * of them. Most tests go through Open, which builds the world and lets the server receive inputs,
 * then Hold, which puts a weapon tied to graph 0 into the slot, and then Shoot, which enters the
 * input on the first client. Tests that need no input start the graph on the server or on both
 * ends directly. Projectiles are found by searching the scenes of a side, so every count belongs
 * to that side alone. At 20 ticks a second, a speed of 20 is one unit per tick.
 */
using System.Numerics;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Tests.Abilities;

/// <summary>Weapons and throws that are ability graphs, from the player's input to the hit.</summary>
public sealed class GraphWeaponTests
{
    /// <summary>
    /// Hold, Shoot and the checks share this slot. The weapon that Hold adds has to land in it,
    /// since Hold passes over a side where the slot is empty.
    /// </summary>
    private const InventorySlotType Weapon = InventorySlotType.FirstWeapon;

    [Fact]
    public void A_weapon_sends_a_fan_for_one_charge_as_far_as_its_player_may_shoot()
    {
        using var world = Open(clients: 2, """
            <AbilityGraphItem start='#fan'>
              <data><InputDirectionNode name='aim'/></data>
              <flow><WeaponShootProjectile name='fan' direction='#aim'/></flow>
            </AbilityGraphItem>
            """);
        world.Match.Register("ProjectileController");
        world.OnServer(() => world.Abilities.InventoryController!.SetRangeWeaponModifier(10));
        Hold(world);

        Shoot(world, Vector2.UnitX);
        var most = 0;
        // Takes the highest count of any tick, because shots come and go during these 12 ticks. It
        // looks at the second client, which did not shoot.
        world.Match.Ticks(12, () => most = Math.Max(most, Shots(world.Match.Clients[1]).Count));
        Assert.Equal(13, most);
        Assert.All(world.Match.Sides[..2], side => side.Run(() =>
        {
            var inventory = side.Find(world.Abilities).InventoryController!;
            // Hold gives three charges, so the whole fan of 13 shots has cost only one.
            Assert.Equal(2, inventory.CheckForCharges(Weapon));
            Assert.Equal(10, inventory.GetSkillInSlot(Weapon)!.SkillData.Get<float>(NetworkDataType.Range));
        }));
    }

    /// <summary>The first throw hits the near fox and ends on all sides; the second one flies on.</summary>
    [Fact]
    public void Two_throws_end_each_at_its_own_victim()
    {
        // A shot along the second input axis flies along z in the world, towards the fox at z 8.
        // The key ended is written by the step after the throw.
        using var world = Open(clients: 2, """
            <AbilityGraphItem start='#throw'>
              <data><InputDirectionNode name='aim'/><HashSetIntNode name='hits'/><ParameterSceneObjectDataNode name='look' value='@Ball'/></data>
              <flow>
                <ShootProjectileNode name='throw' template='#look' speed='20' maxRange='12' direction='#aim' radius='0.5' layer='Player' hits='#hits' next='#mark'>
                  <onHit><ApplyDamageCallbackNode damage='100' origin='DamageSpecial'/></onHit>
                </ShootProjectileNode>
                <WritePersistentDataIntNode name='mark' key='ended' value='1'/>
              </flow>
            </AbilityGraphItem>
            """);
        Hold(world);
        // Both foxes lie within the range of 12, at distances of 9 and 8 from the origin. The
        // second shot leaves 7 ticks after the first, so its fox is hit later although it is
        // nearer.
        HealthController[] foxes = [world.Match.Spawn<HealthController>("FoxController", position: new(9, 0, 0)), world.Match.Spawn<HealthController>("FoxController", position: new(0, 0, 8))];
        world.Match.Ticks(10);

        Shoot(world, Vector2.UnitX);
        world.Match.Ticks(7);
        Shoot(world, Vector2.UnitY);
        // Serves as a loop with a limit: it plays one tick at a time and stops at the first in
        // which the near fox has lost health, or fails after 20. The second throw is then still on
        // its way.
        Assert.Contains(Enumerable.Range(0, 20), _ =>
        {
            world.Match.Ticks(1);
            return foxes[0].CurrentHealth < foxes[0].MaxHealth;
        });
        Assert.Equal(foxes[1].MaxHealth, foxes[1].CurrentHealth);
        // Gives the clients two ticks to learn of the end. One throw must be left on each side, so
        // neither both nor none may have ended.
        world.Match.Ticks(2);
        Assert.All(world.Match.Sides, static side => Assert.Single(Throws(side)));

        world.Match.Ticks(12);
        Assert.Equal(foxes[0].CurrentHealth, foxes[1].CurrentHealth);
        Assert.All(world.Match.Sides, static side => Assert.Empty(Throws(side)));
    }

    [Fact]
    public void Others_see_each_throw_however_fast_they_follow()
    {
        // At speed 4 a throw moves 0.2 units a tick and needs 60 ticks for its range. None of the
        // three can have ended by the time they are counted, 12 ticks after the first shot.
        using var world = Open(clients: 2, """
            <AbilityGraphItem start='#throw'>
              <data><InputDirectionNode name='aim'/></data>
              <flow><ShootProjectileNode name='throw' speed='4' maxRange='12' direction='#aim'/></flow>
            </AbilityGraphItem>
            """);
        Hold(world);
        for (var shot = 0; shot < 3; shot++)
        {
            Shoot(world, Vector2.UnitX);
            world.Match.Ticks(2);
        }

        world.Match.Ticks(6);
        Assert.All(world.Match.Sides, static side => Assert.Equal(3, Throws(side).Count));
    }

    /// <summary>The throw moves three units per tick, and is as thin as an arrow.</summary>
    [Fact]
    public void A_fast_throw_jumps_over_nobody()
    {
        using var world = Open(clients: 1, """
            <AbilityGraphItem start='#throw'>
              <data><InputDirectionNode name='aim'/></data>
              <flow>
                <ShootProjectileNode name='throw' speed='60' maxRange='20' direction='#aim' radius='0.2' layer='Player'>
                  <onHit><ApplyDamageCallbackNode damage='100' origin='DamageSpecial'/></onHit>
                </ShootProjectileNode>
              </flow>
            </AbilityGraphItem>
            """);
        Hold(world);
        // The foxes stand 1.7 units apart, from 4.5 to 13, and every other one 0.2 to the side.
        // They therefore fall on different points of the throw's step of 3 units, and a check only
        // at the end of each step would miss some. The list is built at once, so that all foxes
        // exist before the first shot.
        var foxes = Enumerable.Range(0, 6).Select(fox => world.Match.Spawn<HealthController>("FoxController", position: new(4.5f + 1.7f * fox, 0, 0.2f * (fox % 2)))).ToList();
        world.Match.Ticks(10);
        foreach (var fox in foxes)
        {
            Shoot(world, Vector2.UnitX);
            world.Match.Ticks(15);
            Assert.True(fox.CurrentHealth < fox.MaxHealth);
            // The foxes are shot from the nearest to the farthest. Each one has to go after its
            // hit, or it would stop the next throw.
            world.OnServer(() => world.Match.Server.NetworkServer.Destroy(fox.SceneObject));
            // Six shots follow one another here, so the weapon is made ready again after each.
            world.OnServer(() => world.Abilities.InventoryController!.ResetCooldown(Weapon));
            world.Match.Ticks(5);
        }
    }

    [Fact]
    public void An_item_runs_its_graph_on_all_sides_and_is_gone()
    {
        using var world = Open(clients: 2, """
            <AbilityGraphItem start='#throw'>
              <data><InputDirectionNode name='aim'/></data>
              <flow><ShootProjectileNode name='throw' speed='4' maxRange='12' direction='#aim'/></flow>
            </AbilityGraphItem>
            """);
        world.OnServer(() =>
        {
            var trap = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(static skill => skill.SubCategory == SkillSubCategory.Trap)!;
            // Works on a copy, so that the profile in the shared configuration keeps its values.
            // The trap only lends its data: the new subcategory and the graph id turn the item
            // into one that runs graph 0.
            var data = trap.GetSkillProfile(SkillRarity.None)!.SkillData.Copy();
            data.Set((byte)SkillSubCategory.AbilitySystemSpecial, NetworkDataType.SubCategory);
            data.Set(0, NetworkDataType.AbilityGraphId);
            Assert.True(world.Abilities.InventoryController!.AddSkill(new SkillProfile(data), out _));
        });
        world.Match.Ticks(5);
        // Added on the server only, where it counts how often the use of the consumable is
        // announced. One use must be heard exactly once.
        var hider = world.Match.Server.Run(() => world.Abilities.SceneObject.AddComponent<Hider>());
        world.Match.Clients[0].Run(() => Assert.True(world.Own.GetComponent<GameInputController>()!.AddInput(
            new ConsumableGameInput(InventorySlotType.FirstConsumable, GameCore.Tick, Vector2.UnitX, UseDelay: 2), sendToServer: true, serverValidation: true)));
        // Covers the use delay of 2 ticks as well. The throw moves 0.2 units a tick, so it is
        // still in flight when it is counted.
        world.Match.Ticks(12);
        Assert.All(world.Match.Sides, static side => Assert.Single(Throws(side)));
        Assert.False(world.Match.Server.Run(() => world.Abilities.InventoryController!.HasSkillInSlot(InventorySlotType.FirstConsumable)));
        Assert.Equal(1, hider.Heard);
    }

    [Fact]
    public void A_throw_goes_with_its_player()
    {
        // A throw at speed 2 needs 120 ticks for its range. If it is gone after 4, the removal of
        // its player has ended it.
        using var world = Open(clients: 1, "<AbilityGraphItem start='#throw'><flow><ShootProjectileNode name='throw' speed='2' maxRange='12' direction='1 0 0'/></flow></AbilityGraphItem>");
        world.Run();
        world.Match.Ticks(2);
        Assert.Single(Throws(world.Match.Server));
        world.OnServer(() => world.Match.Server.NetworkServer.Destroy(world.Abilities.SceneObject));
        world.Match.Ticks(2);
        Assert.All(world.Match.Sides, static side => Assert.Empty(Throws(side)));
    }

    [Fact]
    public void A_loop_throws_again_and_again()
    {
        using var world = Open(clients: 0, """
            <AbilityGraphItem start='#loop'>
              <flow>
                <LoopNode name='loop' interval='10' each='#throw'/>
                <ShootProjectileNode name='throw' speed='20' maxRange='4' direction='1 0 0' radius='0.5' layer='Player'>
                  <onHit><ApplyDamageCallbackNode damage='100' origin='DamageSpecial'/></onHit>
                </ShootProjectileNode>
              </flow>
            </AbilityGraphItem>
            """);
        var fox = world.Match.Spawn<HealthController>("FoxController", position: new(2, 0, 0));
        world.Match.Ticks(10);
        world.Run();
        world.Match.Ticks(30);
        // Any 30 ticks in a row hold three multiples of 10, so the loop throws three times with
        // 100 damage each. A throw that hit the same fox twice would exceed the 300.
        Assert.Equal(300, fox.MaxHealth - fox.CurrentHealth);
    }

    [Fact]
    public void What_its_player_shows_himself_ends_where_it_hits()
    {
        using var world = Open(clients: 1, """
            <AbilityGraphItem start='#spit'>
              <flow><ShootProjectileNode name='spit' useProjectilePool='true' spawnRendererByServer='true' speed='10' maxRange='12' direction='1 0 0' radius='0.3' layer='Player'/></flow>
            </AbilityGraphItem>
            """);
        // The hunter and its fox stand at z 20, away from the player whose client watches.
        var hunter = world.Match.Spawn<AbilitySystem>("Hunter", position: new(0, 0, 20));
        world.Match.Spawn<HealthController>("FoxController", position: new(6, 0, 20));
        world.Match.Ticks(10);
        world.OnServer(() => hunter.RunAbility(0, null, null));
        world.Match.Ticks(5);
        var drop = Assert.Single(world.Match.Clients[0].Run(static () => Runtime.Current.Scenes.FindAll<SpitProjectileRenderer>()));
        // At speed 10 the drop covers half a unit per tick, about 2.5 units in 5 ticks. The bounds
        // leave room for a delay between server and client.
        Assert.InRange(drop.Transform.Position.X, 1, 4);

        world.Match.Ticks(25);
        // After 30 ticks an unhindered drop would have flown its full 12 units. It has to stop
        // just before the fox at x 6 instead.
        Assert.InRange(drop.Transform.Position.X, 5, 6);
    }

    /// <summary>The stick's deflection sets the distance.</summary>
    [Theory]
    [InlineData(1f, 10f)]
    [InlineData(0.5f, 5f)]
    public void A_lob_lands_where_it_was_aimed(float push, float distance)
    {
        // The range of 10 is scaled by the length of the input, so a push of 0.5 lands at 5. With
        // destroyOnExit off, the projectile is still there to be measured after 20 ticks.
        using var world = Open(clients: 1, """
            <AbilityGraphItem start='#lob'>
              <data><InputDirectionNode name='aim'/></data>
              <flow>
                <ShootProjectileNode name='lob' speed='20' maxRange='10' direction='#aim' isParabola='true' destroyOnExit='false' scheduleUnspawn='true'/>
              </flow>
            </AbilityGraphItem>
            """);
        Hold(world);
        Shoot(world, push * Vector2.UnitX);
        world.Match.Ticks(20);
        Assert.All(world.Match.Sides, side => Assert.Equal(distance, Assert.Single(Throws(side)).X - world.Abilities.Transform.Position.X, 0.15f));
    }

    /// <summary>The leap ends before the wall. A fox that is stunned in the air stays where it is.</summary>
    [Theory]
    [InlineData(false, 5.5f)]
    [InlineData(true, 3f)]
    public void A_leap_ends_at_walls_and_stuns(bool stunned, float most)
    {
        // The leap covers 8 units in 20 ticks, 0.4 per tick. The near face of the wall is at x 6,
        // so the leap cannot finish unhindered.
        using var world = Open(clients: 1, """
            <AbilityGraphItem start='#leap' isCancelable='true' cancelOnMovementLock='true'>
              <flow><TweenMoveNode name='leap' seconds='1' direction='8 0 0' collisionLayer='Obstacle' kinematicMove='true' forceValidNavmeshPosition='false' next='#mark'/>
              <WritePersistentDataIntNode name='mark' key='done' value='1'/></flow>
            </AbilityGraphItem>
            """);
        // The wall is no networked object, so each side gets its own. If only one side had it, the
        // client's movement and the server's would part.
        foreach (var side in world.Match.Sides)
        {
            side.Run(() =>
            {
                var wall = new SceneObject("Wall") { Layer = LayerMask.Of("Obstacle") == 0 ? 0 : Runtime.Current.Get<LayerNames>().Find("Obstacle") };
                wall.Transform.Position = new Vector3(6.5f, 0, 0);
                wall.AddComponent<Engine.Physics.BoxCollider>().Size = new Vector3(1, 4, 8);
            });
        }

        world.Run();
        world.Match.Ticks(5);
        // After 5 ticks the player has covered about 2 units, which is why the stunned case allows
        // at most 3. The graph is cancelled by a movement lock, yet its next step must still write
        // the mark.
        if (stunned)
            world.OnServer(() => world.Abilities.MovementController!.LockMovement(LockOrigin.Stun, ticksToLock: 60, tickAction: 0));

        world.Match.Ticks(30);
        Assert.Equal(1, world.Left("done"));
        Assert.InRange(world.Abilities.Transform.Position.X, 1, most);
        Assert.Equal(world.Abilities.Transform.Position.X, world.Own.Transform.Position.X, 0.1f);
        // The leap moves the body kinematically and has to give it back to physics, however it
        // ends. The last check then makes sure that the server never had to correct the client's
        // own movement.
        Assert.False(world.Abilities.GetComponent<Engine.Physics.Rigidbody>()!.IsKinematic);
        Assert.Equal(0, world.Own.MovementController!.CorrectionCount);
    }

    private static AbilityWorld Open(int clients, string graph)
    {
        var world = new AbilityWorld(clients, graph);
        // Inputs that a client sends with Shoot reach the player on the server through this
        // handler.
        world.Match.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        return world;
    }

    /// <summary>Gives the fox a weapon with three charges, whose shots run the graph.</summary>
    private static void Hold(AbilityWorld world)
    {
        // The skill is added on the server and has 5 ticks to arrive at the clients. The values
        // below are then written on every side by hand, because each holds its own data. The casts
        // choose the type of each stored value; the range, for example, is later read back as a
        // float.
        world.OnServer(() =>
        {
            var bow = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(static skill => skill.Category == SkillCategory.Bow)!;
            Assert.True(world.Abilities.InventoryController!.AddSkill(bow.GetSkillProfile(SkillRarity.Uncommon)!, out _));
        });
        world.Match.Ticks(5);
        foreach (var side in world.Match.Sides)
        {
            side.Run(() =>
            {
                if (side.Find(world.Abilities).InventoryController!.GetSkillInSlot(Weapon) is not { SkillData: var data })
                    return;

                data.Set(0, NetworkDataType.AbilityGraphId);
                data.Set((byte)3, NetworkDataType.MaxCharges);
                data.Set((short)3, NetworkDataType.CurrentCharges);
                data.Set(10f, NetworkDataType.Range);
                data.Set(0.5f, NetworkDataType.Radius);
                data.Set((short)36, NetworkDataType.Angle);
            });
        }
    }

    /// <summary>
    /// Needs Open and Hold first. The length of the direction matters as well as its angle, because
    /// a graph may scale its range by it. The assertion stops a test whose input is refused, before
    /// it waits for a shot that never comes.
    /// </summary>
    private static void Shoot(AbilityWorld world, Vector2 direction) => world.Match.Clients[0].Run(() => Assert.True(
        world.Own.GetComponent<GameInputController>()!.AddInput(new ShootGameInput(Weapon, GameCore.Tick, 0, direction), sendToServer: true, serverValidation: false)));

    private static List<Vector3> Shots(MatchSide side) =>
        side.Run(static () => Runtime.Current.Scenes.FindAll<ProjectileController>().Select(static shot => shot.Transform.Position).ToList());

    /// <summary>
    /// Graph throws are recognised by the name of their scene object. The list is filled inside
    /// Run, while the scenes of this side are the current ones.
    /// </summary>
    private static List<Vector3> Throws(MatchSide side) => side.Run(static () => Runtime.Current.Scenes.FindAll<Transform>()
        .Where(static thing => thing.SceneObject.Name == "Projectile(AbilitySystem)").Select(static thing => thing.Position).ToList());

    /// <summary>A hidden player is revealed by using a consumable.</summary>
    private sealed class Hider : Component, IConsumableServer
    {
        public int Heard { get; private set; }

        public void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId) => Heard++;
    }
}
