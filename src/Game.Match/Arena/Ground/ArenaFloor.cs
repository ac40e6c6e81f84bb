/*
 * Builds the floor as square pieces around the arena's position. Create first paints the ground on
 * a worker thread, then makes one material for each set of keywords and adds the pieces one by
 * one, stopping if the arena is gone after a wait. AddPiece sorts the cells of a piece into
 * submeshes by the variant that PartAt picks from the ground's depths.
 */
using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Creates the meshes of the visible floor. Each cell uses the cheapest shader variant that suffices: plain grass, paths or water.</summary>
internal static class ArenaFloor
{
    private const float CellSize = 2;

    /// <summary>Number of cells along each side of a piece. Pieces that are off the screen are not drawn.</summary>
    private const int PieceCells = 16;

    /// <summary>
    /// The position in this array is the number that PartAt returns, so both must change together.
    /// </summary>
    private static readonly string[][] Keywords = [[], ["EDGES"], ["EDGES", "WATER"]];

    private static readonly GroundLayer[] Layers = Enum.GetValues<GroundLayer>();

    public static async Task Create(SceneObject arena, GroundPlan ground, Vector2 size)
    {
        await Task.Run(ground.Paint);
        if (!arena.Exists())
            return;

        Material[] materials = [.. Keywords.Select(keywords => ground.CreateMaterial(keywords))];
        var middle = arena.Transform.Position;
        // Rounded up to whole pieces of 32 units, so the floor may extend past the size: 60 by 40
        // gives 2 by 2 pieces, or 64 by 64 units.
        var pieces = new Vector2(MathF.Ceiling(size.X / CellSize / PieceCells), MathF.Ceiling(size.Y / CellSize / PieceCells));
        for (var i = 0; i < (int)(pieces.X * pieces.Y); i++)
        {
            var at = (new Vector2(i % (int)pieces.X, i / (int)pieces.X) + new Vector2(0.5f) - pieces / 2) * PieceCells * CellSize;
            AddPiece(arena, ground, middle + new Vector3(at.X, 0, at.Y), materials);
            await GameTask.Breathe();
            if (!arena.Exists())
                return;
        }
    }

    private static void AddPiece(SceneObject arena, GroundPlan ground, Vector3 middle, Material[] materials)
    {
        var piece = new SceneObject("Floor", arena).AddComponent<MeshRenderer>();
        piece.Transform.Position = middle;
        var mesh = MeshShapes.Ground(PieceCells * CellSize, PieceCells * CellSize, PieceCells);
        var parts = new List<int>[Keywords.Length];
        for (var part = 0; part < parts.Length; part++)
            parts[part] = [];

        // Each cell has two triangles.
        for (var i = 0; i < mesh.IndexCount; i += 6)
        {
            var cell = mesh.Indices.Slice(i, 6);
            var place = middle + (mesh.Vertices[cell[0]].Position + mesh.Vertices[cell[2]].Position) / 2;
            // The reach is half of a cell's diagonal, about 1.41 units, so that a shape touching
            // just a corner still counts.
            parts[PartAt(ground, new Vector2(place.X, place.Z), CellSize * MathF.Sqrt(0.5f))].AddRange(cell);
        }

        var used = Array.FindAll(parts, static part => part.Count > 0);
        mesh.SubMeshCount = used.Length;
        for (var part = 0; part < used.Length; part++)
            mesh.SetTriangles([.. used[part]], part);

        piece.Mesh = mesh;
        piece.Shadows = ShadowCasting.Off;
        // Empty parts were dropped, so a submesh's number may differ from its variant. If only
        // parts 0 and 2 are used, submesh 1 needs material 2, found by looking up the list itself.
        piece.SharedMaterials = [.. used.Select(part => materials[Array.IndexOf(parts, part)])];
    }

    private static int PartAt(GroundPlan ground, Vector2 place, float reach)
    {
        // Edges are ragged, and their borders have a width of their own.
        const float margin = 1.8f;
        // Water is tested first because its variant also draws edges. The limit is about -1.41 -
        // 1.8 = -3.21, still above the -4 where GroundMask's depths end.
        if (ground.DepthAt(GroundLayer.Water, place) > -reach - margin)
            return 2;

        foreach (var layer in Layers)
        {
            if (ground.DepthAt(layer, place) > -reach - margin)
                return 1;
        }

        return 0;
    }
}
