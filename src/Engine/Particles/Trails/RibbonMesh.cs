/*
 * Builds camera-facing ribbons as pairs of vertices, one on each side of a path, with two
 * triangles between neighbouring pairs. Begin sets the eye and matrix and resets the counters,
 * then Follow, Join or Add append ribbons, and End cuts the mesh to what was written. Every ribbon
 * reserves its room first and then writes through AddPair, which advances the shared counters.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

/// <summary>Several ribbons in one mesh, each turned so that a camera sees its full width.</summary>
internal sealed class RibbonMesh
{
    private Vector3 _eye;
    /// <summary>
    /// Turns points and directions into world space before they are compared with the eye, so the
    /// eye must be given in world space.
    /// </summary>
    private Matrix4x4 _toWorld;
    /// <summary>
    /// Both counters are also the offsets at which the next pair and the next quad are written.
    /// </summary>
    private int _vertices;
    private int _indices;

    public Mesh Mesh { get; } = new() { IsDynamic = true };

    public void Begin(Vector3 eye, in Matrix4x4 toWorld) => (_eye, _toWorld, _vertices, _indices) = (eye, toWorld, 0, 0);

    /// <summary>
    /// Removes the spare room that Reserve asked for; without ribbons since Begin, the mesh becomes
    /// empty.
    /// </summary>
    public void End() => Mesh.Resize(_vertices, _indices);

    /// <summary>Builds one ribbon behind every particle, and the remaining ribbons of dead particles.</summary>
    public void Follow(ParticleSystem system)
    {
        var trails = system.Trails;
        for (var i = 0; i < system.Particles.Count; i++)
        {
            if (system.Particles.Trails[i] is { } trail)
                Add(trail, trails.WidthOverTrail, trails.ColorOverTrail, trails.TextureMode);
        }

        foreach (var trail in system.LooseTrails)
            Add(trail, trails.WidthOverTrail, trails.ColorOverTrail, trails.TextureMode);
    }

    /// <summary>Joins particles by ribbons, in the order of their birth.</summary>
    /// <param name="particles">The particles to join.</param>
    /// <param name="trails">The settings of the ribbons, such as their number.</param>
    /// <param name="emitter">The place to which the youngest end of every ribbon is attached, if the settings ask for it.</param>
    public void Join(ParticleBuffer particles, TrailModule trails, Vector3 emitter)
    {
        var ribbons = Math.Max(1, trails.RibbonCount);
        for (var ribbon = 0; ribbon < ribbons; ribbon++)
        {
            // Particles are dealt out in turn, and this rounds up: 7 particles in 3 ribbons give
            // counts of 3, 2 and 2, with indices 0 3 6, 1 4 and 2 5.
            var count = (particles.Count - ribbon + ribbons - 1) / ribbons;
            if (count < 2)
                continue;

            // The extra point is room for the pair at the emitter.
            Reserve(count + 1);
            for (var n = 0; n < count; n++)
            {
                var i = ribbon + n * ribbons;
                // Runs from 1 at the first particle to 0 at the last, so three particles get 1,
                // 0.5 and 0; a count of 1 would divide by zero, but was skipped above.
                var along = 1 - n / (count - 1f);
                // The direction goes from the previous to the next particle of the same ribbon; at
                // the ends, the particle itself replaces the missing neighbour.
                var way = particles.Positions[Math.Min(i + ribbons, ribbon + (count - 1) * ribbons)] - particles.Positions[Math.Max(i - ribbons, ribbon)];
                var width = trails.WidthOverTrail.Evaluate(along) * (trails.SizeAffectsWidth ? particles.Sizes[i].X : 1);
                var color = (trails.InheritParticleColor ? particles.Colors[i] : Color.White) * trails.ColorOverTrail.Evaluate(along);
                AddPair(particles.Positions[i], way, width, color, along, n > 0);
                if (trails.AttachRibbonsToTransform && n == count - 1)
                    AddPair(emitter, emitter - particles.Positions[i], width, color, along, joins: true);
            }
        }
    }

    /// <summary>
    /// Walks from the newest point to the oldest, so that widths, colours and texture start at the
    /// moving object.
    /// </summary>
    public void Add(TrailPath path, in MinMaxCurve widths, in MinMaxGradient colors, TrailTextureMode texture)
    {
        if (path.Count < 2)
            return;

        Reserve(path.Count);
        var along = 0f;
        // Stretch divides by the whole length, so the texture coordinate ends at 1; the lower
        // bound prevents a division by zero when all points coincide.
        var length = texture == TrailTextureMode.Stretch ? MathF.Max(path.Length, 1e-5f) : 1;
        for (var i = path.Count - 1; i >= 0; i--)
        {
            var place = path[i];
            if (i < path.Count - 1)
            {
                along += texture switch
                {
                    TrailTextureMode.DistributePerSegment => 1f / (path.Count - 1),
                    TrailTextureMode.RepeatPerSegment => 1,
                    _ => Vector3.Distance(path[i + 1], place) / length,
                };
            }

            // The share of points passed, not of distance: 0 at the newest point and 1 at the
            // oldest, whatever the texture mode.
            var part = 1 - i / (path.Count - 1f);
            var way = path[Math.Min(i + 1, path.Count - 1)] - path[Math.Max(i - 1, 0)];
            AddPair(place, way, widths.Evaluate(part) * path.Width, path.Color * colors.Evaluate(part), along, i < path.Count - 1);
        }
    }

    /// <summary>
    /// Asks for six indices per point, although the first point of a ribbon needs none; End trims
    /// the rest. Resize has to keep the contents, because earlier ribbons are already in the mesh.
    /// </summary>
    private void Reserve(int points) => Mesh.Resize(_vertices + points * 2, _indices + points * 6);

    /// <summary>
    /// The first pair of a ribbon must not join, or its quad would reach back into the ribbon
    /// before it.
    /// </summary>
    private void AddPair(Vector3 place, Vector3 way, float width, Color color, float along, bool joins)
    {
        place = Vector3.Transform(place, _toWorld);
        var towards = _eye - place;
        var side = Vector3.Cross(Vector3.TransformNormal(way, _toWorld), towards);
        // A path that stands still or points straight at the eye has no sideways direction, so the
        // pair collapses to one point instead of normalising a zero vector.
        side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) * (width / 2) : Vector3.Zero;
        var vertices = Mesh.Vertices;
        vertices[_vertices] = new MeshVertex(place + side, towards, color, new Vector2(along, 1));
        vertices[_vertices + 1] = new MeshVertex(place - side, towards, color, new Vector2(along, 0));
        if (joins)
        {
            // The previous pair lies at -2 and -1, the new one at 0 and 1; the two triangles share
            // the diagonal from -2 to 1.
            ReadOnlySpan<int> quad = [_vertices - 2, _vertices, _vertices + 1, _vertices - 2, _vertices + 1, _vertices - 1];
            quad.CopyTo(Mesh.Indices[_indices..]);
            _indices += 6;
        }

        _vertices += 2;
    }
}
