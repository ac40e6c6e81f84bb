/*
 * Replaces many separately drawn meshes by one joined mesh for each combination of material,
 * shadow mode, layer and shadow receiving. Combine collects the active renderers, splits them into
 * one part per material slot and groups the parts; Join then copies each group's vertices into the
 * root's space. The source renderers are disabled at the end, so that nothing is drawn twice.
 */
using System.Numerics;

namespace Engine.Rendering;

/// <summary>Joins static meshes, so that each material costs one draw call.</summary>
public static class StaticBatching
{
    /// <summary>Joins all meshes on and below the objects under a root; their own renderers are switched off.</summary>
    /// <remarks>Overrides of single renderers are lost: the joined mesh shows the materials' own values.</remarks>
    public static void Combine(IEnumerable<SceneObject> objects, SceneObject root)
    {
        // Distinct is needed because a listed object may lie below another listed one. The array
        // fixes the selection before joined objects appear and renderers are disabled.
        var renderers = objects.SelectMany(static found => found.GetComponentsInChildren<MeshRenderer>())
            .Where(static renderer => renderer is not SkinnedMeshRenderer && renderer.IsActiveAndEnabled && renderer.Mesh.Exists())
            .Distinct().ToArray();
        var parts = renderers.SelectMany(static renderer => renderer.SharedMaterials.Select((material, index) => (renderer, material, index)));
        foreach (var group in parts.GroupBy(static part => (part.material, part.renderer.Shadows, part.renderer.Layer, part.renderer.ReceivesShadows)))
        {
            var joined = new SceneObject($"Joined {group.Key.material.Name}", root) { Layer = group.Key.Layer }.AddComponent<MeshRenderer>();
            // Extra materials fall back to the last submesh: with 3 materials and 2 submeshes, the
            // slots 0, 1, 2 use the submeshes 0, 1, 1.
            joined.Mesh = Join(group.Select(static part => (part.renderer, Math.Min(part.index, part.renderer.Mesh!.SubMeshCount - 1))), root.Transform.WorldToLocal);
            joined.SharedMaterials = [group.Key.material];
            joined.Shadows = group.Key.Shadows;
            joined.ReceivesShadows = group.Key.ReceivesShadows;
        }

        foreach (var renderer in renderers)
            renderer.Enabled = false;
    }

    private static Mesh Join(IEnumerable<(MeshRenderer Renderer, int SubMesh)> parts, Matrix4x4 toRoot)
    {
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        foreach (var (renderer, subMesh) in parts)
        {
            var mesh = renderer.Mesh!;
            var matrix = renderer.Transform.LocalToWorld * toRoot;
            var range = mesh.SubMeshes[subMesh];
            // Maps a source index to its joined index, so that shared vertices are copied once. It
            // starts empty for each part, because equal indices in two parts mean different
            // vertices. With 10 vertices already joined, the indices 5, 6, 5 become 10, 11, 10.
            var places = new Dictionary<int, int>();
            foreach (var index in mesh.Indices.Slice(range.FirstIndex, range.IndexCount))
            {
                if (!places.TryGetValue(index, out var place))
                {
                    places[index] = place = vertices.Count;
                    var vertex = mesh.Vertices[index];
                    vertex.Position = Vector3.Transform(vertex.Position, matrix);
                    // The matrix may contain scale, which would change the normal's length.
                    vertex.Normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, matrix));
                    vertices.Add(vertex);
                }

                indices.Add(place);
            }
        }

        var joined = new Mesh { Name = "Joined" };
        joined.Resize(vertices.Count, indices.Count);
        vertices.CopyTo(joined.Vertices);
        indices.CopyTo(joined.Indices);
        joined.RecalculateBounds();
        return joined;
    }
}
