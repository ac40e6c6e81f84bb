/*
 * Checks that a creature's object which is removed and spawned again has the same state as one
 * made anew. Both tests let ticks pass after the removal, take the old body back with the next
 * spawn, make another copy as the measure, and hand the two to AssertAlike, which compares their
 * texts from StateReport. One test goes through many templates and overwrites their fields; the
 * other gives a single creature a life with a push, locks, a shield, damage and death. The order
 * of the two spawns matters, because the first must receive the old body.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Players;

/// <summary>Creatures are spawned and removed all the time, so their objects are reused for the next ones of the same kind.</summary>
public sealed class SecondLifeTests
{
    /// <summary>Changes all values in the components of every reusable object, and checks that none of them is left after its reuse.</summary>
    [Fact]
    public void Nothing_of_one_life_is_left_in_the_next()
    {
        using var match = new SpecialMatch("Fox");
        var lives = match.OnServer(static () =>
        {
            var characters = GameCore.Config.Find<CharactersConfigObject>()!.NpcObjects.Select(static character => character.ControllerTemplate);
            var spawned = Classes.With<SpawnedAttribute>().Select(static spawned => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(spawned.Template));
            // Unfit templates are left out, as one component that is not reusable keeps the whole
            // object from living again. A template can be found both by attribute and by
            // character, hence Distinct. ToArray makes the copies here, once and on the server; a
            // lazy query would make others each time it is read.
            return spawned.Concat(characters).OfType<SceneObject>().Distinct().Where(static template => !StateReport.Unfit(template).Any()).Select(static template => (Template: template, Body: template.Instantiate())).ToArray();
        });
        match.OnServer(() =>
        {
            foreach (var (_, body) in lives)
            {
                // The fields change after the removal, so cleaning done by DestroyNow cannot hide
                // anything. A value that the next Instantiate leaves alone shows up in the
                // comparison.
                body.DestroyNow();
                StateReport.Disturb(body);
            }
        });
        match.World.Ticks(61);
        match.OnServer(() => Assert.All(lives, static life =>
        {
            // Tuples are evaluated from left to right: the first copy has to be the removed body,
            // and the second one serves as the measure.
            var (second, fresh) = (life.Template.Instantiate(), life.Template.Instantiate());
            Assert.Same(life.Body, second);
            AssertAlike(fresh, second);
        }));
        // Assert.All passes on an empty array, so this makes sure that the search above has found
        // at least 26 templates.
        Assert.True(lives.Length > 25, $"Only {lives.Length} kinds of objects live again.");
    }

    [Theory]
    [InlineData("RatMinionController")]
    [InlineData("KangarooChildController")]
    [InlineData("OxpeckerController")]
    [InlineData("BeeTurretController")]
    [InlineData("GuardController")]
    [InlineData("GuardUniqueController")]
    public void A_creature_that_lives_again_is_like_a_new_one(string template)
    {
        using var match = new SpecialMatch("Fox");
        var world = match.World;
        world.Register(template);
        foreach (var side in world.Sides)
            side.Run(static () => GameCore.Config.Find<CharactersConfigObject>()!.Setup([]));

        var first = match.Join(template, new Vector3(3, 0, 4));
        world.Ticks(20);
        Live(first);
        world.Ticks(20);
        world.Server.Run(first.GetComponent<HealthController>()!.DoOnDieLogic);
        world.Ticks(80);
        var body = first.SceneObject;
        world.Server.Run(() => ServerSpawnController.UnSpawn(body));
        world.Ticks(70);
        Assert.False(body.Exists());

        // This spawn must come before the fresh one, which would otherwise take the old body.
        var second = Spawn();
        var fresh = Spawn();
        Assert.True(second.SceneObject == body, $"{template} is made anew because of {string.Join(", ", StateReport.Unfit(second.SceneObject))}.");
        world.Server.Run(() => AssertAlike(fresh.SceneObject, second.SceneObject));

        PlayerController Spawn() => world.Spawn<PlayerController>(template, position: new Vector3(9, 0, 9));

        void Live(PlayerController player) => world.Server.Run(() =>
        {
            player.GetComponent<MovementController>()!.AddForce(new Vector3(20, 0, 3), GameCore.Tick, MovementForceType.KnockBack);
            player.GetComponent<MovementController>()!.LockMovement(LockOrigin.Stun, 500, int.MaxValue);
            player.GetComponent<GameInventoryController>()!.LockInventory(LockOrigin.Stun, 500, int.MaxValue);
            var health = player.GetComponent<HealthController>()!;
            health.SetInvincible(true);
            health.SetShield(100, ChangeHealthOrigin.HealingPool, infinite: true, skipSound: false, overrideAmount: false);
            // The creature was made invincible above, so the damage has to bypass that to leave
            // its traces too.
            health.TakeDamage(150, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
        });
    }

    private static void AssertAlike(SceneObject fresh, SceneObject second)
    {
        var (expected, found) = (StateReport.Of(fresh), StateReport.Of(second));
        // Compares in both directions as sets, so order and repeated lines do not count. If a
        // field is 5 in the fresh object and 7 in the second, the result has two lines: the one
        // with 7, and "not" before the one with 5.
        string[] differences = [.. found.Except(expected), .. expected.Except(found).Select(static line => $"not {line}")];
        Assert.True(differences.Length == 0, $"{fresh.Name}:\n{string.Join('\n', differences)}");
    }
}
