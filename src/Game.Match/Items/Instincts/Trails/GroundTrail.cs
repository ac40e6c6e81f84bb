using System.Numerics;

namespace Game.Match.Items;

/// <summary>What somebody leaves behind where he goes: places, of which the oldest disappear.</summary>
internal sealed class GroundTrail(float spacing, int most)
{
    private readonly Queue<Vector3> _places = [];
    private Vector3 _last;

    public Queue<Vector3>.Enumerator GetEnumerator() => _places.GetEnumerator();

    /// <summary>True when there is a new place.</summary>
    public bool Follow(Vector3 position)
    {
        if (_places.Count > 0 && Vector3.Distance(position, _last) < spacing)
            return false;

        _places.Enqueue(_last = position);
        if (_places.Count > most)
            _places.Dequeue();

        return true;
    }

    public void Shorten() => _places.TryDequeue(out _);

    public void Clear() => _places.Clear();
}
