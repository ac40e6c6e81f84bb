namespace Engine.Physics;

/// <summary>The broad phase: finds colliders by their bounds. Only colliders that changed are updated in the tree.</summary>
internal sealed class ColliderIndex
{
    /// <summary>Additional room around a dynamic body's colliders, in world units, so that small moves do not change the tree.</summary>
    private const float Slack = 0.5f;

    private readonly List<Collider?> _colliders = [];
    private readonly Stack<int> _free = new();
    private readonly List<Collider> _moved = [];

    public BoundsTree Tree { get; } = new();

    public Collider this[int item] => _colliders[item]!;

    /// <summary>All colliders; removed ones leave null entries.</summary>
    public IReadOnlyList<Collider?> All => _colliders;

    public Aabb BoxOf(Collider collider) => Tree.BoxOf(collider.Leaf);

    public void Place(Collider collider)
    {
        var box = collider.Box;
        if (collider.Leaf < 0)
        {
            collider.Leaf = Tree.Add(Room(collider, box), Take(collider), LayersOf(collider));
            return;
        }

        Tree.SetLayers(collider.Leaf, LayersOf(collider));
        var now = Tree.BoxOf(collider.Leaf);
        var isLoose = collider.AttachedBody is { IsSimulated: true };
        if (isLoose ? !now.Contains(box) || now.Cost > 4 * Room(collider, box).Cost : now != box)
            Tree.Move(collider.Leaf, Room(collider, box));
    }

    public void Remove(Collider collider)
    {
        if (collider.IsStale)
            _moved.Remove(collider);

        collider.IsStale = false;
        if (collider.Leaf < 0)
            return;

        var item = Tree.ItemOf(collider.Leaf);
        Tree.Remove(collider.Leaf);
        collider.Leaf = -1;
        _colliders[item] = null;
        _free.Push(item);
    }

    /// <summary>Marks a collider as moved with its body; only queries need its new place.</summary>
    public void NoteMove(Collider collider)
    {
        if (collider.IsStale)
            return;

        collider.IsStale = true;
        _moved.Add(collider);
    }

    public void FollowMoves()
    {
        if (_moved.Count == 0)
            return;

        foreach (var collider in _moved)
        {
            collider.IsStale = false;
            if (collider.Leaf < 0)
                continue;

            collider.FollowTransform();
            Place(collider);
        }

        _moved.Clear();
    }

    private static uint LayersOf(Collider collider) => 1u << collider.Layer;

    private static Aabb Room(Collider collider, in Aabb box) =>
        collider.AttachedBody is { IsSimulated: true } ? box.Grown(Slack) : box;

    private int Take(Collider collider)
    {
        if (_free.TryPop(out var item))
        {
            _colliders[item] = collider;
            return item;
        }

        _colliders.Add(collider);
        return _colliders.Count - 1;
    }
}
