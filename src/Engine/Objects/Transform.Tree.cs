using System.Buffers;
using System.Numerics;

namespace Engine;

public partial class Transform
{
    private readonly List<Transform> _children = [];
    private List<Transform>? _leaving;
    private Transform? _parent;

    /// <summary>The parent transform; null for a root.</summary>
    public Transform? Parent
    {
        get => _parent;
        set => SetParent(value);
    }

    public Transform Root
    {
        get
        {
            var root = this;
            while (root._parent != null)
                root = root._parent;

            return root;
        }
    }

    /// <summary>The number of children, without those that are being destroyed.</summary>
    public int ChildCount => _children.Count;

    public IReadOnlyList<Transform> Children => _children;

    public Transform GetChild(int index) => _children[index];

    /// <summary>The index among the siblings; setting it moves the object there.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings || !siblings.Remove(this))
                return;

            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            OnTreeChanged();
        }
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;
    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Finds a child by name, or by a path of names with slashes; inactive ones too.</summary>
    public Transform? Find(string path)
    {
        var level = this;
        foreach (var name in path.Split('/'))
        {
            level = level._children.Find(child => child.Name == name);
            if (level == null)
                return null;
        }

        return level;
    }

    /// <summary>Finds a transform at any depth below by name, depth first; inactive ones too.</summary>
    public Transform? FindDeep(string name)
    {
        foreach (var child in _children)
        {
            if (child.Name == name)
                return child;

            if (child.FindDeep(name) is { } found)
                return found;
        }

        return null;
    }

    public bool IsChildOf(Transform other)
    {
        for (var level = this; level != null; level = level._parent)
        {
            if (level == other)
                return true;
        }

        return false;
    }

    /// <summary>Moves the object under another parent, or makes it a root of its own scene.</summary>
    public void SetParent(Transform? parent, bool keepWorldPose = true)
    {
        if (!parent.Exists())
            parent = null;

        if (parent == _parent && !SceneObject.IsDying)
            return;

        if (parent != null && parent.IsChildOf(this))
            throw new InvalidOperationException($"{Name} cannot become a child of {parent.Name}, which is below it.");

        var (position, rotation, scale) = keepWorldPose ? (Position, Rotation, LossyScale) : default;
        Detach();
        _parent = parent;
        if (parent != null)
            (SceneObject.IsDying ? parent._leaving ??= [] : parent._children).Add(this);

        if (keepWorldPose)
        {
            var above = parent?.LossyScale ?? Vector3.One;
            LocalScale = new Vector3(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z));
            SetPose(position, rotation);
        }

        Touch();
        if (!SceneObject.IsTemplate)
            SceneObject.Scene.Follow(SceneObject, parent?.SceneObject);

        SceneObject.RefreshActivity();
        parent?.OnTreeChanged();
        OnParentChanged();
    }

    /// <summary>Runs after children were added, removed or reordered.</summary>
    private protected virtual void OnTreeChanged()
    {
    }

    private protected virtual void OnParentChanged()
    {
    }

    /// <summary>Calls an action for every child, including those that are being destroyed. The list of children may change meanwhile.</summary>
    internal void ForEachChild(Action<Transform> action)
    {
        var count = _children.Count + (_leaving?.Count ?? 0);
        if (count == 0)
            return;

        var snapshot = ArrayPool<Transform>.Shared.Rent(count);
        _children.CopyTo(snapshot);
        _leaving?.CopyTo(snapshot, _children.Count);
        for (var i = 0; i < count; i++)
        {
            if (snapshot[i]._parent == this)
                action(snapshot[i]);
        }

        ArrayPool<Transform>.Shared.Return(snapshot, clearArray: true);
    }

    /// <summary>Removes the transform from its parent's children, but keeps its place in the world until the end of the frame.</summary>
    internal void LeaveSiblings()
    {
        if (_parent == null || !_parent._children.Remove(this))
            return;

        (_parent._leaving ??= []).Add(this);
        _parent.OnTreeChanged();
    }

    internal void Detach()
    {
        if (_parent == null)
            return;

        var parent = _parent;
        _parent = null;
        if (!parent._children.Remove(this))
            parent._leaving?.Remove(this);

        parent.OnTreeChanged();
    }

    /// <summary>Removes all but the first children of a destroyed object, before it is reused.</summary>
    internal void KeepChildren(int count)
    {
        for (var i = count; i < _children.Count; i++)
            _children[i]._parent = null;

        _children.RemoveRange(count, _children.Count - count);
    }

    /// <summary>Takes over parent, children and pose of the transform that this one replaces.</summary>
    internal void TakePlaceOf(Transform old)
    {
        _localPosition = old._localPosition;
        _localRotation = old._localRotation;
        _localScale = old._localScale;
        _parent = old._parent;
        if (old.Siblings is { } siblings && siblings.IndexOf(old) is >= 0 and var place)
            siblings[place] = this;

        _children.AddRange(old._children);
        foreach (var child in _children)
            child._parent = this;

        old._children.Clear();
        old._parent = null;
        Touch();
        OnParentChanged();
    }

    /// <summary>The list that contains this transform; null for a template without a parent.</summary>
    private List<Transform>? Siblings => _parent?._children ?? (SceneObject.IsTemplate ? null : SceneObject.Scene.RootTransforms);

    private static float Divide(float value, float by) => by == 0 ? 0 : value / by;
}
