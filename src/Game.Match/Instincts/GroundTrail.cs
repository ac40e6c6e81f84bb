using System.Numerics;

namespace Game.Match.Instincts;

/// <summary>The trail of places behind a moving character. The oldest places disappear.</summary>
internal sealed class GroundTrail(float spacing, int most)
{
    /// <summary>Distance in world units that the character must move before the trail begins.</summary>
    private const float ShortestWay = 0.2f;

    private readonly Queue<Vector3> _places = [];
    private Vector3? _last;

    public bool IsEmpty => _places.Count == 0;

    public Queue<Vector3>.Enumerator GetEnumerator() => _places.GetEnumerator();

    /// <summary>Follows the character; true when a place was added.</summary>
    public bool Follow(Vector3 position)
    {
        if (_last is { } last && Vector3.Distance(position, last) < (IsEmpty ? ShortestWay : spacing))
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
