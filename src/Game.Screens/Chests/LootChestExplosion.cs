/*
 * Breaks a chest model into its loose pieces and throws them apart when it bursts. SetupExplosion
 * has to run first: it replaces earlier pieces with a child object for each connected piece of the
 * mesh, and together these look like the whole chest. Explode only starts the clock in _time;
 * Update then moves, turns and shrinks the pieces and finally deactivates the object. Before
 * another burst, the object must be activated and set up again, which resets the clock.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Game.Screens.Chests;

/// <summary>A chest that can burst into the separate parts of its mesh.</summary>
public sealed partial class LootChestExplosion : Behaviour
{
    /// <summary>Additional upward speed of every part, in world units per second.</summary>
    private const float Lift = 5.5f;

    private const float DegreesPerSecond = 420;

    [Field] private float _gravity = 13;
    [Field] private float _speed = 6.5f;

    /// <summary>Duration of the explosion in seconds.</summary>
    [Field] private float _duration = 1.1f;

    private readonly List<(Transform Part, Vector3 Way, Vector3 Spin)> _parts = [];
    /// <summary>
    /// Seconds since the burst; negative while the chest is whole, which keeps Update idle.
    /// </summary>
    private float _time = -1;

    /// <summary>Builds the parts from a model.</summary>
    public void SetupExplosion(Model model)
    {
        foreach (var (part, _, _) in _parts)
            part.SceneObject.Destroy();

        (_time, Transform.LocalScale) = (-1, Vector3.One);
        _parts.Clear();
        var random = Runtime.Current.Random;
        var middle = model.Mesh.Bounds.Center;
        foreach (var (mesh, center) in Split(model.Mesh))
        {
            var part = new SceneObject("Part", SceneObject);
            part.Transform.LocalPosition = center;
            var renderer = part.AddComponent<MeshRenderer>();
            (renderer.Mesh, renderer.SharedMaterials) = (mesh, [model.Material]);
            var outward = center - middle;
            // A piece in the middle, such as the only piece of a connected mesh, has no outward
            // direction, and normalizing a zero vector would give NaN, so it flies up.
            var way = outward.Length() > 0.01f ? Vector3.Normalize(outward) : Vector3.UnitY;
            way += new Vector3(random.Between(-0.4f, 0.4f), 0, random.Between(-0.5f, 0.2f));
            _parts.Add((part.Transform, way * _speed + Vector3.UnitY * Lift, new Vector3(random.Between(-1f, 1f), random.Between(-1f, 1f), random.Between(-1f, 1f)) * DegreesPerSecond));
        }
    }

    /// <summary>Lets all parts fly apart and vanish.</summary>
    public void Explode() => _time = 0;

    protected override void Update()
    {
        if (_time < 0)
            return;

        var delta = Runtime.Current.Time.Delta;
        _time += delta;
        // Full size for the first half, then shrinking evenly to zero: with 1.1 seconds, 1 until
        // 0.55 and 0.5 at 0.825.
        var size = Math.Clamp((_duration - _time) / _duration * 2, 0, 1);
        foreach (var (part, way, spin) in _parts)
        {
            part.LocalPosition += (way - Vector3.UnitY * (_gravity * _time)) * delta;
            part.LocalRotation *= Rotation.FromEuler(spin * delta);
            part.LocalScale = new Vector3(size);
        }

        if (_time > _duration)
            SceneObject.SetActive(false);
    }

    /// <summary>Splits a mesh into the parts that share no corner, each moved to its own centre.</summary>
    private static IEnumerable<(Mesh Mesh, Vector3 Center)> Split(Mesh whole)
    {
        var vertices = whole.Vertices.ToArray();
        var indices = whole.Indices.ToArray();
        var corners = new Dictionary<Vector3, int>();
        // Vertices at exactly the same position start with the first of them as root. Otherwise
        // faces that meet at a corner but have separate vertices there would fall apart.
        var roots = vertices.Select((vertex, index) => corners.TryAdd(vertex.Position, index) ? index : corners[vertex.Position]).ToArray();
        for (var i = 0; i < indices.Length; i += 3)
        {
            var root = Find(roots, indices[i]);
            // Links the root rather than the corner itself, so that everything already joined to
            // that corner comes along.
            roots[Find(roots, indices[i + 1])] = root;
            roots[Find(roots, indices[i + 2])] = root;
        }

        foreach (var triangles in indices.Chunk(3).GroupBy(triangle => Find(roots, triangle[0])))
        {
            var places = new Dictionary<int, int>();
            // Numbers the used vertices from 0 in order of first appearance: indices 7, 9, 7
            // become 0, 1, 0.
            var order = triangles.SelectMany(static triangle => triangle).Select(index => (places.TryAdd(index, places.Count), places[index]).Item2).ToArray();
            var mesh = new Mesh();
            mesh.Resize(places.Count, order.Length);
            foreach (var (from, to) in places)
                mesh.Vertices[to] = vertices[from];

            order.CopyTo(mesh.Indices);
            mesh.RecalculateBounds();
            var center = mesh.Bounds.Center;
            // Centres the vertices on the origin, so that the piece spins and shrinks around its
            // own middle; its LocalPosition restores the offset.
            foreach (ref var vertex in mesh.Vertices)
                vertex.Position -= center;

            mesh.RecalculateBounds();
            mesh.Changed();
            yield return (mesh, center);
        }
    }

    private static int Find(int[] roots, int index)
    {
        // Shortens the path while walking it, which keeps later searches fast.
        while (roots[index] != index)
            index = roots[index] = roots[roots[index]];

        return index;
    }
}
