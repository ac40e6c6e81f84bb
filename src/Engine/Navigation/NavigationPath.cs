using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Navigation;

/// <summary>The corners of a path over the navigation mesh, from the start to the target. One object can be reused for many searches.</summary>
[Reusable]
public sealed partial class NavigationPath
{
    /// <summary>The initial capacity: paths across a large arena have about this many corners.</summary>
    private const int UsualCornerCount = 64;

    private readonly List<Vector3> _corners = new(UsualCornerCount);

    public int Count => _corners.Count;
    public Vector3 this[int index] => _corners[index];
    public ReadOnlySpan<Vector3> Corners => CollectionsMarshal.AsSpan(_corners);

    public void Clear() => _corners.Clear();

    internal void Add(Vector2 corner)
    {
        var point = new Vector3(corner.X, 0, corner.Y);
        if (_corners.Count == 0 || _corners[^1] != point)
            _corners.Add(point);
    }
}
