namespace Engine.Physics;

/// <summary>Which layers, and which single pairs of colliders, collide.</summary>
internal sealed class CollisionRules
{
    private readonly uint[] _masks = new uint[32];
    private readonly HashSet<(int, int)> _ignored = [];

    public CollisionRules() => Array.Fill(_masks, uint.MaxValue);

    /// <summary>Takes over the collisions defined with the layers' names: a pair collides when both layers want to.</summary>
    public void Take(LayerNames layers)
    {
        for (var layer = 0; layer < _masks.Length; layer++)
        {
            for (var other = 0; other <= layer; other++)
                Set(layer, other, layers.MaskOf(layer).Contains(other) && layers.MaskOf(other).Contains(layer));
        }
    }

    public uint MaskOf(int layer) => _masks[layer & 31];

    public bool Allow(int layer, int other) => (_masks[layer & 31] >> (other & 31) & 1) != 0;

    /// <summary>Sets whether two layers collide; true if that changed anything.</summary>
    public bool Set(int layer, int other, bool collide)
    {
        if (Allow(layer, other) == collide)
            return false;

        _masks[layer & 31] ^= 1u << (other & 31);
        if ((layer & 31) != (other & 31))
            _masks[other & 31] ^= 1u << (layer & 31);

        return true;
    }

    public bool Ignore(Collider a, Collider b, bool ignore) => ignore ? _ignored.Add(Key(a, b)) : _ignored.Remove(Key(a, b));

    /// <summary>Removes the exceptions of a collider that was destroyed.</summary>
    public void Forget(int instanceId)
    {
        foreach (var pair in _ignored)
        {
            if (pair.Item1 == instanceId || pair.Item2 == instanceId)
                _ignored.Remove(pair);
        }
    }

    public bool Allow(Collider a, Collider b) =>
        Allow(a.Layer, b.Layer) && (_ignored.Count == 0 || !_ignored.Contains(Key(a, b)));

    /// <summary>Whether an overlap of the two raises trigger events.</summary>
    public bool CanNotice(Collider a, Collider b) =>
        (a.IsTrigger || b.IsTrigger)
        && a.AttachedBody != b.AttachedBody
        && Allow(a, b);

    private static (int, int) Key(Collider a, Collider b) =>
        a.InstanceId < b.InstanceId ? (a.InstanceId, b.InstanceId) : (b.InstanceId, a.InstanceId);
}
