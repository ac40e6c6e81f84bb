/*
 * Checks who may make remote calls, whom they reach and in what order, and what is logged when the
 * wrong side tries. Each test builds a World whose server and clients live in one process, enters
 * the runtime of the side that acts, and then steps the world so that messages arrive. The outcome
 * is read from the Heard list of the server's or a client's copy and from world.Log.
 */
using System.Numerics;

namespace Engine.Network.Tests.Objects;

public class CallTests
{
    [Fact]
    public void Only_the_owner_can_call_the_server()
    {
        using var world = new World(clients: 2);
        var owned = world.Spawn<Animal>(world.ConnectionOf(0));
        world.Step(2);
        owned.Heard.Clear();

        // The owner's call is the only one of the three that may arrive. Its null word is heard as
        // a dash.
        OnRuntime(world.Clients[0], () => world.OnClient(owned, 0).CmdBite(3, null));
        OnRuntime(world.Clients[1], () => world.OnClient(owned, 1).CmdBite(4, "mine"));
        // A client that sets IsOwned on its own side still does not own the object.
        world.OnClient(owned, 1).Identity.IsOwned = true;
        OnRuntime(world.Clients[1], () => world.OnClient(owned, 1).CmdBite(5, "mine"));
        world.Step(2);

        Assert.Equal(["bite 3 -"], owned.Heard);
        Assert.Contains(world.Log, line => line.Contains("does not own"));
    }

    /// <summary>The client's player has died on the server, and the client has not heard of it yet.</summary>
    [Fact]
    public void A_call_that_crosses_with_the_end_of_ownership_is_no_offence()
    {
        using var world = new World(clients: 1);
        var free = world.Spawn<Animal>();
        world.Step(2);
        free.Heard.Clear();
        // Makes the client believe that it owns an object which has no owner on the server, as if
        // news of the loss were still under way.
        world.OnClient(free).Identity.IsOwned = true;
        OnRuntime(world.Clients[0], () => world.OnClient(free).CmdBite(3, null));
        world.Step(2);
        Assert.Empty(free.Heard);
        Assert.DoesNotContain(world.Log, static line => line.Contains("does not own"));
    }

    [Fact]
    public void Calls_reach_observers_or_one_client_or_the_owner()
    {
        using var world = new World(clients: 2);
        var wolf = world.Spawn<Wolf>(world.ConnectionOf(0));
        world.Step(2);
        // A null target means the owner, so client 0 hears of one bite. Client 1 is named
        // explicitly and hears of none, although it does not own the wolf.
        OnRuntime(world.ServerRuntime, () =>
        {
            wolf.RpcReset(1.5f);
            wolf.RpcReset(new Bite(1, 2));
            wolf.RpcPointAt(wolf.SceneObject, null);
            wolf.TargetRpcTell(null, [new Bite(1, 2)]);
            wolf.TargetRpcTell(world.ConnectionOf(1), []);
        });
        world.Step(2);

        string[] all = ["client 100", "reset 1.5", "reset 1 2"];
        // RpcPointAt was called before TargetRpcTell but is heard after it. They use channels 3
        // and 2, and the order of calls does not hold across channels.
        Assert.Equal([.. all, "told 1", "at True False"], world.OnClient(wolf, 0).Heard);
        Assert.Equal([.. all, "told 0", "at True False"], world.OnClient(wolf, 1).Heard);
    }

    [Fact]
    public void A_host_hears_its_own_calls_and_runs_its_commands_at_once()
    {
        using var world = new World(clients: 0, host: true);
        var animal = world.Spawn<Animal>(world.Server.Connections[0]);
        animal.Heard.Clear();
        // The command runs within the call itself, while the two calls to clients wait for the
        // next step, even though host and client share the object.
        OnRuntime(world.ServerRuntime, () =>
        {
            animal.CmdBite(1, "x");
            animal.RpcReset(2);
            animal.TargetRpcTell(null, []);
        });
        Assert.Equal(["bite 1 x"], animal.Heard);

        world.Step();
        Assert.Equal(["bite 1 x", "reset 2", "told 0"], animal.Heard);
    }

    [Fact]
    public void A_reliable_call_waits_for_an_object_that_comes_later()
    {
        // Spawn and call are sent in the same tick, and jitter of nearly the whole delay lets one
        // overtake the other. Twenty rounds give that a chance to happen, and the exact count
        // rules out both lost and repeated calls.
        using var world = new World(conditions: new NetworkConditions { Delay = 0.05, Jitter = 0.04 });
        var heard = 0;
        for (var i = 0; i < 20; i++)
        {
            var animal = world.Spawn<Animal>(world.ConnectionOf(0));
            OnRuntime(world.ServerRuntime, () => animal.TargetRpcTell(null, []));
            world.Step(6);
            heard += world.OnClient(animal).Heard.Count(static line => line == "told 0");
        }

        Assert.Equal(20, heard);
    }

    [Fact]
    public void The_wrong_side_does_nothing_but_name_the_operation()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>(world.ConnectionOf(0));
        world.Step(2);
        var seen = world.OnClient(animal);
        seen.Heard.Clear();
        OnRuntime(world.Clients[0], () =>
        {
            seen.Heal(5);
            seen.RpcReset(1);
            seen.TargetRpcTell(null, []);
        });

        const string type = "Engine.Network.Tests.Objects.Animal";
        // The whole log is compared, so each refused operation must be named once, in order of the
        // calls, with its parameter types in their full runtime form.
        Assert.Equal(
            [
                $"[Server] function 'System.Void {type}::Heal(System.Int32)' called on client",
                $"[Server] function 'System.Void {type}::RpcReset(System.Single)' called on client",
                $"[Server] function 'System.Void {type}::TargetRpcTell(Engine.Network.NetworkConnection,{typeof(Bite)}[])' called on client",
            ],
            world.Log);
        Assert.Equal(100, seen.Health);
        Assert.Empty(seen.Heard);
    }

    [Theory]
    [InlineData("RpcReset", "RPC RpcReset called on server.")]
    [InlineData("TargetRpcTell", "TargetRPC TargetRpcTell called on server.")]
    public void A_clients_call_that_is_the_servers_to_make_is_refused_by_name(string name, string text)
    {
        using var world = new World();
        var animal = world.Spawn<Animal>(world.ConnectionOf(0));
        world.Step(2);
        // Writes the message by hand, because the generated method refuses to send from a client.
        // It ends after the hash of the call's name, without arguments, so the refusal must not
        // depend on reading them.
        using var writer = new NetworkWriter();
        writer.WriteByte((byte)MessageKind.Call);
        writer.WritePackedUInt32(animal.NetId);
        writer.WritePackedUInt32(0);
        writer.WriteUInt32(StableHash.Of($"Animal.{name}"));
        world.Clients[0].Get<NetworkClient>().Connection!.Transmit(0, writer.WrittenSegment);
        world.Step(2);
        Assert.Equal([text], world.Log);
        // Only the line from the object's start is there, so the refused call did not run on the
        // server.
        Assert.Equal(["server"], animal.Heard);
    }

    /// <summary>
    /// Both sides share the process, so the runtime entered here determines which side the action
    /// acts as. It is left again even if the action throws.
    /// </summary>
    private static void OnRuntime(Runtime runtime, Action action)
    {
        using (runtime.Enter())
            action();
    }
}
