/*
 * Checks whom HitController.CheckHitColliders finds around the origin at a given tick. The tests
 * build a HealthWorld, spawn the attacker and the others, put the attacker in a team and then make
 * the query inside world.Server.Run. They compare the returned count, and the last test also reads
 * the HittingInfo entries that the query left behind and passes the count on to
 * NotifyDodgesAndReturnFirstNonDodgeableHit.
 */
using System.Numerics;
using Game.Match.Health;

namespace Game.Match.Tests.Health;

public sealed class HitTests
{
    /// <summary>The attack is at the origin, where it may have come from another place. The target reaches half a unit to each side.</summary>
    [Theory]
    [InlineData(3, 0, 2.6f, null, false, true)]
    [InlineData(3, 0, 2.4f, null, false, false)]
    [InlineData(3, 0, 2.6f, null, true, false)]
    [InlineData(5, 1, 1, 10f, false, true)]
    [InlineData(5, 2, 1, 10f, false, false)]
    [InlineData(5, 2, 1, 0f, false, false)]
    public void An_attack_reaches_whom_it_touches_or_passes(float x, float z, float radius, float? comesFrom, bool isProtected, bool isHit)
    {
        // With the half unit of the target, radius 2.6 reaches 3.1 and touches a target at 3,
        // while 2.4 reaches only 2.9. An attack that comes from x = 10 with radius 1 touches what
        // is within 1.5 of its path, so a target at (5, 0, 1) is hit and one at (5, 0, 2) is not.
        using var world = new HealthWorld();
        var attacker = world.Spawn(position: new Vector3(0, 0, -1));
        world.Spawn(position: new Vector3(x, 0, z));
        // The crate stands halfway between the origin and the target at x = 3.
        if (isProtected)
            world.Spawn("Crate", position: new Vector3(1.5f, 0, 0));

        world.Team(1, attacker);
        var hits = world.Server.Run(() => attacker.GetComponent<HitController>()!.CheckHitColliders(
            radius, attacker.NetId, world.Server.Tick, isProtected ? LayerMask.Of("Obstacle") : 0, false, Vector3.Zero, comesFrom is { } start ? new Vector3(start, 0, 0) : null));
        // The crate is itself one of the hits, so it is taken off: a protected target gives 1 - 1
        // = 0.
        Assert.Equal(isHit ? 1 : 0, hits - (isProtected ? 1 : 0));
    }

    /// <summary>The server checks hits against the positions that the attacker saw at the time of the attack.</summary>
    [Fact]
    public void A_target_is_hit_where_it_was()
    {
        using var world = new HealthWorld();
        var (attacker, target) = (world.Spawn(), world.Spawn(position: new Vector3(2, 0, 0)));
        world.Team(1, attacker);
        // Must be read before the target moves, as it marks the last tick with the target at x =
        // 2.
        var seen = world.Server.Tick;
        target.Transform.Position = new Vector3(7, 0, 0);
        world.Match.Ticks(4);
        Assert.Equal((1, 0), (Hits(seen), Hits(world.Server.Tick)));

        // Only the tick differs between the two calls, so a difference in the result comes from
        // the past position alone.
        int Hits(int tick) => world.Server.Run(() => attacker.GetComponent<HitController>()!.CheckHitColliders(2, attacker.NetId, tick, 0, false));
    }

    /// <summary>An arena's obstacles are older than all players, and about fifty of them stand around an attack in the densest places.</summary>
    [Fact]
    public void Players_are_hit_among_many_obstacles()
    {
        using var world = new HealthWorld();
        // Six rows of ten crates, with x from -5 to 4 and z from 4 to 9; crate 37 stands at (2, 0,
        // 7). They are spawned before the players to be older than them.
        for (var i = 0; i < 60; i++)
            world.Match.Spawn<HealthController>("Crate", position: new Vector3(i % 10 - 5, 0, 4 + i / 10));

        var attacker = world.Spawn();
        world.Spawn(position: new Vector3(1, 0, 0));
        world.Team(1, attacker);
        Assert.Equal(1, world.Server.Run(() => attacker.GetComponent<HitController>()!.CheckHitColliders(2, attacker.NetId, world.Server.Tick, 0, false)));
    }

    [Fact]
    public void Only_the_first_who_cannot_dodge_is_hit_and_all_others_dodge()
    {
        using var world = new HealthWorld();
        var attacker = world.Spawn(position: new Vector3(0, 0, -1));
        // ToArray makes the spawning happen once; a lazy sequence would spawn four more characters
        // each time it is gone through.
        var diaries = Enumerable.Range(0, 4).Select(i => world.Spawn(position: new Vector3(i * 0.1f, 0, 0)).GetComponent<Diary>()!).ToArray();
        world.Team(1, attacker);
        world.Server.Run(() =>
        {
            var finder = attacker.GetComponent<HitController>()!;
            var count = finder.CheckHitColliders(3, attacker.NetId, world.Server.Tick, 0, false);
            Assert.Equal(4, count);

            // The second entry is chosen so that one dodger comes before the firm one and two come
            // after. The order is known only once the query has run, so Dodges is set afterwards.
            var firm = finder.HittingInfo[1].HitCollider.GetComponent<Diary>()!;
            foreach (var diary in diaries)
                diary.Dodges = diary != firm;

            Assert.Equal(firm.SceneObject, finder.NotifyDodgesAndReturnFirstNonDodgeableHit(count)!.Value.HitCollider.SceneObject);
            Assert.All(diaries, diary => Assert.Equal(diary == firm ? "" : "dodged", diary.Read()));
        });
    }
}
