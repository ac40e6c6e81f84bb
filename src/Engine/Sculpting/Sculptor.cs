using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Turns a sculpture into a skinned mesh.</summary>
public static class Sculptor
{
    /// <summary>The factor by which the number of triangles decreases with each level of detail.</summary>
    private const float Simplification = 3.6f;

    /// <summary>
    /// Levels of detail never go below these numbers of triangles: the first level is for the view, the second also for shadows, the third
    /// for models of a few pixels.
    /// </summary>
    private static readonly int[] FewestTriangles = [1000, 300, 160];

    /// <summary>
    /// Creates the mesh and its lower levels of detail. Animals do not get the last level, because they are never that small on the screen.
    /// </summary>
    public static Mesh Mesh(Sculpture sculpture) => Mesh(sculpture, morph: null);

    /// <inheritdoc cref="Mesh(Sculpture)"/>
    /// <param name="morph">The other model into which this one can turn. Only the highest level of detail can.</param>
    internal static Mesh Mesh(Sculpture sculpture, Morph? morph)
    {
        var mesh = Mesh(sculpture, 1, isSpeck: false, morph);
        var (simpler, detail) = (mesh, 1f);
        for (var level = 0; level < (sculpture.Bones.Count > 0 ? 2 : 3); level++)
        {
            detail = Math.Clamp(FewestTriangles[level] / (float)sculpture.Triangles, detail / Simplification, detail);
            simpler = simpler.Simpler = Mesh(sculpture, detail, isSpeck: level == 2, morph: null);
        }

        return mesh;
    }

    private static Mesh Mesh(Sculpture sculpture, float detail, bool isSpeck, Morph? morph)
    {
        var body = sculpture.Shapes.Where(static shape => shape.Role != ShapeRole.Part).ToArray();
        List<MeshVertex> vertices = [];
        List<int> triangles = [];
        List<BoneWeights> weights = [];
        List<int> partEnds = [];
        if (SurfaceMesher.Mesh([.. body.Where(static shape => shape.Role != ShapeRole.Paint)], (int)(sculpture.Triangles * detail)) is { } surface)
        {
            (vertices, var sources, triangles) = SurfacePainter.Paint(surface, body, sculpture.Outline);
            if (sculpture.Bones.Count > 0)
            {
                var rigger = new Rigger(sculpture.Bones, body);
                var byPoint = new BoneWeights[surface.Positions.Length];
                Parallel.For(0, byPoint.Length, i => byPoint[i] = rigger.At(surface.Positions[i]));
                weights.AddRange(sources.Select(source => byPoint[source]));
            }
        }

        partEnds.Add(vertices.Count);
        foreach (var part in sculpture.Shapes.Where(static shape => shape.Role == ShapeRole.Part))
        {
            PartMesher.Add(part, MathF.Sqrt(detail) * sculpture.Detail, isSpeck, vertices, triangles);
            partEnds.Add(vertices.Count);
            if (sculpture.Bones.Count == 0)
                continue;

            var bone = Math.Max(0, sculpture.Bones.FindIndex(candidate => candidate.Name == part.Bone));
            while (weights.Count < vertices.Count)
                weights.Add(new BoneWeights { Bone0 = (byte)bone, Weight0 = 255 });
        }

        var mesh = new Mesh { BoneWeights = [.. weights] };
        mesh.Resize(vertices.Count, triangles.Count);
        CollectionsMarshal.AsSpan(vertices).CopyTo(mesh.Vertices);
        CollectionsMarshal.AsSpan(triangles).CopyTo(mesh.Indices);
        mesh.BindPoses = [.. sculpture.Bones.Select(static bone => Matrix4x4.CreateTranslation(-bone.Position))];
        if (morph != null)
            mesh.BlendShapes.Add(morph.Apply(mesh.Vertices, partEnds));

        mesh.RecalculateBounds();
        return mesh;
    }
}
