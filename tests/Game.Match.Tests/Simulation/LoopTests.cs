/*
 * Tests the game loop: when ticks fall due, how late frames are caught up, in what order observers
 * run, and how latency and schedulers are counted in ticks of 50 ms. A test moves the clock of a
 * MatchWorld by whole ticks or by frames of an exact length, and watches the loop through small
 * observers that write into a list. Most tests use no clients, so that the server's clock alone
 * decides.
 */
using Engine.Network;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Tests.Input;

namespace Game.Match.Tests.Simulation;

public sealed class LoopTests
{
    [Fact]
    public void All_sides_run_the_same_ticks()
    {
        using var world = new MatchWorld(clients: 2);
        world.Ticks(20);
        Assert.InRange(world.Server.Tick, 20, 100);
        Assert.All(world.Clients, client => Assert.Equal(world.Server.Tick, client.Tick));
    }

    /// <summary>
    /// The clock starts at 0.0375 and the first tick is due at 0.075. After 0.037 it stands at
    /// 0.0745, just before; another 0.001 brings 0.0755.
    /// </summary>
    [Fact]
    public void The_first_tick_comes_a_tick_and_a_half_after_the_start()
    {
        using var world = new MatchWorld(clients: 0);
        var network = world.Server.Runtime.Get<NetworkSession>();
        world.Frame(0.0370);
        Assert.Equal(0, world.Server.Tick);
        world.Frame(0.001);
        Assert.Equal(1, world.Server.Tick);
        Assert.Equal(0.0755, network.Time, 4);
    }

    [Fact]
    public void A_server_knows_when_its_next_tick_is_due()
    {
        using var world = new MatchWorld(clients: 0);
        Assert.NotNull(world.Server.Run(static () => GameCore.NextTick));
        world.Ticks(3);
        // Moves the clock off the tick boundary, so that the remaining time is not simply a whole
        // tick.
        world.Frame(0.013);
        for (var i = 0; i < 3; i++)
        {
            var tick = world.Server.Tick;
            var left = world.Server.Run(static () => GameCore.NextTick!.Value - Runtime.Current.Time.RealNow);
            // Stops one millisecond before the announced time, where no tick may run yet. The next
            // millisecond must bring exactly one.
            world.Frame(left - 0.001);
            Assert.Equal(tick, world.Server.Tick);
            world.Frame(0.001);
            Assert.Equal(tick + 1, world.Server.Tick);
        }
    }

    /// <summary>
    /// A frame of 0.4 s owes 8 ticks. The server runs them in that frame; the client runs 3, 3 and
    /// 2 in three frames. The later frames are too short to owe any ticks themselves.
    /// </summary>
    [Fact]
    public void A_late_frame_is_caught_up_at_once_on_the_server_and_in_threes_on_clients()
    {
        using var world = new MatchWorld();
        world.Ticks(5);
        var before = world.Server.Tick;
        var seen = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            world.Frame(i == 0 ? 0.4 : 0.0001);
            seen.Add(world.Clients[0].Tick - before);
        }

        Assert.Equal(before + 8, world.Server.Tick);
        Assert.Equal([3, 6, 8, 8], seen);
    }

    [Fact]
    public void More_than_ten_ticks_off_the_clock_the_ticks_between_never_run()
    {
        using var world = new MatchWorld(clients: 0);
        world.Ticks(5);
        var ticks = new List<int>();
        world.Server.Run(() => world.Server.Core.GameLoop.AddObserver(new Ticker(() => ticks.Add(world.Server.Tick))));
        var before = world.Server.Tick;
        // 0.55 s are 11 ticks, one more than the loop catches up. The tick number jumps and no
        // observer runs, not even for the last tick.
        world.Frame(0.55);
        Assert.Equal(before + 11, world.Server.Tick);
        Assert.Empty(ticks);

        // The tick is now 11 ahead of where the clock will be, so the loop jumps back, again
        // without running observers.
        world.Server.Core.GameLoop.Tick += 12;
        world.Ticks(1);
        Assert.Equal(before + 12, world.Server.Tick);
        Assert.Empty(ticks);

        // When the tick is ahead by less, the loop waits for the clock.
        world.Server.Core.GameLoop.Tick += 2;
        // The tick stands at before + 14 and the clock at before + 12. Ticks 13 and 14 pass
        // without a run, and 15 is the first to run.
        world.Ticks(3);
        Assert.Equal([before + 15], ticks);
    }

    /// <summary>
    /// Every frame of 0.7 s owes 14 ticks, too many to catch up, so the number jumps by 84 in six
    /// frames. A jump alone runs nothing; if that held for each of them, the match would stand
    /// still. Five ticks must run nevertheless.
    /// </summary>
    [Fact]
    public void A_machine_too_slow_for_the_clock_still_plays_on()
    {
        using var world = new MatchWorld(clients: 0);
        world.Ticks(5);
        var ticks = 0;
        world.Server.Run(() => world.Server.Core.GameLoop.AddObserver(new Ticker(() => ticks++)));
        var before = world.Server.Tick;
        for (var i = 0; i < 6; i++)
            world.Frame(0.7);

        Assert.Equal(5, ticks);
        Assert.InRange(world.Server.Tick, before + 84, before + 85);
    }

    [Fact]
    public void Observers_run_behind_those_that_they_depend_on()
    {
        using var world = new MatchWorld(clients: 0);
        var loop = world.Server.Core.GameLoop;
        // A subclass has the priority of Third, whether it overrides the method or inherits it.
        Assert.Equal([0, 1, 2, 2, 2], new[] { typeof(First), typeof(Second), typeof(Third), typeof(ThirdOverriding), typeof(ThirdInheriting) }.Select(loop.GetFixedUpdatePriority));

        var heard = new List<string>();
        // Added in reverse, so that the order heard can come only from the priorities.
        loop.AddObserver(new ThirdOverriding(heard));
        loop.AddObserver(new Second(heard));
        loop.AddObserver(new First(heard));
        world.Ticks(1);
        Assert.Equal(["First", "Second", "ThirdOverriding"], heard);
    }

    [Fact]
    public void Changes_to_a_list_wait_until_its_pass_ends()
    {
        using var world = new MatchWorld(clients: 0);
        world.Ticks(2);
        var loop = world.Server.Core.GameLoop;
        var heard = new List<string>();
        var removed = new Ticker(() => heard.Add("removed"));
        var added = new Ticker(() => heard.Add("added"));
        var later = new Second(heard);
        Ticker changer = null!;
        // The lambda removes its own ticker, so the variable has to exist before the ticker is
        // made.
        changer = new Ticker(() =>
        {
            loop.RemoveObserver(changer);
            loop.RemoveObserver(removed);
            loop.AddObserver(added);
            loop.AddObserver(later);
        });
        // The changer must be added first: it has to run before the observer that it removes from
        // the same list.
        loop.AddObserver(changer);
        loop.AddObserver(removed);

        world.Ticks(1);
        // The removed one still runs, and the added one waits for the next tick, because their
        // list is being passed through. The list of Second has not begun yet, so a newcomer there
        // runs in this very tick.
        Assert.Equal(["removed", "Second"], heard);
        world.Ticks(1);
        Assert.Equal(["removed", "Second", "added", "Second"], heard);
    }

    [Fact]
    public void Who_rests_is_left_out_until_his_time_comes_or_somebody_wakes_him()
    {
        using var world = new MatchWorld(clients: 0);
        world.Ticks(2);
        var loop = world.Server.Core.GameLoop;
        var heard = new List<string>();
        Ticker brief = null!;
        Ticker endless = null!;
        brief = new Ticker(() => Rest(brief, "brief", 3));
        endless = new Ticker(() => Rest(endless, "endless", int.MaxValue));
        loop.AddObserver(brief);
        loop.AddObserver(endless);
        world.Ticks(7);
        // A rest of 3 lets "brief" run in the ticks 1, 4 and 7 of these seven. "endless" runs once
        // and then waits to be woken.
        Assert.Equal(["brief", "endless", "brief", "brief"], heard);

        heard.Clear();
        loop.Wake(endless);
        // In this eighth tick "brief" is still resting until the tenth, so only the woken observer
        // is heard.
        world.Ticks(1);
        Assert.Equal(["endless"], heard);

        void Rest(Ticker ticker, string name, int ticks)
        {
            heard.Add(name);
            loop.Rest(ticker, ticks);

            // Only the observer that is just running can rest: this call has no effect.
            loop.Rest(ticker == endless ? brief : endless, 5);
        }
    }

    [Fact]
    public void A_failing_observer_stops_nobody_else()
    {
        using var world = new MatchWorld(clients: 0);
        world.ExpectsErrors = true;
        world.Ticks(2);
        var heard = new List<string>();
        var loop = world.Server.Core.GameLoop;
        // Stands before the healthy observer, so that the exception could cut off the pass. It
        // stays registered and fails again in the second tick, hence two errors.
        loop.AddObserver(new Ticker(static () => throw new InvalidOperationException("Broken")));
        loop.AddObserver(new Ticker(() => heard.Add("next")));
        world.Ticks(2);
        Assert.Equal(["next", "next"], heard);
        Assert.Equal(2, world.Errors.Count(static entry => entry.Text.Contains("Broken")));
    }

    /// <summary>
    /// Each frame of 0.2 s owes 4 ticks. After the shutdown neither the rest of the same list, nor
    /// the later list, nor the ticks still owed may run.
    /// </summary>
    [Fact]
    public void A_match_that_ends_inside_a_tick_runs_no_further()
    {
        using var world = new MatchWorld(clients: 0);
        world.Ticks(2);
        var heard = new List<string>();
        var loop = world.Server.Core.GameLoop;
        loop.AddObserver(new Ticker(() =>
        {
            heard.Add("end");
            GameCore.ShutDown();
        }));
        loop.AddObserver(new Ticker(() => heard.Add("same bucket")));
        loop.AddObserver(new Second(heard));
        world.Frame(0.2);
        world.Frame(0.2);
        Assert.Equal(["end"], heard);
        Assert.False(world.Server.Run(static () => GameCore.Enabled));
    }

    [Fact]
    public void Delays_ignore_stragglers_and_fall_late()
    {
        using var world = new MatchWorld(clients: 0);
        using var scope = world.Server.Runtime.Enter();
        var loop = world.Server.Core.GameLoop;
        // A negative ping is no measurement and leaves the starting values.
        loop.ReceivePing(-1);
        Assert.Equal((0, 1), (loop.LatencyTicks, loop.Lerp));

        // Four of the 80 pings are stragglers of 5 s and must not count. The others take 0.12 s,
        // which is 2.4 ticks, rounded up to 3.
        for (var i = 0; i < 80; i++)
            loop.ReceivePing(i % 20 == 0 ? 5 : 0.12);

        Assert.Equal((3, 5), (loop.LatencyTicks, loop.Lerp));

        // 0.06 s are 1.2 ticks, rounded up to 2. The latency follows, while Lerp keeps its 5 and
        // comes down only during the next 160 pings.
        for (var i = 0; i < 160; i++)
            loop.ReceivePing(0.06);

        Assert.Equal((2, 5), (loop.LatencyTicks, loop.Lerp));

        for (var i = 0; i < 160; i++)
            loop.ReceivePing(0);

        Assert.Equal((0, 2), (loop.LatencyTicks, loop.Lerp));
    }

    [Fact]
    public void A_tick_allocates_nothing()
    {
        using var world = new MatchWorld(clients: 0);
        var loop = world.Server.Core.GameLoop;
        for (var i = 0; i < 100; i++)
            loop.AddObserver(new Ticker(static () => { }));

        world.Server.Run(() =>
        {
            // An input that is due at the highest possible tick stays waiting, so that each tick
            // has to look at it.
            var input = new CountingInput(new SceneObject("Player"), 1) { ExecutionTick = int.MaxValue };
            world.Server.Core.GameInputProcessor.AddSystem(input);
            loop.AddObserver(new Ticker(() => loop.ReceivePing(0.1)));
            // The first hundred rounds are not measured: they let buffers grow and code be
            // compiled.
            for (var i = 0; i < 100; i++)
                RunTick(loop);

            // The counter covers the current thread alone, so the measured ticks must run on it,
            // inside this one call.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
                RunTick(loop);

            Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        });

        static void RunTick(GameLoop loop)
        {
            // The world's clock stands still here. Setting the tick back makes one due again in
            // each round.
            loop.Tick = -1;
            loop.FixedUpdate();
            loop.Update();
        }
    }

    /// <summary>
    /// A started tick counts as a whole one: 50 ms are 1 tick, 51 ms are 2, and back again these
    /// are 100 ms.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(50, 1)]
    [InlineData(51, 2)]
    public void Times_round_up_to_ticks(int milliseconds, int ticks)
    {
        Assert.Equal(ticks, GameCore.ToTicks(milliseconds));
        Assert.Equal(ticks * 50, GameCore.ToMilliseconds(ticks));
        Assert.Equal(ticks, GameCore.ToTicksFromSeconds(milliseconds / 1000f));
    }

    /// <summary>
    /// Delta and delay are rounded up to ticks: 100 ms are 2 steps, and a delay of 51 ms moves the
    /// first run from step 1 to step 3. A repeat of -1 goes on without end, and a delta of 0 runs
    /// at every step.
    /// </summary>
    [Theory]
    [InlineData(100, 0, 2, new[] { 1, 3 })]
    [InlineData(100, 51, -1, new[] { 3, 5, 7, 9 })]
    [InlineData(0, 0, 3, new[] { 1, 2, 3 })]
    public void Schedulers_run_at_their_steps(int delta, int delay, int repeat, int[] expected)
    {
        var step = 0;
        var runs = new List<int>();
        var scheduler = new ActionScheduler(delta, () => runs.Add(step), delay, repeat);
        // The action reads this same variable when it runs. A run during construction would show
        // up as 0.
        for (step = 1; step < 10; step++)
            scheduler.Step();

        Assert.Equal(expected, runs);
    }
}
