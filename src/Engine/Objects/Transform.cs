using System.Numerics;

namespace Engine;

/// <summary>Position, rotation and scale of a scene object, relative to its parent.</summary>
public partial class Transform : Component
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private Quaternion _rotation = Quaternion.Identity;
    private bool _stale;

    /// <summary>Increases whenever the world pose changes, so that callers can tell whether cached values are still valid.</summary>
    public int Version { get; private set; }

    /// <summary>Raised inside the write that changes the world pose; handlers should only mark their cached values as outdated.</summary>
    internal event Action? PoseChanged;

    [Field(Alias = "position")]
    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            if (_localPosition == value)
                return;

            _localPosition = value;
            OnMoved();
            Touch();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation == value)
                return;

            _localRotation = value;
            Touch();
        }
    }

    [Field(Alias = "scale")]
    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale == value)
                return;

            _localScale = value;
            Touch();
        }
    }

    /// <summary>Degrees about X, Y and Z, applied Z first, then X, then Y.</summary>
    [Field(Alias = "rotation")]
    public Vector3 LocalEulerAngles
    {
        get => _localRotation.ToEuler();
        set => LocalRotation = Engine.Rotation.FromEuler(value);
    }

    public Vector3 EulerAngles
    {
        get => Rotation.ToEuler();
        set => Rotation = Engine.Rotation.FromEuler(value);
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent.Exists() ? Parent.InverseTransformPoint(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return _rotation;
        }
        set => LocalRotation = Parent.Exists() ? Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value) : value;
    }

    /// <summary>The scale in the world; approximate when rotated parents are scaled unevenly.</summary>
    public Vector3 LossyScale
    {
        get
        {
            var matrix = LocalToWorld;
            var inverse = Quaternion.Inverse(_rotation);
            return new Vector3(
                Vector3.Transform(new Vector3(matrix.M11, matrix.M12, matrix.M13), inverse).X,
                Vector3.Transform(new Vector3(matrix.M21, matrix.M22, matrix.M23), inverse).Y,
                Vector3.Transform(new Vector3(matrix.M31, matrix.M32, matrix.M33), inverse).Z);
        }
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Engine.Rotation.Look(value, Vector3.UnitY);
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>The matrix that transforms row vectors from local space to the world.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            Refresh();
            return _localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : default;

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);
    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Rotates a direction from local space to the world, without scaling it.</summary>
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);
    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        _localPosition = position;
        _localRotation = rotation;
        OnMoved();
        Touch();
    }

    /// <summary>Turns +Z towards a world point.</summary>
    public void LookAt(Vector3 target) => Rotation = Engine.Rotation.Look(target - Position, Vector3.UnitY);

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (Transform)source;
        _localPosition = other._localPosition;
        _localRotation = other._localRotation;
        _localScale = other._localScale;
        Touch();
    }

    protected internal override bool IsReusable => GetType() == typeof(Transform);

    protected internal override void StartOver(Component fresh)
    {
        base.StartOver(fresh);
        PoseChanged = null;
        _leaving = null;
    }

    /// <summary>Runs after the local position was set, before <see cref="PoseChanged"/>.</summary>
    private protected virtual void OnMoved()
    {
    }

    /// <summary>Marks the world pose of this transform and of everything below it as changed.</summary>
    protected void Touch()
    {
        _stale = true;
        Version++;
        PoseChanged?.Invoke();
        foreach (var child in _children)
            child.Touch();

        if (_leaving == null)
            return;

        foreach (var child in _leaving)
            child.Touch();
    }

    private void Refresh()
    {
        if (!_stale)
            return;

        _stale = false;
        var local = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
        local.Translation = _localPosition;
        var parent = _parent;
        if (parent != null)
        {
            _localToWorld = local * parent.LocalToWorld;
            _rotation = Quaternion.Normalize(parent._rotation * _localRotation);
        }
        else
        {
            _localToWorld = local;
            _rotation = _localRotation;
        }
    }
}
