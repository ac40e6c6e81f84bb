/*
 * Runs small ability graphs in a match and checks when and in which order their steps act. The
 * graphs report through persistent data: a step writes a value under a key, and the test reads it
 * with Left or counts the ticks until it appears with TicksUntil. Nearly all expected numbers are
 * server ticks, of which 20 make a second. Tests that let a step fail set ExpectsErrors before the
 * run and then require exactly one error.
 */
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Abilities;

public sealed class FlowTests
{
    /// <summary>
    /// Writes 1 under the key done, for which TicksUntil and Left look. A graph that includes it
    /// reaches it through #mark.
    /// </summary>
    private const string Mark = "<WritePersistentDataIntNode name='mark' key='done' value='1'/>";

    /// <summary>A wait counts the tick in which it is reached, unless the run begins with the wait: then it counts from the next tick.</summary>
    [Theory]
    [InlineData("#wait", 0.5, 10)]
    [InlineData("#wait", 0.51, 11)]
    [InlineData("#wait", 0, 1)]
    [InlineData("#first", 0.5, 10)]
    [InlineData("#first", 0.05, 1)]
    public void A_wait_takes_its_seconds_in_ticks(string start, double seconds, int ticks)
    {
        // At 20 ticks a second, 0.5 seconds are 10 ticks, while 0.51 seconds are 10.2 and round up
        // to 11. A wait of 0 seconds still costs one tick.
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='{start}'>
              <flow>{Mark}<WaitSecondsNode name='wait' seconds='{seconds}' next='#mark'/><RemoveAllInventoryLocks name='first' next='#wait'/></flow>
            </AbilityGraphItem>
            """);
        world.Run();
        Assert.Equal(ticks, world.TicksUntil("done"));
    }

    [Theory]
    [InlineData("true", 12)]
    [InlineData("false", 22)]
    [InlineData("#unset", 22)]
    public void A_test_takes_its_branch_before_what_always_follows(string test, int result)
    {
        // The variable unset has no value and must count as false. The step last looks up the key
        // way, which only the chosen branch writes, and leads on to after, so the order of branch
        // and always shows in the result. The outcome of the test itself goes through said into
        // the key result.
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='#if'>
              <data><BoolNode name='unset'/><BoolNode name='said'/></data>
              <flow>
                <IfBool name='if' test='{test}' next='#yes' otherwise='#no' always='#result, #last' result='#said'/>
                <WritePersistentDataIntNode name='yes' key='way' value='12'/>
                <WritePersistentDataIntNode name='no' key='way' value='22'/>
                <WritePersistentDataBoolNode name='result' key='result' value='#said'/>
                <TryGetPersistentDataNode name='last' key='way' next='#after'/>
                <WritePersistentDataIntNode name='after' key='after' value='1'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Run();
        world.Match.Ticks(1);
        Assert.Equal((result, test == "true", 1), (world.Left("way"), world.Left("result"), world.Left("after")));
    }

    /// <summary>The loop acts in ticks of the match that its interval divides, whenever the run has begun.</summary>
    [Fact]
    public void A_loop_acts_in_the_ticks_that_its_interval_divides()
    {
        // Nothing in the graph writes done, so the loop goes on after the counter is full. The
        // step top has four values, one for each level from 0 to 3, so that level 3 does not fail
        // there.
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#loop'>
              <data><IntNode name='level'/><BoolNode name='done'/></data>
              <flow>
                <LoopNode name='loop' interval='10' each='#count' until='#done' next='#mark'/>
                <ConditionalCounterNode name='count' totalLevels='3' climbWhen='true' until='true' level='#level' next='#note'/>
                <WritePersistentDataIntNode name='note' key='level' value='#level' next='#top'/>
                <LevelFloatValuesNode name='top' level='#level' values='0, 0, 0, 7'/>
                <WritePersistentDataIntNode name='mark' key='done' value='1'/>
              </flow>
            </AbilityGraphItem>
            """);
        // Starts on a multiple of 10, so that the ticks below can be counted from the run.
        while (world.Match.Server.Tick % 10 != 0)
            world.Match.Ticks(1);

        world.Run();
        // The checks fall 9, 10, 19, 20, 30 and 40 ticks after the run. The loop acts at 10, 20,
        // 30 and 40, and the fourth time the level stays at its limit of 3. Left gives null as
        // long as the key is unwritten.
        foreach (var (ticks, level) in new (int, object?)[] { (9, null), (1, 1), (9, 1), (1, 2), (10, 3), (10, 3) })
        {
            world.Match.Ticks(ticks);
            Assert.Equal(level, world.Left("level"));
        }
    }

    /// <summary>Runs reuse the memory of earlier ones, but variables, steps and callbacks must start without their old values.</summary>
    [Fact]
    public void Each_run_begins_from_scratch()
    {
        // Each value betrays another kind of memory. The counter would climb to 2 if level were
        // kept, runs would become 2 because more is runs plus 1, and isNew would turn false if the
        // callback still knew the player from the last aura. The aura lasts 0.05 seconds, which is
        // one tick, so two ticks are enough for a whole run.
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#count'>
              <data>
                <TransformPositionNode name='here'/><IntNode name='level'/><BoolNode name='isNew'/><IntNode name='runs'/><SumNodeInt name='more' entry='#runs' by='1'/>
              </data>
              <flow>
                <ConditionalCounterNode name='count' totalLevels='5' climbWhen='true' until='true' level='#level' next='#add'/>
                <CacheValueNode name='add' int='#more' intTo='#runs' next='#aura'/>
                <AuraNode name='aura' seconds='0.05' center='#here' radius='4' layer='Player' interaction.affectSelf='true' interaction.affectAllies='true' next='#keepLevel'>
                  <onEnter><ShouldAffectOnceCallbackNode result='#isNew'/></onEnter>
                </AuraNode>
                <WritePersistentDataIntNode name='keepLevel' key='level' value='#level' next='#keepRuns'/>
                <WritePersistentDataIntNode name='keepRuns' key='runs' value='#runs' next='#keepNew'/>
                <WritePersistentDataBoolNode name='keepNew' key='isNew' value='#isNew'/>
              </flow>
            </AbilityGraphItem>
            """);
        for (var run = 0; run < 3; run++)
        {
            world.Run();
            world.Match.Ticks(2);
            Assert.Equal((1, 1, true), (world.Left("level"), world.Left("runs"), world.Left("isNew")));
            // Without this, a later run that writes nothing would pass with the level left by the
            // run before it.
            world.OnServer(() => world.Abilities.WritePersistentData(0, "level", null));
        }
    }

    [Fact]
    public void A_broken_ability_ends_and_holds_up_no_other()
    {
        // Both waits end in the same tick. Graph 0 then fails for want of values, and graph 1 must
        // still write its mark in that tick.
        using var world = new AbilityWorld(
            0,
            "<AbilityGraphItem start='#wait' isCancelable='true'><flow><WaitSecondsNode name='wait' next='#bad'/><LevelFloatValuesNode name='bad' level='3'/></flow></AbilityGraphItem>",
            $"<AbilityGraphItem start='#wait'><flow>{Mark}<WaitSecondsNode name='wait' next='#mark'/></flow></AbilityGraphItem>");
        world.Match.ExpectsErrors = true;
        world.Run(0, new NetworkData());
        world.Run(1);
        world.Match.Ticks(1);
        Assert.Equal(1, world.Left("done", graph: 1));
        Assert.Single(world.Match.Errors);
        Assert.False(world.Abilities.IsActive(0));
    }

    /// <summary>Each wait takes its own time; a cancel after three ticks ends some of them early.</summary>
    [Theory]
    [InlineData("<WaitForSecondsNode name='wait' seconds='0.5' next='#late' onCancel='#early'/>", 10, "early", 4)]
    [InlineData("<WaitMillisecondsNode name='wait' milliseconds='451' next='#late' onCancel='#early'/>", 10, "early", 4)]
    [InlineData("<WaitSecondsUncancelableNode name='wait' seconds='0.5' next='#late'/>", 10, "late", 10)]
    [InlineData("<WaitSecondsOrCancelNode name='wait' seconds='0.5' next='#late'/>", 10, "late", 4)]
    [InlineData("<WaitSecondsOrCancelNode name='wait' seconds='0.5' until='true' next='#late'/>", 1, "late", 1)]
    [InlineData("<TimedCounterNode name='wait' durations='0.1, 0.1' level='#level' next='#late' onCancel='#early'/>", 6, "early", 4)]
    [InlineData("<WaveCounterNode name='wait' time='100' waves='3' level='#level' next='#late' onCancel='#early'/>", 9, "early", 4)]
    public void Waits_end_in_time_or_when_the_ability_is_cancelled(string wait, int ticks, string way, int cancelledTicks)
    {
        // The step late records the level as well, so one graph serves all cases. Waits that do
        // not count never touch the variable, and it stays 0.
        var graph = $"""
            <AbilityGraphItem start='#wait' isCancelable='true'>
              <data><IntNode name='level'/></data>
              <flow>{wait}
                <WritePersistentDataIntNode name='late' key='late' value='1' next='#level'/>
                <WritePersistentDataIntNode name='early' key='early' value='1'/>
                <WritePersistentDataIntNode name='level' key='level' value='#level'/>
              </flow>
            </AbilityGraphItem>
            """;
        // The first world measures the undisturbed wait. The cancel gets a world of its own, in
        // which late is not written yet.
        using (var world = new AbilityWorld(0, graph))
        {
            world.Run(data: new NetworkData());
            Assert.Equal(ticks, world.TicksUntil("late"));
            world.Match.Ticks(1);
            Assert.Equal(wait.StartsWith("<TimedC", StringComparison.Ordinal) || wait.StartsWith("<WaveC", StringComparison.Ordinal) ? 2 : 0, world.Left("level"));
        }

        using var cancelled = new AbilityWorld(0, graph);
        cancelled.Run(data: new NetworkData());
        // Cancels after three ticks, or earlier if the wait would be over by then: an end at tick
        // 4 gives 3, an end at tick 1 gives 0 and so a cancel right after the run. The ticks
        // before the cancel are added again below, so cancelledTicks counts from the start of the
        // run. A wait that cannot be cancelled must still take all its 10 ticks.
        cancelled.Match.Ticks(Math.Min(3, cancelledTicks - 1));
        cancelled.OnServer(() => cancelled.Abilities.FinishAbility(0, InventorySlotType.Special));
        Assert.Equal(cancelledTicks, Math.Min(3, cancelledTicks - 1) + cancelled.TicksUntil(way));
    }
}
