using Engine;

namespace Benchmarks.Assets;

/// <summary>An asset shaped like an ability: nodes of several kinds with ports, lists and callbacks.</summary>
public sealed partial class AbilityGraph : DataAsset
{
    [Field] public List<Node> Nodes = [];

    public static AbilityGraph Sample(int nodes)
    {
        var graph = new AbilityGraph();
        for (var i = 0; i < nodes; i++)
        {
            graph.Nodes.Add(i % 2 == 0
                ? new DelayNode { Seconds = i, Next = [i + 1], Amount = new Port { Default = i } }
                : new EffectNode { Effect = "Splash", Next = [i + 1, i + 2], Amount = new Port { Default = i, Sources = [i - 1] } });
        }

        return graph;
    }

    public abstract partial class Node : IContentRecord
    {
        [Field] public List<int> Next = [];
        [Field] public Port Amount = new();
    }

    public sealed partial class DelayNode : Node
    {
        [Field] public float Seconds;
    }

    public sealed partial class EffectNode : Node
    {
        [Field] public string Effect = "";
        [Field] public EngineObject? Target;
    }

    public sealed partial class Port
    {
        [Field] public float Default;
        [Field] public int[] Sources = [];
    }
}
