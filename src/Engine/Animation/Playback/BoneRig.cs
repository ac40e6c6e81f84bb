using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>The transforms and blend shapes below an object that clips move, with their resting places.</summary>
internal sealed partial class BoneRig(Transform root)
{
    [Dependency] private partial Skeleton Skeleton { get; }

    private const string RootBone = "Root";

    private readonly Dictionary<string, int> _byName = new(StringComparer.Ordinal);
    private readonly List<Bone> _bones = [];
    private readonly List<Shape> _shapes = [];

    /// <summary>Everything below the object, the nearest first, with its mesh.</summary>
    private readonly List<(Transform Transform, Mesh? Mesh)> _body = [];

    private BonePose[] _poses = [];
    private float[] _weights = [];
    private bool _isExplored;
    private bool _hasChanged;

    public int BoneCount => _bones.Count;

    /// <summary>The object still consists of what it did when its clips were bound.</summary>
    public bool IsCurrent => !_hasChanged && IsExplored();

    /// <summary>Looks a clip's bones and shapes up; what this object lacks stays still.</summary>
    public ClipBinding Bind(AnimationClip clip)
    {
        _isExplored = false;
        var binding = new ClipBinding(clip, Array.ConvertAll(clip.Bones, track => FindBone(track.Bone)), Array.ConvertAll(clip.Shapes, track => FindShape(track.Shape)));
        Array.Resize(ref _poses, _bones.Count);
        Array.Resize(ref _weights, _shapes.Count);
        return binding;
    }

    /// <summary>Puts everything back to its resting place.</summary>
    public void Rest()
    {
        Begin();
        Apply();
    }

    /// <summary>Puts everything back to its resting place and forgets it.</summary>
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

    /// <summary>Lays a pose over the bone's present one, as far as both weights go.</summary>
    public void Override(int bone, in MixedPose pose, float weight)
    {
        ref var target = ref _poses[bone];
        target = BonePose.Between(target, pose.Mean, MathF.Min(pose.Weight, 1) * weight);
    }

    /// <summary>Adds a pose's difference from the resting place to the bone's present one.</summary>
    public void Add(int bone, in MixedPose pose, float weight)
    {
        ref var target = ref _poses[bone];
        var added = BonePose.Between(BonePose.Rest, pose.Mean, MathF.Min(pose.Weight, 1) * weight);
        target = new BonePose(Quaternion.Normalize(added.Turn * target.Turn), target.Move + added.Move, target.Scale * added.Scale);
    }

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
            if (_shapes[i].Renderer.Exists())
                _shapes[i].Renderer.SetBlendShapeWeight(_shapes[i].Index, _weights[i]);
        }
    }

    /// <summary>The nearest transform of a name; other animators below have bones of their own.</summary>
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

    /// <summary>Looks at once for all that clips may name; looking for each bone by itself takes long.</summary>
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

    /// <summary>Long legs carry the hips farther up and down than those that clips are made for.</summary>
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

        return -1;
    }

    private readonly record struct Bone(Transform Transform, Vector3 Position, Quaternion Rotation, Vector3 Scale, float Reach);

    private readonly record struct Shape(string Name, SkinnedMeshRenderer Renderer, int Index);
}
