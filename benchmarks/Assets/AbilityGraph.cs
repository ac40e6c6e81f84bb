namespace Benchmarks.Assets;

/// <summary>An asset shaped like an ability: nodes of several kinds with ports, lists and callbacks.</summary>
public sealed partial class AbilityGraph : DataAsset
{
    [Field] public List<Node> Nodes = [];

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
