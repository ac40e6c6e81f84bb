namespace Engine.Physics;

/// <summary>
/// Collects the colliders that overlap a shape, oldest first, so that the result does not depend on the structure of the tree.
/// </summary>
internal ref struct OverlapSearch(RoundedBox shape, QueryFilter filter, ColliderIndex index, Span<Collider> results, List<Collider>? list) : ITreeVisitor
{
    private readonly Span<Collider> _results = results;

    public int Count { get; private set; }

    public float Visit(int item, float distance)
    {
        var collider = index[item];
        if (!filter.Accepts(collider) || !collider.Overlaps(shape))
            return distance;

        if (list is not null)
            Insert(collider, list);
        else
            Insert(collider);

        return distance;
    }

    private void Insert(Collider collider, List<Collider> into)
    {
        var place = into.Count;
        while (place > into.Count - Count && into[place - 1].InstanceId > collider.InstanceId)
            place--;

        into.Insert(place, collider);
        Count++;
    }

    /// <summary>Inserts a collider by age; when the buffer is full, the oldest colliders stay in it.</summary>
    private void Insert(Collider collider)
    {
        var place = Count;
        while (place > 0 && _results[place - 1].InstanceId > collider.InstanceId)
            place--;

        if (place == _results.Length)
            return;

        Count = Math.Min(Count + 1, _results.Length);
        for (var i = Count - 1; i > place; i--)
            _results[i] = _results[i - 1];

        _results[place] = collider;
    }
}
