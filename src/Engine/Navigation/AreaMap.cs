/*
 * Gives each triangle of a triangulation an area type or blocks it, testing one point per region
 * against the patches. Classify floods across edges that are not fixed and asks AreaAt about the
 * middle of the region's largest triangle. BlockGaps takes the resulting array and blocks
 * connected ground that is too small. Both floods leave their triangles in the shared _region list
 * for the caller to label, so one instance can serve only one call at a time.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>Finds the area type of every triangle, or that the triangle is not walkable.</summary>
internal sealed class AreaMap(List<Patch> ground, List<Patch> obstacles, List<Patch> zones)
{
    public const int Blocked = -1;

    /// <summary>
    /// Built once at construction, so obstacles added to the list later are missed, whereas ground
    /// and zones are read at each test.
    /// </summary>
    private readonly BoundsTree _blocked = TreeOf(obstacles);
    private readonly List<int> _region = [];
    private readonly Stack<int> _open = new();

    /// <summary>
    /// Classifies all triangles. Outlines divide them into regions of one area type, so only the largest triangle of each region is tested.
    /// </summary>
    public int[] Classify(Triangulation triangulation)
    {
        var areas = new int[triangulation.TriangleCount];
        // int.MinValue means that no region has taken the triangle yet; it must differ from
        // Blocked, which CollectRegion writes as a provisional mark.
        Array.Fill(areas, int.MinValue);
        for (var i = 0; i < areas.Length; i++)
        {
            if (areas[i] != int.MinValue)
                continue;

            var area = AreaAt(CollectRegion(triangulation, i, areas));
            foreach (var triangle in _region)
                areas[triangle] = area;
        }

        return areas;
    }

    /// <summary>
    /// Blocks gaps that are smaller than a size and have no way out, such as corners behind furniture. An animal that landed there would be trapped.
    /// </summary>
    public void BlockGaps(Triangulation triangulation, int[] areas, float leastSize)
    {
        var isKnown = new bool[areas.Length];
        for (var i = 0; i < areas.Length; i++)
        {
            if (isKnown[i] || areas[i] == Blocked || CollectIsland(triangulation, i, areas, isKnown) >= leastSize)
                continue;

            foreach (var triangle in _region)
                areas[triangle] = Blocked;
        }
    }

    /// <summary>
    /// Unlike a region, an island continues across fixed edges and ends only at blocked triangles
    /// or the rim, so a small zone beside open ground counts together with that ground.
    /// </summary>
    private float CollectIsland(Triangulation triangulation, int first, int[] areas, bool[] isKnown)
    {
        _region.Clear();
        _open.Push(first);
        isKnown[first] = true;
        var size = 0f;
        while (_open.TryPop(out var triangle))
        {
            _region.Add(triangle);
            var corner = triangulation[triangulation.StartOf(triangle * 3)].ToGround();
            // Half the cross product of two sides is the triangle's area, so leastSize is an area
            // too: sides (2, 0) and (0, 3) add 3.
            size += Exact.Cross(triangulation[triangulation.StartOf(triangle * 3 + 1)].ToGround() - corner, triangulation[triangulation.StartOf(triangle * 3 + 2)].ToGround() - corner) / 2;
            for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
            {
                var twin = triangulation.TwinOf(edge);
                if (twin == Triangulation.None || areas[twin / 3] == Blocked || isKnown[twin / 3])
                    continue;

                isKnown[twin / 3] = true;
                _open.Push(twin / 3);
            }
        }

        return size;
    }

    private Vector2 CollectRegion(Triangulation triangulation, int first, int[] areas)
    {
        _region.Clear();
        _open.Push(first);
        // Marked when pushed, not when popped, so that two neighbours cannot push the same
        // triangle; Classify then overwrites the mark.
        areas[first] = Blocked;
        var (largest, size) = (first, -1L);
        while (_open.TryPop(out var triangle))
        {
            _region.Add(triangle);
            var here = GridPoint.Side(
                triangulation[triangulation.StartOf(triangle * 3)],
                triangulation[triangulation.StartOf(triangle * 3 + 1)],
                triangulation[triangulation.StartOf(triangle * 3 + 2)]);
            if (here > size)
                (largest, size) = (triangle, here);

            for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
            {
                var twin = triangulation.TwinOf(edge);
                if (twin == Triangulation.None || triangulation.IsFixed(edge) || areas[twin / 3] != int.MinValue)
                    continue;

                areas[twin / 3] = Blocked;
                _open.Push(twin / 3);
            }
        }

        // The mean of the corners lies inside the triangle and off its edges, which may be
        // outlines of patches.
        var sum = Vector2.Zero;
        for (var edge = largest * 3; edge < largest * 3 + 3; edge++)
            sum += triangulation[triangulation.StartOf(edge)].ToGround();

        return sum / 3;
    }

    /// <summary>
    /// Obstacles win over zones, and a later zone wins over an earlier one: where zones of area 1
    /// and then 2 overlap, the result is 2. Ground without a zone gets 0.
    /// </summary>
    private int AreaAt(Vector2 point)
    {
        if (!ground.Exists(patch => patch.Contains(point)))
            return Blocked;

        var search = new PatchSearch(obstacles, point);
        _blocked.Search(new Aabb(new Vector3(point, 0), new Vector3(point, 0)), BoundsTree.AllLayers, ref search);
        return search.IsFound ? Blocked : zones.FindLast(patch => patch.Contains(point))?.Area ?? 0;
    }

    private static BoundsTree TreeOf(List<Patch> patches)
    {
        var tree = new BoundsTree();
        // The item number is the patch's list index, by which PatchSearch finds the patch again.
        for (var i = 0; i < patches.Count; i++)
            tree.Add(new Aabb(new Vector3(patches[i].Min, 0), new Vector3(patches[i].Max, 0)), i);

        return tree;
    }

    private struct PatchSearch(List<Patch> patches, Vector2 point) : ITreeVisitor
    {
        public bool IsFound;

        public float Visit(int item, float distance)
        {
            // The boxes only preselect; the patch's own test decides, and is skipped once a patch
            // has matched.
            IsFound = IsFound || patches[item].Contains(point);
            return 0;
        }
    }
}
