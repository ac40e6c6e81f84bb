using System.Numerics;

namespace Game.Match.Instincts;

/// <summary>What somebody leaves behind where he goes: places, of which the oldest disappear.</summary>
internal sealed class GroundTrail(float spacing, int most)
{
    /// <summary>Whoever has not moved so far leaves nothing behind.</summary>
    private const float LeastWay = 0.2f;

    private readonly Queue<Vector3> _places = [];
    private Vector3? _last;

    public bool IsEmpty => _places.Count == 0;

    public Queue<Vector3>.Enumerator GetEnumerator() => _places.GetEnumerator();

    /// <summary>True when there is a new place.</summary>
    public bool Follow(Vector3 position)
    {
        if (_last is { } last && Vector3.Distance(position, last) < (IsEmpty ? LeastWay : spacing))
            return false;

        _last = position;
        _places.Enqueue(position);
        if (_places.Count > most)
            _places.Dequeue();

        return true;
    }

    public void Shorten() => _places.TryDequeue(out _);

    public void Clear()
    {
        _places.Clear();
        _last = null;
    }
}
