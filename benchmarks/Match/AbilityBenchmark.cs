/*
 * Measures copying an ability graph, running it with shared data, and running it with a fresh copy
 * of the data. Enter builds the graph once as XML and stays in the server's runtime until Leave,
 * so the benchmarks run inside that scope.
 */
using BenchmarkDotNet.Attributes;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Match.Tests.Abilities;

namespace Benchmarks.Match;

/// <summary>One use of an ability with 20 steps and 10 values that ends in its first tick.</summary>
[MemoryDiagnoser]
public class AbilityBenchmark
{
    private const int Steps = 20;
    private const int Values = 10;

    private readonly NetworkData _data = new();
    private AbilityWorld _world = null!;
    private AbilityGraphItem _graph = null!;
    private Runtime.Scope _scope;

    [GlobalSetup]
    public void Enter()
    {
        // Four kinds of steps alternate, five of each, and each names its successor. Only the last
        // kind can omit it, so Steps must stay a multiple of 4, or the final step would point to
        // one that does not exist.
        var steps = Enumerable.Range(0, Steps).Select(static i => (i % 4) switch
        {
            0 => $"<CacheValueNode name='s{i}' int='#v{i % Values}' intTo='#v{(i + 1) % Values}' next='#s{i + 1}'/>",
            1 => $"<IfBool name='s{i}' test='true' next='#s{i + 1}'/>",
            2 => $"<Vector3BuilderNode name='s{i}' x='1' y='2' z='3' next='#s{i + 1}'/>",
            _ => $"<SetNetworkDataIntNode name='s{i}' key='Damage' value='#v{i % Values}'{(i + 1 < Steps ? $" next='#s{i + 1}'" : "")}/>",
        });
        var values = Enumerable.Range(0, Values).Select(static i => $"<IntNode name='v{i}'/>");
        _world = new AbilityWorld(0, $"<AbilityGraphItem start='#s0'><data>{string.Concat(values)}</data><flow>{string.Concat(steps)}</flow></AbilityGraphItem>");
        // The runtime must be entered before the next line, which finds the asset database through
        // Runtime.Current.
        _scope = _world.Match.Server.Runtime.Enter();
        _graph = Runtime.Current.Get<AssetDatabase>().Find("Graphs")!.Load<AbilityGraphItem>("Graph0")!;
    }

    [GlobalCleanup]
    public void Leave()
    {
        // The scope belongs to the world's runtime, so it is left before the world is disposed.
        _scope.Dispose();
        _world.Dispose();
    }

    [Benchmark]
    public AbilityGraphItem Copy() => _graph.Copy();

    [Benchmark]
    public void Run()
    {
        _world.Abilities.RunAbility(_graph, null, _data);
        _world.Abilities.FixedUpdateLoop();
    }

    /// <summary>One use of the ability for a shot, which has values of its own.</summary>
    [Benchmark]
    public void Shoot()
    {
        _world.Abilities.RunAbility(_graph, null, _data.Copy());
        _world.Abilities.FixedUpdateLoop();
    }
}
