using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>The transforms and blend shapes below an object that clips move, with their rest poses.</summary>
internal sealed partial class BoneRig(Transform root)
{
    [Dependency] private partial Skeleton Skeleton { get; }

    private const string RootBone = "Root";

    private readonly Dictionary<string, int> _byName = new(StringComparer.Ordinal);
    private readonly List<Bone> _bones = [];
    private readonly List<Shape> _shapes = [];

    /// <summary>All transforms below the object, nearest first, with their meshes.</summary>
    private readonly List<(Transform Transform, Mesh? Mesh)> _body = [];

    private BonePose[] _poses = [];
    private float[] _weights = [];
    private bool _isExplored;
    private bool _hasChanged;

    public int BoneCount => _bones.Count;

    /// <summary>Whether the object still has the same children as when its clips were bound.</summary>
    public bool IsCurrent => !_hasChanged && IsExplored();

    /// <summary>Finds the bones and blend shapes of a clip; those that this object lacks are skipped.</summary>
    public ClipBinding Bind(AnimationClip clip)
    {
        _isExplored = false;
        var binding = new ClipBinding(clip, Array.ConvertAll(clip.Bones, track => FindBone(track.Bone)), Array.ConvertAll(clip.Shapes, track => FindShape(track.Shape)));
        Array.Resize(ref _poses, _bones.Count);
        Array.Resize(ref _weights, _shapes.Count);
        return binding;
    }

    /// <summary>Puts all bones and shapes back into their rest poses.</summary>
    public void Rest()
    {
        Begin();
        Apply();
    }

    /// <summary>Puts all bones and shapes back into their rest poses and forgets them.</summary>
    public void Release()
    {
        Rest();
        _body.Clear();
        _byName.Clear();
        _bones.Clear();
        _shapes.Clear();
        (_poses, _weights) = ([], []);
        (_isExplored, _hasChanged) = (false, false);
    }

    public void Begin()
    {
        Array.Fill(_poses, BonePose.Rest);
        Array.Clear(_weights);
    }

    /// <summary>Blends the bone's present pose towards another one, by the product of both weights.</summary>
    public void Override(int bone, in MixedPose pose, float weight)
    {
        ref var target = ref _poses[bone];
        target = BonePose.Between(target, pose.Mean, MathF.Min(pose.Weight, 1) * weight);
    }

    /// <summary>Adds the pose's difference from the rest pose to the bone's present pose.</summary>
    public void Add(int bone, in MixedPose pose, float weight)
    {
        ref var target = ref _poses[bone];
        var added = BonePose.Between(BonePose.Rest, pose.Mean, MathF.Min(pose.Weight, 1) * weight);
        target = new BonePose(Quaternion.Normalize(added.Turn * target.Turn), target.Move + added.Move, target.Scale * added.Scale);
    }

    /// <summary>The index of a value that clips set by the name of a parameter; -1 when none of them does.</summary>
    public int FindValue(string name) => _shapes.FindIndex(shape => shape.Name == name);

    /// <summary>The value that the clips give to a blend shape or a parameter at the moment; 0 while none of them sets it.</summary>
    public float ValueOf(int shape) => _weights[shape];

    public void BlendShape(int shape, float value, float weight) => _weights[shape] += (value - _weights[shape]) * weight;

    public bool IsBelow(int bone, Transform ancestor) => _bones[bone].Transform.Exists() && _bones[bone].Transform.IsChildOf(ancestor);

    public void Apply()
    {
        for (var i = 0; i < _poses.Length; i++)
        {
            var bone = _bones[i];
            if (!bone.Transform.Exists())
                continue;

            ref readonly var pose = ref _poses[i];
            bone.Transform.LocalScale = bone.Scale * pose.Scale;
            bone.Transform.SetLocalPose(bone.Position + pose.Move * bone.Reach, pose.Turn * bone.Rotation);
        }

        for (var i = 0; i < _weights.Length; i++)
        {
            if (_shapes[i].Renderer is var renderer && renderer.Exists())
                renderer.SetBlendShapeWeight(_shapes[i].Index, _weights[i]);
        }
    }

    /// <summary>The nearest transform with a name; transforms below another animator belong to that one and are skipped.</summary>
    public Transform? FindTransform(string name)
    {
        if (!_isExplored)
            Explore();

        for (var i = 1; i < _body.Count; i++)
        {
            if (_body[i].Transform.Name == name)
                return _body[i].Transform;
        }

        return name == RootBone ? root : null;
    }

    private static bool IsOwn(Transform child) => !child.SceneObject.GetComponent<Animator>().Exists();

    private static Mesh? MeshOf(Transform level) => level.SceneObject.GetComponent<SkinnedMeshRenderer>()?.Mesh;

    /// <summary>Finds all transforms that clips may name in one pass; a search for each bone would take long.</summary>
    private void Explore()
    {
        _isExplored = true;
        if (_body.Count > 0 && IsExplored())
            return;

        _hasChanged = _body.Count > 0;
        _body.Clear();
        _body.Add((root, MeshOf(root)));
        for (var i = 0; i < _body.Count; i++)
        {
            var level = _body[i].Transform;
            for (var j = 0; j < level.ChildCount; j++)
            {
                if (level.GetChild(j) is var child && IsOwn(child))
                    _body.Add((child, MeshOf(child)));
            }
        }
    }

    private bool IsExplored()
    {
        var count = 1;
        for (var i = 0; i < _body.Count; i++)
        {
            var (level, mesh) = _body[i];
            if (!level.Exists() || MeshOf(level) != mesh)
                return false;

            for (var j = 0; j < level.ChildCount; j++)
            {
                if (IsOwn(level.GetChild(j)) && (count == _body.Count || _body[count++].Transform != level.GetChild(j)))
                    return false;
            }
        }

        return _body.Count == 0 || count == _body.Count;
    }

    private int FindBone(string name)
    {
        if (_byName.TryGetValue(name, out var known))
            return known;

        var transform = FindTransform(name);
        if (transform.Exists())
            _bones.Add(new Bone(transform, transform.LocalPosition, transform.LocalRotation, transform.LocalScale, ReachOf(transform)));

        return _byName[name] = transform.Exists() ? _bones.Count - 1 : -1;
    }

    /// <summary>The factor for the movement of the hips: a model with longer legs than the standard skeleton moves them farther.</summary>
    private float ReachOf(Transform bone) =>
        bone.Name == Skeleton.Carrier && bone.LocalPosition.Y > 0 && Skeleton.Find(bone.Name) is { } usual ? bone.LocalPosition.Y / usual.Position.Y : 1;

    private int FindShape(string name)
    {
        var known = _shapes.FindIndex(shape => shape.Name == name);
        if (known >= 0)
            return known;

        if (!_isExplored)
            Explore();

        foreach (var renderer in root.SceneObject.GetComponentsInChildren<SkinnedMeshRenderer>(includeInactive: true))
        {
            var index = renderer.Mesh.Exists() ? renderer.Mesh.BlendShapes.FindIndex(shape => shape.Name == name) : -1;
            if (index < 0)
                continue;

            _shapes.Add(new Shape(name, renderer, index));
            return _shapes.Count - 1;
        }

        // No mesh has such a shape, so the name is that of a parameter.
        _shapes.Add(new Shape(name, null, -1));
        return _shapes.Count - 1;
    }

    private readonly record struct Bone(Transform Transform, Vector3 Position, Quaternion Rotation, Vector3 Scale, float Reach);

    private readonly record struct Shape(string Name, SkinnedMeshRenderer? Renderer, int Index);
}
