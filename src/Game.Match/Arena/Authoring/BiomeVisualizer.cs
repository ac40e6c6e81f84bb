/*
 * Builds two meshes once at start: a 41 by 41 field of tiles coloured by the biome at each tile's
 * middle, and outlines of the quadtree's boxes down to a depth limit. Both are collected as flat
 * rectangles in a quad list, which turns them into one mesh each, so the scene gains two objects
 * instead of thousands. Later changes of the map are not shown.
 */
using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>
/// Shows the biome map on its arena: a tile for every few world units, and above them the boxes of the map's quadtree. For level designers.
/// </summary>
public sealed partial class BiomeVisualizer : Behaviour
{
    private const int Reach = 200;
    private const int TileSize = 10;
    private const float TileHeight = 0.1f;
    private const float BoxHeight = 50;
    private const float LineWidth = 0.3f;

    /// <summary>Depth limit: smaller boxes would be hidden by their own lines.</summary>
    private const int DeepestBox = 7;

    private static readonly int Kinds = Enum.GetValues<BiomeType>().Length;

    protected override void Start()
    {
        if (!ArenaRoot.Current.Exists())
            return;

        var map = ArenaRoot.Current.Map;
        var tiles = new QuadList();
        for (var z = -Reach; z <= Reach; z += TileSize)
        {
            // Green grows with the biome's number: number 3 of 12 kinds gives 3 / 12 = 0.25. The
            // cast to float matters, as whole-number division would give 0.
            for (var x = -Reach; x <= Reach; x += TileSize)
                tiles.Add(new Vector2(x, z), new Vector2(TileSize), TileHeight, new Color(0.5f, (int)map[new Vector2(x, z)].Type / (float)Kinds, 0));
        }

        Show("Tiles", tiles);
        ShowBoxes(map);
    }

    private void ShowBoxes(QuadTree<BiomeTuple> map)
    {
        var boxes = new List<(BoundBox Box, int Depth)>();
        map.GetBoundBoxes(boxes, depth: 1);
        var lines = new QuadList();
        foreach (var (box, depth) in boxes)
        {
            if (depth > DeepestBox)
                continue;

            var middle = new Vector2(box.Left + box.Right, box.Up + box.Down) / 2;
            // Each line is centred on its edge: a box from 0 to 100 both ways has its middle at
            // (50, 50), so the left line sits at (0, 50) and reaches 0.15 to either side.
            lines.Add(middle with { X = box.Left }, new Vector2(LineWidth, box.Width), BoxHeight, Color.White);
            lines.Add(middle with { X = box.Right }, new Vector2(LineWidth, box.Width), BoxHeight, Color.White);
            lines.Add(middle with { Y = box.Down }, new Vector2(box.Width, LineWidth), BoxHeight, Color.White);
            lines.Add(middle with { Y = box.Up }, new Vector2(box.Width, LineWidth), BoxHeight, Color.White);
        }

        Show("Boxes", lines);
    }

    private void Show(string name, QuadList quads)
    {
        var shown = new SceneObject(name, SceneObject).AddComponent<MeshRenderer>();
        shown.Mesh = quads.ToMesh(name);
        shown.SharedMaterial = new Material("Unlit");
        shown.Shadows = ShadowCasting.Off;
    }

    /// <summary>Builds a mesh of flat rectangles that face up.</summary>
    private sealed class QuadList
    {
        private readonly List<Vector3> _places = [];
        private readonly List<Color32> _colors = [];
        private readonly List<int> _corners = [];

        public void Add(Vector2 middle, Vector2 size, float height, Color color)
        {
            // Taken before the corners are added, so that the indices point at this rectangle: the
            // second one starts at 4.
            var first = _places.Count;
            var (low, high) = (middle - size / 2, middle + size / 2);
            _places.AddRange([new(low.X, height, low.Y), new(low.X, height, high.Y), new(high.X, height, high.Y), new(high.X, height, low.Y)]);
            _colors.AddRange([color, color, color, color]);
            // Two triangles share the diagonal from first to first + 2, both clockwise seen from
            // above, which makes the rectangle face up.
            _corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }

        public Mesh ToMesh(string name)
        {
            var mesh = new Mesh { Name = name };
            mesh.SetPositions(_places.ToArray());
            mesh.SetColors(_colors.ToArray());
            mesh.SetTriangles(_corners.ToArray());
            return mesh;
        }
    }
}
