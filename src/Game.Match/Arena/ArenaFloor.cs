/*
 * Builds one ground mesh and sorts its cells into submeshes by what the ground mask holds near
 * them. Create asks PartAt for the part of each cell, then gives each part a material from
 * CreateMaterial with the matching shader keywords. Part numbers, submeshes and materials share
 * the order of Keywords, so they must change together.
 */
using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Makes the floor that players see, so that plain grass costs less than paths, and paths less than water.</summary>
internal static class ArenaFloor
{
    private const float CellSize = 2;

    private static readonly string[][] Keywords = [[], ["EDGES"], ["EDGES", "WATER"]];

    public static void Create(SceneObject arena, GroundMask ground, Vector2 size)
    {
        var floor = new SceneObject("Floor", arena).AddComponent<MeshRenderer>();
        var (columns, rows) = ((int)(size.X / CellSize), (int)(size.Y / CellSize));
        var mesh = MeshShapes.Ground(columns * CellSize, rows * CellSize, Math.Max(columns, rows));
        var parts = new List<int>[Keywords.Length];
        for (var part = 0; part < parts.Length; part++)
            parts[part] = [];

        // Two triangles a cell.
        for (var i = 0; i < mesh.IndexCount; i += 6)
        {
            // Corners 0 and 2 are taken as opposite ones, so their midpoint is the cell's centre
            // and half their distance reaches its corners.
            var cell = mesh.Indices.Slice(i, 6);
            var (from, to) = (mesh.Vertices[cell[0]].Position, mesh.Vertices[cell[2]].Position);
            var place = arena.Transform.TransformPoint((from + to) / 2);
            parts[PartAt(ground, new Vector2(place.X, place.Z), Vector3.Distance(from, to) / 2)].AddRange(cell);
        }

        mesh.SubMeshCount = parts.Length;
        for (var part = 0; part < parts.Length; part++)
            mesh.SetTriangles([.. parts[part]], part);

        floor.Mesh = mesh;
        floor.Shadows = ShadowCasting.Off;
        floor.SharedMaterials = [.. Keywords.Select(keywords => CreateMaterial(ground, keywords))];
    }

    private static int PartAt(GroundMask ground, Vector2 place, float reach)
    {
        // Edges are ragged, and the borders beside them have a width of their own.
        const float margin = 0.5f;
        const float ragged = 1.8f;
        // Depth is positive inside a layer. For a cell of 2 by 2, reach is about 1.41, so water
        // counts above -1.91, even just beside the cell. It is tested first because its part also
        // draws edges.
        if (ground.DepthAt(GroundLayer.Water, place) > -reach - margin)
            return 2;

        // Forest counts from further away, above about -3.21 for the same cell.
        return ground.DepthAt(GroundLayer.Path, place) > -reach - margin || ground.DepthAt(GroundLayer.Thicket, place) > -reach - margin
            || ground.DepthAt(GroundLayer.Forest, place) > -reach - ragged ? 1 : 0;
    }

    private static Material CreateMaterial(GroundMask ground, string[] keywords)
    {
        var material = new Material("Ground");
        foreach (var keyword in keywords)
            material.EnableKeyword(keyword);

        ground.Apply(material);
        return material;
    }
}
