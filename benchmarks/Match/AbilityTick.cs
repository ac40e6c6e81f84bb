/*
 * Prints the average time and allocated bytes of two abilities in a world with twelve foxes. Run
 * first measures single ticks of the endless busy ability, then ends it and measures whole uses of
 * the short one, so that the costs do not mix. Both share one NetworkData, and everything measured
 * happens inside OnServer.
 */
using System.Diagnostics;
using System.Numerics;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Abilities;

namespace Benchmarks.Match;

/// <summary>The cost of active abilities in each tick, and the cost of each use.</summary>
internal static class AbilityTick
{
    /// <summary>
    /// The number of repetitions in each measurement. For the short ability these are uses of four
    /// ticks each, so 8000 ticks in a round.
    /// </summary>
    private const int Ticks = 2000;

    /// <summary>An ability that searches, filters, compares and hits in every tick, beside an aura full of players.</summary>
    private const string Busy = """
        <AbilityGraphItem start='#loop, #aura' isCancelable='true'>
          <data>
            <TransformPositionNode name='here'/><TransformDirectionNode name='ahead' range='2'/><SumNodeVector3 name='there' a='#here' b='#ahead'/>
            <ColliderListNode name='near'/><ColliderListNode name='seen'/><IntNode name='first'/><BoolNode name='players'/><IntNode name='level'/>
            <ListCountNode name='count' value='#seen'/><CompareIntegerNode name='many' entry='#count' with='3' is='GreaterThan'/>
          </data>
          <flow>
            <LoopNode name='loop' interval='1' each='#look'/>
            <GetTargetsInAreaNode name='look' center='#there' radius='8' layer='Player' interaction.affectEnemies='true' colliders='#near' next='#free'/>
            <FilterColliderOcclusion name='free' colliders='#near' center='#here' layer='Obstacle' result='#seen' next='#ids'/>
            <GetPlayerNetIdFromColliderNode name='ids' colliders='#seen' first='#first' hasPlayers='#players' next='#if'/>
            <IfBool name='if' test='#many' next='#hurt' always='#keep'/>
            <DealDamageNode name='hurt' colliders='#seen' damage='0' origin='DamageSpecial'/>
            <CacheValueNode name='keep' int='#count' intTo='#level'/>
            <EndlessAuraNode name='aura' center='#here' radius='8' layer='Player' interaction.affectEnemies='true'>
              <onStay><CacheValueCallbackNode int='#count' intTo='#level'/></onStay>
            </EndlessAuraNode>
          </flow>
        </AbilityGraphItem>
        """;

    /// <summary>
    /// The wait separates the search from the hit, so a use needs further ticks after its start.
    /// The damage is 0, so repeated hits do not wear down the targets.
    /// </summary>
    private const string Short = """
        <AbilityGraphItem start='#look'>
          <data><TransformPositionNode name='here'/><ColliderListNode name='near'/></data>
          <flow>
            <GetTargetsInAreaNode name='look' center='#here' radius='8' layer='Player' interaction.affectEnemies='true' colliders='#near' next='#wait'/>
            <WaitSecondsNode name='wait' seconds='0.1' next='#hurt'/>
            <DealDamageNode name='hurt' colliders='#near' damage='0' origin='DamageSpecial'/>
          </flow>
        </AbilityGraphItem>
        """;

    public static void Run()
    {
        using var world = new AbilityWorld(0, Busy, Short);
        // Places the foxes in a grid, with x from -2 to 1 and z from 1 to 3. The busy ability hits
        // only when it sees more than 3 targets, so a much smaller group would skip that branch.
        for (var i = 0; i < 12; i++)
            world.Match.Spawn<HealthController>("FoxController", position: new Vector3(i % 4 - 2, 0, 1 + i / 4));

        world.Match.Ticks(10);
        var data = new NetworkData();
        world.OnServer(() =>
        {
            world.Abilities.RunAbility(0, null, data);
            // The first round can include just-in-time compilation, so the later ones say more
            // about the steady cost.
            for (var round = 0; round < 3; round++)
                Measure("a tick of a busy ability", () => world.Abilities.FixedUpdateLoop());

            world.Abilities.FinishAbility(0, default);
            // One tick outside the measurement takes up whatever work the ending leaves behind.
            world.Abilities.FixedUpdateLoop();
            for (var round = 0; round < 3; round++)
            {
                Measure("a use of a short one", () =>
                {
                    world.Abilities.RunAbility(1, null, data);
                    for (var tick = 0; tick < 4; tick++)
                        world.Abilities.FixedUpdateLoop();
                });
            }
        });
    }

    private static void Measure(string what, Action act)
    {
        // Counts only what this thread allocates, so the action must do its work on the calling
        // thread.
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Ticks; i++)
            act();

        // The time is taken before the output, so printing does not count.
        var took = Stopwatch.GetElapsedTime(start) / Ticks;
        // The cast avoids integer division: 3900 bytes in 2000 repetitions show as 2, not 1.
        Console.WriteLine($"{what}: {took.TotalMicroseconds:0.0} µs, {(GC.GetAllocatedBytesForCurrentThread() - garbage) / (double)Ticks:0} bytes");
    }
}
