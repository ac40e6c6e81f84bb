/*
 * Tests how the processor queues and executes inputs, and how the throttler and the input numbers
 * count. The processor tests add CountingInput systems on the server, let ticks pass and compare a
 * list of what was heard, so the order of entries matters as much as their presence. Players are
 * told apart by their net id, even where they share one scene object.
 */
using Game.Match.Input;

namespace Game.Match.Tests.Input;

public sealed class InputTests
{
    [Fact]
    public void Each_player_has_five_inputs_a_tick_in_the_order_of_their_first()
    {
        using var world = new MatchWorld(clients: 0);
        var heard = new List<string>();
        var player = world.Server.Run(static () => new SceneObject("Player"));
        world.Server.Run(() =>
        {
            // The ids run downwards, 8 before 7, so that the expected order can only come from who
            // was first and not from sorting the ids.
            for (uint netId = 8; netId > 6; netId--)
            {
                for (var i = 0; i < 7; i++)
                    world.Server.Core.GameInputProcessor.AddSystem(new CountingInput(player, netId, name: $"{netId}{i}") { Action = Note(netId, i), IsValid = i != 2 });
            }
        });

        Action Note(uint netId, int number) => () => heard.Add($"{netId}.{number}");

        world.Ticks(1);
        // Input 2 is invalid and is not executed, but it still uses up one of the five places: 0
        // to 4 are taken in this tick, and 5 and 6 are left for the next.
        Assert.Equal(["8.0", "8.1", "8.3", "8.4", "7.0", "7.1", "7.3", "7.4"], heard);
        heard.Clear();
        world.Ticks(1);
        Assert.Equal(["8.5", "8.6", "7.5", "7.6"], heard);
    }

    [Fact]
    public void An_input_waits_for_its_tick_while_later_ones_pass()
    {
        using var world = new MatchWorld(clients: 0);
        var heard = new List<string>();
        world.Ticks(9);
        world.Server.Run(() =>
        {
            var player = new SceneObject("Player");
            var inputs = world.Server.Core.GameInputProcessor;
            inputs.AddSystem(new CountingInput(player, 1, heard, "waits") { ExecutionTick = 12 });
            inputs.AddSystem(new CountingInput(player, 1, heard, "passes") { ExecutionTick = 10 });
            inputs.AddSystem(new CountingInput(player, 1, heard, "late") { ExecutionTick = 3, Action = () => inputs.AddSystem(new CountingInput(player, 1, heard, "follows")) });
        });

        world.Ticks(4);
        // The next tick is 10. An input whose tick has passed executes at once, and one that is
        // added during execution waits for the next tick even though it names no tick.
        Assert.Equal(["queued waits", "queued passes", "queued late", "10 passes", "10 late", "queued follows", "11 follows", "12 waits"], heard);
    }

    [Fact]
    public void Failures_and_departures_spare_the_other_inputs()
    {
        using var world = new MatchWorld(clients: 0);
        world.ExpectsErrors = true;
        var heard = new List<string>();
        var ghost = world.Server.Run(static () => new SceneObject("Ghost"));
        world.Server.Run(() =>
        {
            var player = new SceneObject("Player");
            var inputs = world.Server.Core.GameInputProcessor;
            inputs.AddSystem(new CountingInput(ghost, 1, heard, "of nobody"));
            inputs.AddSystem(new CountingInput(player, 2) { Action = static () => throw new InvalidOperationException("Broken") });
            // Clearing happens while this player's inputs are being executed, so the processor
            // must cope with a queue that changes under it. The input behind this one is queued
            // but never executes.
            inputs.AddSystem(new CountingInput(player, 2) { Action = () => inputs.ClearSystems(2) });
            inputs.AddSystem(new CountingInput(player, 2, heard, "cleared"));
            inputs.AddSystem(new CountingInput(player, 3, heard, "other"));
            ghost.DestroyNow();
        });

        world.Ticks(2);
        Assert.Equal(["queued of nobody", "queued cleared", "queued other", "1 other"], heard);
        Assert.Contains("Broken", Assert.Single(world.Errors).Text);
    }

    [Fact]
    public void A_throttler_allows_a_number_of_one_kind_in_a_second()
    {
        using var world = new MatchWorld(clients: 0);
        var throttler = new GameInputSystemThrottler();
        world.Server.Run(() =>
        {
            var player = new SceneObject("Player");
            bool IsThrottled(uint netId, int tick) => throttler.IsThrottled(new Shot { PlayerObject = player, PlayerNetId = netId, ExecutionTick = tick });

            // Two are allowed within 20 ticks. At 19, those of 0 and 5 still count; at 20 the
            // first has dropped out. The refused one of 19 is not counted, or 20 would be refused
            // too.
            Assert.Equal([false, false, true, false, true, false], new[] { 0, 5, 19, 20, 24, 25 }.Select(tick => IsThrottled(1, tick)));
            Assert.False(IsThrottled(2, 25));
            Assert.False(throttler.IsThrottled(new CountingInput(player, 1)));
        });
    }

    [Fact]
    public void Inputs_are_numbered_from_zero_in_each_program()
    {
        using var world = new MatchWorld();
        // ToArray must run inside Run, because Select is lazy and would otherwise ask for the
        // numbers outside of the side whose count is tested.
        Assert.All(world.Sides, static side => Assert.Equal([0, 1, 2], side.Run(static () => Enumerable.Range(0, 3).Select(static _ => GameInputSystem.GetNextInputId()).ToArray())));
    }

    private sealed class Shot : GameInputSystem
    {
        /// <summary>
        /// The throttler applies this number to a window of 20 ticks.
        /// </summary>
        public override int MaxInputPerTick() => 2;
    }
}
