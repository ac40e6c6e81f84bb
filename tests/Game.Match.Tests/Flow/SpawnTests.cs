/*
 * Follows one object on a host through the pool: spawned, taken back, spawned again, and taken
 * back after a delay. The setup callbacks write to a list, and the NetId shows whether the object
 * counts as spawned.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Tests.Simulation;

namespace Game.Match.Tests.Flow;

public sealed class SpawnTests
{
    [Fact]
    public void A_host_prepares_objects_and_takes_them_back_for_its_own_player()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        var heard = new List<string>();
        world.Server.Run(() =>
        {
            var template = NetworkIdentity.IdOf(nameof(Cub));
            ServerSpawnController.AddObjectSetup(template, _ => heard.Add("set up"), _ => heard.Add("pooled"));
            // The template already has its callbacks, so these are not used: "never" does not
            // appear in the list.
            ServerSpawnController.AddObjectSetup(template, _ => heard.Add("never"), null);

            var cub = world.Server.Instantiate(nameof(Cub), default);
            var identity = cub.GetComponent<NetworkIdentity>()!;
            ServerSpawnController.SpawnObject(cub);
            var first = identity.NetId;
            ServerSpawnController.UnSpawn(cub);
            // Taking it back twice has no further effect: "pooled" is noted once.
            ServerSpawnController.UnSpawn(cub);
            Assert.Equal(["set up", "pooled"], heard);
            Assert.Equal(first, identity.NetId);

            // The pool returns the same object again at once.
            ServerSpawnController.SpawnObject(cub);
            Assert.NotEqual(first, identity.NetId);
            // The earlier return to the pool must not clear the new id some ticks later.
            world.Ticks(3);
            Assert.NotEqual(0u, identity.NetId);

            ServerSpawnController.UnSpawn(cub, delayInMilliseconds: 100);
            world.Ticks(1);
            Assert.NotEqual(0u, identity.NetId);
            world.Ticks(4);
            // The object outlives its id, as it only goes back to the pool.
            Assert.True(cub.Exists());
            Assert.Equal(0u, identity.NetId);
        });
        Assert.Equal(["set up", "pooled", "set up", "pooled"], heard);
    }
}
