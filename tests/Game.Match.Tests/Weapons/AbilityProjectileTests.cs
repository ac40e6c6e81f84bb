/*
 * Throws ability projectiles on a client and follows their renderers there, while the server only
 * reports a hit by the throw's id. Throw and Drops both run on the client, so positions are those
 * its player would see.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Tests.Health;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class AbilityProjectileTests
{
    private const string Spitter = """
        <Template name="Spittle"><SpitProjectileRenderer projectile="#drop"/><Object id="drop"/></Template>
        <Template name="Spitter" template="@Hero"><AbilitySystemProjectileController projectileTemplate="@Spittle"/></Template>
        """;

    [Fact]
    public void What_an_ability_throws_flies_by_itself_ends_where_the_server_says_and_is_thrown_again()
    {
        using var world = new HealthWorld(clients: 1, more: Spitter);
        var spitter = world.Spawn("Spitter").GetComponent<AbilitySystemProjectileController>()!;
        var client = world.Match.Clients[0];
        Throw(7);
        // Repeating id 7 must not create a second drop, as the single renderer below shows.
        Throw(7);
        world.Match.Ticks(10);
        var drop = Assert.Single(Drops());
        Assert.InRange(drop.Transform.Position.Z, 4, 6);
        Assert.Equal(1, drop.Transform.Position.Y);

        // The 0.5 is a share of the way: the drop ends at Z 5, half of the 10 that the unhindered
        // throws below reach.
        world.Server.Run(() => spitter.NotifyHit(7, 0.5f));
        world.Match.Ticks(3);
        Assert.Equal(new Vector3(0, 1, 5), drop.Transform.Position);

        Throw(8);
        Throw(9);
        world.Match.Ticks(25);
        // Ids 7, 8 and 9 leave only two renderers, so a later throw has reused the finished drop
        // of the first.
        Assert.Equal(2, Drops().Length);
        Assert.All(Drops(), static drop => Assert.Equal(new Vector3(0, 1, 10), drop.Transform.Position));

        void Throw(int id) => client.Run(() => client.Find(spitter).InstantiateProjectile(id, new AbilitySystemProjectileProperties(Vector3.Zero, Vector3.UnitZ, default, 10, 10, 1, 0)));

        SpitProjectileRenderer[] Drops() => client.Run(static () => Runtime.Current.Scenes.FindAll<SpitProjectileRenderer>());
    }
}
