/*
 * Checks the fires that bombs leave: when they begin to burn, whom they reach and when they go
 * out, and how one bomb scatters smaller ones. The constructor makes the world, registers the
 * templates that the tests spawn and creates the thrower. xUnit makes a new instance for each
 * test, so no fire carries over. Time is moved on by calls to Ticks, and the checks between them
 * depend on how many ticks have passed in all.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Tests.Health;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class FireAreaTests : IDisposable
{
    private const string More = """
        <Template name="Arsonist" template="@Hero"><Arsonist/></Template>
        <Template name="Wall" layer="Obstacle"><NetworkIdentity/><BoxCollider size="1 4 1"/></Template>
        """;

    private readonly HealthWorld _world = new(clients: 1, more: More);
    private readonly HealthController _thrower;

    public FireAreaTests()
    {
        _world.Match.Register("BombFireAreaController");
        _world.Match.Register("TimeBombInflictDamageController");
        _thrower = _world.Spawn("Arsonist");
        _world.Team(2, _thrower);
    }

    [Fact]
    public void Who_stands_in_a_fire_burns_until_he_leaves_or_it_is_out()
    {
        // The wall reaches from 1 to 2 along Z, between the fire at the origin and the hidden
        // player at 2.6. He is within the radius of 3, so only the wall can spare him.
        _world.Match.Spawn<NetworkIdentity>("Wall", position: new Vector3(0, 0, 1.5f));
        var victim = Place(2, 0);
        var hidden = Place(0, 2.6f);
        var leaver = Place(-2, 0);
        Ignite();
        // A fire does not burn at once: after four ticks nobody has lost health.
        _world.Match.Ticks(4);
        Assert.Equal(0, Lost(victim));

        _world.Match.Ticks(10);
        var burnt = Lost(victim);
        Assert.True(burnt > 0);
        Assert.Equal(burnt, Lost(leaver));
        _world.Server.Run(() => leaver.GetComponent<MovementController>()!.SyncWarp(new Vector3(-9, 0, 0)));
        _world.Match.Ticks(20);
        Assert.True(Lost(victim) > burnt);
        // The leaver may lose up to 10 more around the moment he is moved, but then no longer
        // burns with the victim.
        Assert.InRange(Lost(leaver), burnt, burnt + 10);
        Assert.Equal(0, Lost(hidden));
        Assert.Equal(0, Lost(_thrower));

        var atEnd = Lost(victim);
        // The fire is out by now, so 45 more ticks change nothing, and the client no longer has
        // the object either.
        _world.Match.Ticks(45);
        Assert.Equal(atEnd, Lost(victim));
        Assert.Empty(_world.Match.Clients[0].Run(static () => Runtime.Current.Scenes.FindAll<BombFireAreaController>()));
    }

    [Fact]
    public void Bots_see_a_fire_before_it_burns_and_no_longer_than_it_does()
    {
        Ignite();
        _world.Match.Ticks(2);
        var fire = Assert.Single(_world.Server.Run(static () => Runtime.Current.Scenes.FindAll<BombFireAreaController>()));
        // The radius is 3, and its edge does not count: 2.9 is inside, 3 is outside. After two
        // ticks the fire has not hurt anybody yet, but can be avoided already.
        Assert.True(fire.CollideWithPoint(new Vector3(2.9f, 0, 0)));
        Assert.False(fire.CollideWithPoint(new Vector3(3, 0, 0)));
        _world.Match.Ticks(30);
        Assert.False(fire.CollideWithPoint(Vector3.Zero));
    }

    [Fact]
    public void A_bomb_scatters_smaller_ones_that_reach_farther()
    {
        var far = Place(0, 8);
        var bomb = new TimeBombProperties(_thrower.NetId, 0, 0, 4, 100, default, default, 1, 1, IsCluster: false, IsCritical: false, StatusShootArray: null, VisualEffectWeapons: null);
        // The ticks are set on the server, relative to its clock, so that the bomb explodes in
        // this very tick.
        _world.Server.Run(() => ClusterBombs.Scatter(_thrower.SceneObject, bomb with { SpawnTick = GameCore.Tick - 20, ExplosionTick = GameCore.Tick }, Vector2.UnitY, 10, 1, 1.25f));
        _world.Match.Ticks(3);
        var small = _world.Match.Clients[0].Run(static () => Runtime.Current.Scenes.FindAll<TimeBombInflictDamageController>());
        Assert.Equal(3, small.Length);
        Assert.All(small, static bomb => Assert.InRange(bomb.TimeBombProperties.Target.Length(), 4, 5));
        Assert.Equal(3, small.Select(static bomb => bomb.TimeBombProperties.AttackId).Distinct().Count());
        // Damage 50 and radius 2 are half of the 100 and the 4 in the properties of the big bomb.
        Assert.All(small, static bomb => Assert.Equal((50, 2f, true), (bomb.TimeBombProperties.Damage, bomb.TimeBombProperties.Radius, bomb.TimeBombProperties.IsCluster)));
        _world.Match.Ticks(12);
        Assert.Equal(3, _world.Server.Run(static () => Runtime.Current.Scenes.FindAll<BombFireAreaController>().Length));
        // A small bomb lands at most 5 units away and has a radius of 2, so it reaches 7 and
        // misses the player at 8.
        Assert.Equal(0, Lost(far));
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Counted from full health, so 0 means unhurt.
    /// </summary>
    private static int Lost(HealthController player) => player.MaxHealth - player.CurrentHealth;

    private HealthController Place(float x, float z) => _world.SpawnCharacter(new Vector3(x, 0, z));

    private void Ignite() => _world.Server.Run(() => BombFireAreaController.TrySpawn(_thrower.SceneObject, Vector3.Zero, 100, 3, 0, isCluster: false));
}
