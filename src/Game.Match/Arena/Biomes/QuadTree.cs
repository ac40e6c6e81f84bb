using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Quadtree that stores a value for every point of a square around the origin. Areas with the same value share one node.</summary>
/// <remarks>All nodes lie in one array, with the four quadrants of a node side by side, so that searches stay in the processor's cache.</remarks>
public sealed class QuadTree<T> where T : struct, IEquatable<T>
{
    /// <summary>Tolerance for the rounding error of repeated halving.</summary>
    private const float SmallestMargin = 0.001f;

    private readonly float _boxSize;
    private readonly float _precision;
    private readonly List<int> _spare = [];
    private Node[] _nodes = new Node[64];
    private int _count = 1;

    /// <summary>Builds the tree from the value of every smallest box.</summary>
    public QuadTree(float boxSize, float precision, Func<BoundBox, T> valueOf) : this(boxSize, precision, box => IsSmallest(box, precision) ? valueOf(box) : null)
    {
    }

    /// <summary>
    /// Builds the tree from the largest boxes down. The function returns null
    /// if the value differs within a box; a smallest box must have a value.
    /// </summary>
    public QuadTree(float boxSize, float precision, Func<BoundBox, T?> tryValueOf)
    {
        (_boxSize, _precision) = (boxSize, precision);
        Build(0, RootBox, tryValueOf);
        Trim();
    }

    /// <summary>Reads a tree saved by <see cref="Write"/>.</summary>
    /// <exception cref="InvalidDataException">A box of the smallest size is split.</exception>
    public QuadTree(BinaryReader reader, Func<BinaryReader, T> readValue)
    {
        (_boxSize, _precision) = (reader.ReadSingle(), reader.ReadSingle());
        if (!float.IsFinite(_boxSize))
            throw new InvalidDataException("The square has no size.");

        Read(0, _boxSize, reader, readValue);
        Trim();
    }

    private BoundBox RootBox => new(-_boxSize / 2, _boxSize / 2, _boxSize / 2, -_boxSize / 2);

    public bool IsLeaf => _nodes[0].Children == 0;

    /// <summary>Returns the value at a place; the type's default outside of the square.</summary>
    public T this[Vector2 place] => ContainsPoint(place.X, place.Y) ? GetValue(place.X, place.Y) : default;

    /// <summary>False on the edges.</summary>
    public bool ContainsPoint(float x, float y) => MathF.Abs(x) < _boxSize / 2 && MathF.Abs(y) < _boxSize / 2;

    /// <summary>Returns the value at a point inside the square.</summary>
    public T GetValue(float x, float y)
    {
        var (node, box) = (0, RootBox);
        while (_nodes[node].Children is > 0 and var children)
        {
            var quadrant = (x < box.Left + box.Width / 2 ? 0 : 1) + (y < box.Down + box.Width / 2 ? 2 : 0);
            (node, box) = (children + quadrant, box.Quadrant(quadrant));
        }

        return _nodes[node].Value;
    }

    /// <summary>Sets the value inside the box wherever the predicate, given the new and the old value, returns true.</summary>
    public void SetValue(T value, BoundBox box, Func<T, T, bool> predicate) => Update(0, RootBox, value, box, predicate);

    /// <summary>Lists the boxes of all nodes with their depth, parents first.</summary>
    public void GetBoundBoxes(List<(BoundBox Box, int Depth)> boxes, int depth) => List(0, RootBox, boxes, depth);

    public void Write(BinaryWriter writer, Action<BinaryWriter, T> writeValue)
    {
        writer.Write(_boxSize);
        writer.Write(_precision);
        Write(0, writer, writeValue);
    }

    /// <summary>Shrinks the array, but leaves some room for changes during a match.</summary>
    private void Trim() => Array.Resize(ref _nodes, _count + _count / 8 + 4);

    private static bool IsSmallest(BoundBox box, float precision) => box.Width <= precision + SmallestMargin;

    private void Build(int node, BoundBox box, Func<BoundBox, T?> tryValueOf)
    {
        if (tryValueOf(box) is { } value)
        {
            _nodes[node] = new Node(0, value);
            return;
        }

        if (IsSmallest(box, _precision))
            throw new ArgumentException("A smallest box needs a value.", nameof(tryValueOf));

        var children = Split(node);
        for (var i = 0; i < 4; i++)
            Build(children + i, box.Quadrant(i), tryValueOf);

        JoinEqual(node, children);
    }

    private void Read(int node, float width, BinaryReader reader, Func<BinaryReader, T> readValue)
    {
        if (reader.ReadByte() != 0)
        {
            _nodes[node] = new Node(0, readValue(reader));
            return;
        }

        if (!(width > _precision + SmallestMargin))
            throw new InvalidDataException("A smallest box cannot be split.");

        var children = Split(node);
        for (var i = 0; i < 4; i++)
            Read(children + i, width / 2, reader, readValue);
    }

    private void Write(int node, BinaryWriter writer, Action<BinaryWriter, T> writeValue)
    {
        var (children, value) = _nodes[node];
        writer.Write(children == 0);
        if (children == 0)
        {
            writeValue(writer, value);
            return;
        }

        for (var i = 0; i < 4; i++)
            Write(children + i, writer, writeValue);
    }

    /// <returns>True if the node is now a leaf with the new value.</returns>
    private bool Update(int node, BoundBox own, T value, BoundBox box, Func<T, T, bool> predicate)
    {
        if (own.IsOut(box))
            return false;

        var (children, old) = _nodes[node];
        if (IsSmallest(own, _precision) || (children == 0 && box.Contains(own)))
        {
            if (!predicate(value, old))
                return false;

            _nodes[node] = new Node(0, value);
            return true;
        }

        if (children == 0)
        {
            children = Split(node);
            _nodes.AsSpan(children, 4).Fill(new Node(0, old));
        }

        var isWhole = true;
        for (var i = 0; i < 4; i++)
            isWhole &= Update(children + i, own.Quadrant(i), value, box, predicate);

        if (isWhole)
            return Join(node, children, value);

        // Merges quadrants that turned out to be equal after all.
        JoinEqual(node, children);
        return false;
    }

    private void List(int node, BoundBox own, List<(BoundBox Box, int Depth)> boxes, int depth)
    {
        boxes.Add((own, depth));
        if (_nodes[node].Children is not (> 0 and var children))
            return;

        for (var i = 0; i < 4; i++)
            List(children + i, own.Quadrant(i), boxes, depth + 1);
    }

    private int Split(int node)
    {
        int children;
        if (_spare.Count > 0)
        {
            children = _spare[^1];
            _spare.RemoveAt(_spare.Count - 1);
        }
        else
        {
            if (_count + 4 > _nodes.Length)
                Array.Resize(ref _nodes, _nodes.Length * 2);

            children = _count;
            _count += 4;
        }

        _nodes[node] = new Node(children, default);
        return children;
    }

    private void JoinEqual(int node, int children)
    {
        var first = _nodes[children];
        for (var i = 0; i < 4; i++)
        {
            if (_nodes[children + i].Children != 0 || !_nodes[children + i].Value.Equals(first.Value))
                return;
        }

        Join(node, children, first.Value);
    }

    private bool Join(int node, int children, T value)
    {
        // All four quadrants are leaves at this point, so no deeper nodes are lost.
        _spare.Add(children);
        _nodes[node] = new Node(0, value);
        return true;
    }

    /// <param name="Children">Index of the first of the node's four quadrants; 0 for a leaf.</param>
    private readonly record struct Node(int Children, T Value);
}
