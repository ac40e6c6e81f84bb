using System.Numerics;

namespace Engine.Particles;

/// <summary>The recent path of a moving object, oldest point first.</summary>
internal sealed class TrailPath
{
    private const int MostPoints = 128;

    private Vector3[] _points = new Vector3[16];
    private double[] _times = new double[16];
    private int _first;

    public int Count { get; private set; }

    /// <summary>Seconds until a point is removed.</summary>
    public float Life { get; set; }
    public float Width { get; set; }
    public Color Color { get; set; }

    /// <summary>Moves the newest point along, and adds another one when it is far enough from the point before.</summary>
    public void Follow(Vector3 place, double time, float distance)
    {
        if (Count < 2 || Vector3.DistanceSquared(this[Count - 2], place) >= distance * distance)
            Add(Count == 0 ? place : this[Count - 1], time);

        var last = Slot(Count - 1);
        (_points[last], _times[last]) = (place, time);
    }

    public Vector3 this[int index] => _points[Slot(index)];

    public float Length
    {
        get
        {
            var sum = 0f;
            for (var i = 1; i < Count; i++)
                sum += Vector3.Distance(this[i - 1], this[i]);

            return sum;
        }
    }

    /// <summary>Removes expired points and returns the number of remaining ones.</summary>
    public int Forget(double time)
    {
        // The last expired point stays, because the ribbon ends between it and the oldest live point.
        while (Count > 1 && time - _times[Slot(1)] > Life)
            RemoveFirst();

        if (Count == 1 && time - _times[Slot(0)] > Life)
            Clear();

        return Count;
    }

    public void Clear() => _first = Count = 0;

    private void Add(Vector3 place, double time)
    {
        if (Count == _points.Length && Count < MostPoints)
            Grow();
        else if (Count == _points.Length)
            RemoveFirst();

        Count++;
        var slot = Slot(Count - 1);
        (_points[slot], _times[slot]) = (place, time);
    }

    private void RemoveFirst()
    {
        _first = Slot(1);
        Count--;
    }

    private void Grow()
    {
        var (points, times) = (new Vector3[Count * 2], new double[Count * 2]);
        for (var i = 0; i < Count; i++)
            (points[i], times[i]) = (_points[Slot(i)], _times[Slot(i)]);

        (_points, _times, _first) = (points, times, 0);
    }

    private int Slot(int index) => (_first + index) % _points.Length;
}
