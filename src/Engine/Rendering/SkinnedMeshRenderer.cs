/*
 * Draws a mesh after applying blend shape weights and handing its bones to the draw list. Draw
 * takes its mesh from Blended, which returns the source while all weights are zero and otherwise a
 * private copy, rebuilt when a weight has changed. For a mesh with bind poses, Draw also registers
 * the bones once per frame number and reuses that slot for further draws in the same frame. Bounds
 * follows the first bone and is cached against the versions of that bone and the mesh.
 */
using System.Numerics;

namespace Engine.Rendering;

/// <summary>Draws a skinned mesh, which its bones move and blend shapes change.</summary>
public sealed partial class SkinnedMeshRenderer : MeshRenderer
{
    [Field] private Transform?[] _bones = [];

    private float[] _weights = [];
    /// <summary>
    /// Set when a weight changes and cleared by Blended, so several changes before a draw cost one
    /// rebuild.
    /// </summary>
    private bool _weightsChanged;
    private Mesh? _blended;
    private Bounds _bounds;
    private (int Carrier, int Mesh) _boundsVersion;
    private int _bonesFrame = -1;
    /// <summary>
    /// The value that AddBones returned; it is valid only while _bonesFrame equals the list's frame
    /// number.
    /// </summary>
    private int _firstBone;

    /// <summary>One transform for each of the mesh's bind poses.</summary>
    public IReadOnlyList<Transform?> Bones
    {
        get => _bones;
        set => _bones = [.. value];
    }

    /// <summary>The box moves with the first bone and not with this object, because the bone may be attached to another model's hand.</summary>
    public override Bounds Bounds
    {
        get
        {
            if (!Mesh.Exists() || Mesh.BindPoses.Length == 0 || _bones.Length == 0 || !_bones[0].Exists())
                return base.Bounds;

            var version = (_bones[0]!.Version, Mesh.Version);
            if (_boundsVersion != version)
            {
                _boundsVersion = version;
                // The first bind pose takes the box from the mesh into the bone's space, and the
                // bone's matrix then takes it into the world.
                _bounds = LocalBounds.Transform(Mesh.BindPoses[0] * _bones[0]!.LocalToWorld);
            }

            return _bounds;
        }
    }

    protected internal override bool KeepsBounds => false;

    /// <summary>The box of the mesh in its rest pose, enlarged for moving limbs.</summary>
    public override Bounds LocalBounds
    {
        get
        {
            var bounds = base.LocalBounds;
            return bounds with { Extents = bounds.Extents * 1.3f };
        }
    }

    /// <summary>The weight of one of the mesh's blend shapes, normally from 0 to 1.</summary>
    public float GetBlendShapeWeight(int index) => index < _weights.Length ? _weights[index] : 0;

    public void SetBlendShapeWeight(int index, float weight)
    {
        // An unknown name arrives here as index -1 and is ignored. An unchanged weight returns
        // early, which avoids a rebuild.
        if (!Mesh.Exists() || index < 0 || index >= Mesh.BlendShapes.Count || GetBlendShapeWeight(index) == weight)
            return;

        // The array grows only when the first weight other than 0 is set; until then
        // GetBlendShapeWeight answers 0 for the missing entries.
        if (_weights.Length < Mesh.BlendShapes.Count)
            Array.Resize(ref _weights, Mesh.BlendShapes.Count);

        _weights[index] = weight;
        _weightsChanged = true;
    }

    public void SetBlendShapeWeight(string name, float weight)
    {
        if (Mesh.Exists())
            SetBlendShapeWeight(Mesh.BlendShapes.FindIndex(shape => shape.Name == name), weight);
    }

    protected internal override void Draw(DrawList list)
    {
        if (!Mesh.Exists())
            return;

        if (Mesh.BindPoses.Length == 0)
        {
            list.AddMesh(this, Blended(Mesh), Transform.LocalToWorld);
            return;
        }

        if (_bonesFrame != list.FrameNumber)
        {
            _bonesFrame = list.FrameNumber;
            _firstBone = list.AddBones(_bones, Mesh.BindPoses);
        }

        list.AddMesh(this, Blended(Mesh), Matrix4x4.Identity, _firstBone);
    }

    protected override void OnDestroy()
    {
        // This renderer created the blended copy and must destroy it; the source mesh is left
        // alone.
        if (_blended.Exists())
            _blended.DestroyNow();

        base.OnDestroy();
    }

    private Mesh Blended(Mesh source)
    {
        if (Array.TrueForAll(_weights, static weight => weight == 0))
            return source;

        if (!_weightsChanged && _blended.Exists())
            return _blended;

        _weightsChanged = false;
        if (!_blended.Exists())
        {
            // Everything but the vertices is copied only here, when the copy is created; later
            // rebuilds rewrite the vertices alone.
            _blended = new Mesh { Name = source.Name, IsDynamic = true, BoneWeights = source.BoneWeights, BindPoses = source.BindPoses };
            _blended.Resize(source.VertexCount, source.IndexCount);
            source.Indices.CopyTo(_blended.Indices);
            _blended.SubMeshCount = source.SubMeshCount;
            for (var i = 0; i < source.SubMeshCount; i++)
                _blended.SetSubMesh(i, source.SubMeshes[i]);
        }

        var vertices = _blended.Vertices;
        // Each rebuild starts from the source's vertices, because offsets would otherwise add up:
        // position 1 with offset 2 at weight 0.5 gives 2, and a second pass without this copy
        // would give 3.
        source.Vertices.CopyTo(vertices);
        for (var shape = 0; shape < _weights.Length; shape++)
        {
            var weight = _weights[shape];
            if (weight == 0)
                continue;

            var (_, positions, normals) = source.BlendShapes[shape];
            for (var i = 0; i < positions.Length; i++)
            {
                vertices[i].Position += positions[i] * weight;
                if (normals != null)
                    vertices[i].Normal += normals[i] * weight;
            }
        }

        _blended.Changed();
        return _blended;
    }
}
