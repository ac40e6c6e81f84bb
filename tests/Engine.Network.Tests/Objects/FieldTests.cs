/*
 * Checks how the synchronized fields, lists and maps of a component travel from the server to its
 * clients, and when hooks hear of it. Most tests spawn an object, step the world until the clients
 * have it, change it on the server, step again and compare the copy that OnClient finds. The Heard
 * lists record callbacks in order, so they show missing calls as well as surplus ones. Tests
 * without clients look only at the server's side: the bytes written, the dirty state and the hooks
 * on a host.
 */
using System.Numerics;

namespace Engine.Network.Tests.Objects;

public class FieldTests
{
    [Fact]
    public void The_first_state_arrives_whole_and_without_hooks()
    {
        using var world = new World();
        var wolf = world.Spawn<Wolf>(prepare: wolf =>
        {
            wolf.Health = 7;
            wolf.Rename("Grey");
            wolf.Rage = -3;
            wolf.Bites.Add(new Bite(1, 2));
            wolf.Marks[RemoteCallKind.Target] = 9;
        });
        world.Step(2);

        var seen = world.OnClient(wolf);
        // The only entry already names 7: the values are in place before the client starts, and no
        // hook reports the way from 100 to 7.
        Assert.Equal(["client 7"], seen.Heard);
        Assert.Equal((7, "Grey", -3, 9), (seen.Health, seen.Title, seen.Rage, seen.Marks[RemoteCallKind.Target]));
        Assert.Equal([new Bite(1, 2)], seen.Bites);
    }

    [Fact]
    public void Changes_follow_and_hooks_hear_them_before_they_are_stored()
    {
        using var world = new World();
        var wolf = world.Spawn<Wolf>();
        world.Step(2);

        wolf.Health = 60;
        wolf.Rage = 5;
        wolf.Position = new Vector2(3, 4);
        // The list goes from (1,1) to (0,0) (1,1), then to (0,0) (1,1) (2,2), and without index 1
        // to (0,0) (2,2).
        wolf.Bites.Add(new Bite(1, 1));
        wolf.Bites.Insert(0, new Bite(0, 0));
        wolf.Bites.Add(new Bite(2, 2));
        wolf.Bites.RemoveAt(1);
        wolf.Marks[RemoteCallKind.Server] = 1;
        // The same value again still counts as an operation of the map: the client is expected to
        // hear Add and then Set. A field would ignore it.
        wolf.Marks[RemoteCallKind.Server] = 1;
        wolf.Marks[RemoteCallKind.Client] = 2;
        wolf.Marks.Remove(RemoteCallKind.Client);
        List<SyncMapOperation> operations = [];
        // It can be attached after the server's changes, because the client's map does not change
        // before the next step.
        world.OnClient(wolf).Marks.Changed += (operation, _, _) => operations.Add(operation);
        world.Step(2);

        var seen = world.OnClient(wolf);
        Assert.Equal(["client 100", "health 100 to 60"], seen.Heard);
        Assert.Equal((60, (short)5, new Vector2(3, 4)), (seen.Health, seen.Rage, seen.Position));
        Assert.Equal([new Bite(0, 0), new Bite(2, 2)], seen.Bites);
        Assert.Equal([SyncMapOperation.Add, SyncMapOperation.Set, SyncMapOperation.Add, SyncMapOperation.Remove], operations);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void An_observer_who_does_not_see_an_object_hears_later_what_he_missed_and_only_that()
    {
        using var world = new World(clients: 2);
        var cat = world.Spawn<Cat>();
        world.Step(2);
        var blind = world.Server.Connections.Values.First();
        OnServer(() => cat.Identity.SetSeenBy(blind, isSeen: false));
        // The two changes go out in separate steps, so the client that sees the object hears 8 and
        // 7. The other stays at 9 and later hears only 7, not each value in between.
        cat.Lives = 8;
        world.Step(2);
        cat.Lives = 7;
        world.Step(2);
        Assert.Equal((9, 7), (world.OnClient(cat, 0).Lives, world.OnClient(cat, 1).Lives));

        OnServer(() => cat.Identity.SetSeenBy(blind, isSeen: true));
        cat.Mice = 1;
        world.Step(2);
        Assert.Equal([7], world.OnClient(cat, 0).Heard);
        Assert.Equal([8, 7], world.OnClient(cat, 1).Heard);
        Assert.Equal((7, 1), (world.OnClient(cat, 0).Lives, world.OnClient(cat, 0).Mice));

        void OnServer(Action action)
        {
            using (world.ServerRuntime.Enter())
                action();
        }
    }

    /// <summary>Peers of the same version rely on this layout.</summary>
    [Fact]
    public void A_derived_class_writes_the_mask_again()
    {
        using var world = new World(clients: 0);
        var wolf = world.Spawn<Wolf>();
        world.Step();
        wolf.Health = 1;
        wolf.Rage = 0x0102;

        var writer = new NetworkWriter();
        Assert.True(wolf.OnSerialize(writer, forceAll: false));
        // The mask 0x11 stands twice, once for the part of each class, with one bit for each of
        // the two changed fields. The last two bytes are Rage, 0x0102, with the low byte first.
        Assert.Equal([0, 0x11, 2, 0x11, 2, 1], writer.ToArray());
    }

    [Fact]
    public void Only_a_difference_counts_and_byte_blocks_differ_by_reference()
    {
        using var world = new World(clients: 0);
        byte[] block = [1, 2];
        var animal = world.Spawn<Animal>(prepare: animal => animal.Profile = block);
        world.Step();
        // 100 is the value that Health already has, and the block is the same array, so neither
        // assignment makes the animal dirty. A new array with equal content does.
        animal.Health = 100;
        animal.Profile = block;
        Assert.False(animal.IsDirty);

        animal.Profile = [1, 2];
        Assert.True(animal.IsDirty);
    }

    [Fact]
    public void On_a_host_setters_run_the_hook_once_and_only_when_it_is_not_held()
    {
        using var world = new World(clients: 0, host: true);
        var animal = world.Spawn<Animal>();
        Assert.Equal(["server", "client 100"], animal.Heard);

        animal.Heard.Clear();
        animal.HoldHooks(true);
        // The value is stored though the hook is held, which the next hook call proves by naming
        // 50 as the old value.
        animal.Health = 50;
        animal.HoldHooks(false);
        animal.Health = 40;
        Assert.Equal(["health 50 to 40"], animal.Heard);
    }

    [Fact]
    public void Each_component_sends_at_its_own_interval()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>();
        Collar collar;
        using (world.ServerRuntime.Enter())
            collar = animal.AddComponent<Collar>();

        world.Step(2);
        using (world.Clients[0].Enter())
            world.OnClient(animal).SceneObject.AddComponent<Collar>();

        world.Step(5);
        // Sets count distinct values: 40 for Health means that each tick's value arrived, about 20
        // for the collar means that it sends every second tick.
        var seen = (Fast: new HashSet<int>(), Slow: new HashSet<int>());
        for (var tick = 0; tick < 40; tick++)
        {
            animal.Health = collar.Number = tick;
            world.Step();
            seen.Fast.Add(world.OnClient(animal).Health);
            seen.Slow.Add(world.OnClient(collar).Number);
        }

        Assert.Equal(40, seen.Fast.Count);
        Assert.InRange(seen.Slow.Count, 19, 21);
    }

    [Fact]
    public void Clients_cannot_change_what_the_server_keeps()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>(prepare: animal => animal.Bites.Add(new Bite(1, 1)));
        world.Step(2);
        var seen = world.OnClient(animal);
        Assert.Throws<InvalidOperationException>(() => seen.Bites.Add(new Bite(2, 2)));
        Assert.Throws<InvalidOperationException>(seen.Marks.Clear);
        Assert.Equal(animal.Bites, seen.Bites);
    }

    [Fact]
    public void A_hook_that_fails_takes_no_field_from_its_component()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>();
        world.Step(2);
        // Set on the client's copy only, so that the failure happens while the update is applied.
        // Health must be stored nevertheless, and Position, which comes in the same update, must
        // not be lost.
        world.OnClient(animal).FailsHooks = true;
        animal.Health = 3;
        animal.Position = Vector2.One;
        world.Step(2);
        Assert.Equal((3, Vector2.One), (world.OnClient(animal).Health, world.OnClient(animal).Position));
        Assert.Single(world.Log);
    }

    [Fact]
    public void A_new_observer_gets_each_change_of_a_list_once()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>();
        world.Step(2);

        // This change is still unsent when the client joins, and more follow while it is being set
        // up. One that came both with the whole list and as a single operation would stand twice
        // in the client's list, and the comparison would fail.
        animal.Bites.Add(new Bite(1, 1));
        world.AddClient();
        world.Step(1);
        animal.Bites.Add(new Bite(2, 2));
        world.Step(4, () => animal.Bites.Add(new Bite(3, 3)));
        world.Step(2);
        Assert.Equal(animal.Bites, world.OnClient(animal, 0).Bites);
        Assert.Equal(animal.Bites, world.OnClient(animal, 1).Bites);
    }
}
