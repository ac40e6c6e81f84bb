namespace Engine.Navigation;

/// <summary>Picks random triangles from one island of a mesh, weighted by area, without a search through all of them.</summary>
internal sealed class IslandPlaces
{
    /// <summary>Triangle indices, sorted by island.</summary>
    private readonly int[] _triangles;

    /// <summary>The running total of the triangles' areas.</summary>
    private readonly double[] _totals;

    /// <summary>The index of each island's first triangle; islands are numbered from 1.</summary>
    private readonly int[] _starts;

    public IslandPlaces(int[] islands, Func<int, float> sizeOf)
    {
        _triangles = [.. Enumerable.Range(0, islands.Length).OrderBy(triangle => islands[triangle])];
        _totals = new double[islands.Length];
        _starts = new int[islands.Length == 0 ? 2 : islands.Max() + 2];
        var total = 0.0;
        for (var i = 0; i < _triangles.Length; i++)
        {
            _totals[i] = total += sizeOf(_triangles[i]);
            _starts[islands[_triangles[i]] + 1] = i + 1;
        }
    }

    public int Draw(int island, RandomSource random)
    {
        var (first, end) = (_starts[island], _starts[island + 1]);
        var before = first == 0 ? 0 : _totals[first - 1];
        var wanted = before + random.NextDouble() * (_totals[end - 1] - before);
        var found = Array.BinarySearch(_totals, first, end - first, wanted);
        return _triangles[Math.Min(found < 0 ? ~found : found, end - 1)];
    }
}
