using System.Numerics;

namespace Engine.Physics;

/// <summary>Receives the items that a tree search finds.</summary>
internal interface ITreeVisitor
{
    /// <summary>Processes an item and returns the distance up to which a ray search continues.</summary>
    float Visit(int item, float distance);
}

/// <summary>A balanced bounding volume hierarchy for region and ray queries; items come, move and go cheaply.</summary>
internal sealed partial class BoundsTree
{
    /// <summary>All layers: items with this mask are found by every search, and searches with it find all items.</summary>
    public const uint AllLayers = uint.MaxValue;

    private const int None = -1;

    private Node[] _nodes = new Node[64];
    private int[] _stack = new int[64];
    private int _root = None;
    private int _free = None;
    private int _used;

    private struct Node
    {
        public Aabb Box;
        public int Parent;
        public int Left;
        public int Right;
        public int Height;
        public int Item;

        /// <summary>The layers of all items below the node.</summary>
        public uint Layers;

        public readonly bool IsLeaf => Left == None;
    }

    public Aabb BoxOf(int leaf) => _nodes[leaf].Box;
    public int ItemOf(int leaf) => _nodes[leaf].Item;

    /// <summary>Finds every item of some layers whose box touches a region; branches without these layers are skipped.</summary>
    public void Search<T>(in Aabb region, uint layers, ref T visitor) where T : struct, ITreeVisitor, allows ref struct
    {
        if (_root == None)
            return;

        var stack = _stack;
        var depth = 0;
        stack[depth++] = _root;
        while (depth > 0)
        {
            ref readonly var node = ref _nodes[stack[--depth]];
            if ((node.Layers & layers) == 0 || !node.Box.Touches(region))
                continue;

            if (node.IsLeaf)
            {
                visitor.Visit(node.Item, 0);
                continue;
            }

            stack[depth++] = node.Right;
            stack[depth++] = node.Left;
        }
    }

    /// <summary>Finds every item of some layers whose box, grown by a margin, lies on a ray.</summary>
    public void Search<T>(Vector3 origin, Vector3 direction, float distance, Vector3 margin, uint layers, ref T visitor) where T : struct, ITreeVisitor, allows ref struct
    {
        if (_root == None)
            return;

        // The margin prevents 0 * infinity, which gives NaN where the ray runs exactly along a face.
        margin += new Vector3(ShapeCasts.Grace);
        var inverse = new Vector3(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        var stack = _stack;
        var depth = 0;
        stack[depth++] = _root;
        while (depth > 0)
        {
            ref readonly var node = ref _nodes[stack[--depth]];
            if ((node.Layers & layers) == 0 || !node.Box.Grown(margin).IsHit(origin, inverse, distance))
                continue;

            if (node.IsLeaf)
            {
                distance = visitor.Visit(node.Item, distance);
                continue;
            }

            var leftFirst = Exact.Dot(_nodes[node.Left].Box.Center - _nodes[node.Right].Box.Center, direction) < 0;
            stack[depth++] = leftFirst ? node.Right : node.Left;
            stack[depth++] = leftFirst ? node.Left : node.Right;
        }
    }

    private static float Inverse(float value) => MathF.Abs(value) > 1e-12f ? 1 / value : MathF.CopySign(1e12f, value);
}
