using BenchmarkDotNet.Attributes;
using Engine;

namespace Benchmarks.Assets;

/// <summary>The copy that every use of an ability makes of its graph.</summary>
[MemoryDiagnoser]
public class AssetCopyBenchmark
{
    private readonly Runtime _runtime = new();
    private readonly AbilityGraph _graph = AbilityGraph.Sample(30);

    [GlobalSetup]
    public void Enter() => _runtime.Enter();

    [Benchmark]
    public AbilityGraph CopyGraphOf30Nodes() => _graph.Copy();
}
