using System.Numerics;

namespace Engine.Animation;

/// <summary>The keys of one channel, and the interpolation between them.</summary>
internal sealed class KeyedChannel(bool loops)
{
    private readonly List<(float Time, Vector3 Value, Ease? Ease)> _keys = [];

    /// <summary>Adds a key; keys come in the order of their times, and a later key at the same time replaces the earlier one.</summary>
    public void Add(float time, Vector3 value, Ease? ease)
    {
        // The end of a loop is its beginning, so a key there would repeat the first one.
        if (loops && time >= 1)
        {
            if (_keys.Count == 0 || _keys[0].Time > 0)
                _keys.Insert(0, (0, value, ease));

            return;
        }

        if (_keys.Count > 0 && time - _keys[^1].Time < 1e-5f)
            _keys[^1] = (time, value, ease);
        else
            _keys.Add((time, value, ease));
    }

    public Vector3 At(float time)
    {
        if (_keys.Count == 1)
            return _keys[0].Value;

        var next = _keys.FindIndex(key => key.Time > time);
        if (!loops && next <= 0)
            return next < 0 ? _keys[^1].Value : _keys[0].Value;

        var to = Key(next < 0 ? _keys.Count : next);
        var from = Key(next < 0 ? _keys.Count - 1 : next - 1);
        var length = to.Time - from.Time;
        var share = (time - from.Time) / length;
        if (to.Ease is { } ease)
            return from.Value + (to.Value - from.Value) * Easing.Evaluate(ease, share);

        var index = next < 0 ? _keys.Count : next;
        return Hermite(from.Value, Slope(index - 1) * length, to.Value, Slope(index) * length, share);
    }

    /// <summary>A key by index. In a loop, indices beyond the ends give the keys of the neighbouring laps.</summary>
    private (float Time, Vector3 Value, Ease? Ease) Key(int index)
    {
        if (!loops)
            return _keys[Math.Clamp(index, 0, _keys.Count - 1)];

        var lap = (int)MathF.Floor(index / (float)_keys.Count);
        var key = _keys[index - lap * _keys.Count];
        return key with { Time = key.Time + lap };
    }

    /// <summary>The slope of the curve at a key. It is 0 where the value turns back, so that the curve never overshoots its keys.</summary>
    private Vector3 Slope(int index)
    {
        var (before, here, after) = (Key(index - 1), Key(index), Key(index + 1));
        if (after.Time - here.Time <= 0 || here.Time - before.Time <= 0)
            return Vector3.Zero;

        var arriving = (here.Value - before.Value) / (here.Time - before.Time);
        var leaving = (after.Value - here.Value) / (after.Time - here.Time);
        return new Vector3(Gentle(arriving.X, leaving.X), Gentle(arriving.Y, leaving.Y), Gentle(arriving.Z, leaving.Z));
    }

    private static float Gentle(float arriving, float leaving) =>
        arriving * leaving <= 0 ? 0 : 2 * arriving * leaving / (arriving + leaving);

    private static Vector3 Hermite(Vector3 from, Vector3 leaving, Vector3 to, Vector3 arriving, float t)
    {
        var t2 = t * t;
        var t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * leaving + (3 * t2 - 2 * t3) * to + (t3 - t2) * arriving;
    }
}
