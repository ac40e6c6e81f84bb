/*
 * Changes the tree while keeping its rules: an inner node has two children, and its box, layers
 * and height are derived from them. Insert puts a new joint above a chosen sibling, Detach takes a
 * leaf and its joint out, and both let Refit repair and balance the nodes up to the root. Links
 * are indices into _nodes, and freed slots form a list through their Parent field.
 */
namespace Engine.Physics;

internal sealed partial class BoundsTree
{
    /// <summary>Adds an item and returns the leaf that holds it.</summary>
    public int Add(in Aabb box, int item, uint layers = AllLayers)
    {
        var leaf = Take();
        _nodes[leaf] = new Node { Box = box, Parent = None, Left = None, Right = None, Item = item, Layers = layers };
        Insert(leaf);
        return leaf;
    }

    public void Remove(int leaf)
    {
        // Detach needs the leaf's Parent, which Release overwrites with the link of the free list.
        Detach(leaf);
        Release(leaf);
    }

    /// <summary>Gives a leaf a new box.</summary>
    public void Move(int leaf, in Aabb box)
    {
        // The leaf keeps its slot, so an index that a caller has stored stays valid.
        Detach(leaf);
        _nodes[leaf].Box = box;
        Insert(leaf);
    }

    /// <summary>Changes the layers of a leaf's item.</summary>
    public void SetLayers(int leaf, uint layers)
    {
        // Stops at the first node that already has the right mask, because nothing above it can
        // change. If a leaf goes from 1 to 4 beside a sibling with 1, the parent becomes 5.
        for (var index = leaf; index != None && _nodes[index].Layers != layers;)
        {
            _nodes[index].Layers = layers;
            index = _nodes[index].Parent;
            if (index != None)
                layers = _nodes[_nodes[index].Left].Layers | _nodes[_nodes[index].Right].Layers;
        }
    }

    private void Insert(int leaf)
    {
        if (_root == None)
        {
            // Parent is already None here, both for a new leaf and for one that was the root.
            _root = leaf;
            return;
        }

        var sibling = FindSibling(_nodes[leaf].Box);
        var above = _nodes[sibling].Parent;
        // Take may replace the _nodes array, so no reference to a node may be held across it.
        var joint = Take();
        _nodes[joint] = new Node { Parent = above, Left = sibling, Right = leaf, Item = None };
        _nodes[sibling].Parent = joint;
        _nodes[leaf].Parent = joint;
        Replace(above, sibling, joint);
        Refit(joint);
    }

    /// <summary>Finds the node beside which a new box enlarges the tree's boxes least.</summary>
    private int FindSibling(in Aabb box)
    {
        var index = _root;
        while (!_nodes[index].IsLeaf)
        {
            ref readonly var node = ref _nodes[index];
            var together = node.Box.With(box).Cost;
            // Compares a joint at this node with going deeper, where this node's growth is paid in
            // any case. If its cost rises from 10 to 12, here is 24 and below is 4; a child that
            // adds 6 gives 10, so the search descends.
            var here = 2 * together;
            var below = 2 * (together - node.Box.Cost);
            var left = below + CostOfDescent(node.Left, box);
            var right = below + CostOfDescent(node.Right, box);
            if (here < left && here < right)
                break;

            index = left < right ? node.Left : node.Right;
        }

        return index;
    }

    private float CostOfDescent(int index, in Aabb box)
    {
        ref readonly var node = ref _nodes[index];
        var together = node.Box.With(box).Cost;
        // A leaf would get a new joint around both boxes, while an inner node's box exists already
        // and only grows.
        return node.IsLeaf ? together : together - node.Box.Cost;
    }

    private void Detach(int leaf)
    {
        if (leaf == _root)
        {
            _root = None;
            return;
        }

        var joint = _nodes[leaf].Parent;
        // Must be read before the joint is released, since Release reuses its Parent.
        var above = _nodes[joint].Parent;
        var sibling = _nodes[joint].Left == leaf ? _nodes[joint].Right : _nodes[joint].Left;
        _nodes[sibling].Parent = above;
        Replace(above, joint, sibling);
        Release(joint);
        if (above != None)
            Refit(above);
    }

    private void Replace(int parent, int child, int by)
    {
        if (parent == None)
            _root = by;
        else if (_nodes[parent].Left == child)
            _nodes[parent].Left = by;
        else
            _nodes[parent].Right = by;
    }

    private void Refit(int index)
    {
        while (index != None)
        {
            // Goes from the bottom up, so the children's heights are current; Balance fits the
            // node it lowers, and Fit then handles the one on top.
            index = Balance(index);
            Fit(index);
            index = _nodes[index].Parent;
        }
    }

    private void Fit(int index)
    {
        ref var node = ref _nodes[index];
        ref readonly var left = ref _nodes[node.Left];
        ref readonly var right = ref _nodes[node.Right];
        node.Box = left.Box.With(right.Box);
        node.Layers = left.Layers | right.Layers;
        node.Height = 1 + Math.Max(left.Height, right.Height);
        // Keeps the stack of the searches large enough for the tree's height: at height 32, 66
        // exceeds 64 and it becomes 128. Nothing is copied, as each search starts with an empty
        // stack.
        if (node.Height * 2 + 2 > _stack.Length)
            _stack = new int[node.Height * 4];
    }

    /// <summary>Rotates the higher child upwards when the heights differ by more than one level; returns the node that is now on top.</summary>
    private int Balance(int index)
    {
        ref readonly var node = ref _nodes[index];
        var lean = _nodes[node.Right].Height - _nodes[node.Left].Height;
        if (lean is >= -1 and <= 1)
            return index;

        var risen = lean > 1 ? node.Right : node.Left;
        // A height of at least 2 makes the risen node an inner one. Its higher child stays with it
        // and the lower one goes to the old top, which shortens the longer side.
        var (higher, lower) = (_nodes[risen].Left, _nodes[risen].Right);
        if (_nodes[higher].Height < _nodes[lower].Height)
            (higher, lower) = (lower, higher);

        Replace(node.Parent, index, risen);
        // Has to happen before the old top's own Parent is set to the risen node.
        _nodes[risen].Parent = node.Parent;
        _nodes[risen].Left = index;
        _nodes[risen].Right = higher;
        if (lean > 1)
            _nodes[index].Right = lower;
        else
            _nodes[index].Left = lower;

        _nodes[index].Parent = risen;
        _nodes[lower].Parent = index;
        Fit(index);
        return risen;
    }

    private int Take()
    {
        if (_free != None)
        {
            var index = _free;
            // A reused slot still holds old values, so callers assign a whole new Node.
            _free = _nodes[index].Parent;
            return index;
        }

        if (_used == _nodes.Length)
            Array.Resize(ref _nodes, _used * 2);

        return _used++;
    }

    private void Release(int index)
    {
        // The slot freed last is taken first: after releasing 3 and then 7, Take returns 7 and
        // then 3.
        _nodes[index].Parent = _free;
        _free = index;
    }
}
