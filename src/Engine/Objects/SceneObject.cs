using System.Buffers;

namespace Engine;

/// <summary>A named object in a scene tree, made of components.</summary>
public sealed partial class SceneObject : EngineObject
{
    public const string Untagged = "Untagged";

    private readonly List<Component> _components = [];
    private string _tag = Untagged;
    private int _layer;

    public SceneObject(string name = "", SceneObject? parent = null)
        : this(name, new Transform(), isTemplate: false)
    {
        Scene = Runtime.Current.Scenes.Active;
        if (parent.Exists())
            Transform.SetParent(parent.Transform, keepWorldPose: false);
        else
            Scene.AddRoot(this);
    }

    internal SceneObject(string name, Transform transform, bool isTemplate)
    {
        Name = name;
        IsTemplate = isTemplate;
        Transform = transform;
        transform.Attach(this);
        _components.Add(transform);
    }

    /// <summary>The object's position, rotation and scale; always its first component.</summary>
    public Transform Transform { get; private set; }

    /// <summary>Whether the object is a template: it can be read, called and copied, but its frame callbacks never run.</summary>
    public bool IsTemplate { get; }

    /// <summary>The scene that holds the object; null for a template.</summary>
    public Scene Scene { get; internal set; } = null!;

    public string Tag
    {
        get => _tag;
        set => _tag = value;
    }

    /// <summary>One of 32 layers, for cameras, physics and queries.</summary>
    public int Layer
    {
        get => _layer;
        set
        {
            if (_layer == value)
                return;

            _layer = value & 31;
            LayerChanged?.Invoke(this);
        }
    }

    /// <summary>Raised after the layer changed.</summary>
    public event Action<SceneObject>? LayerChanged;

    /// <summary>The object's own switch, independent of its parents.</summary>
    public bool ActiveSelf { get; private set; } = true;

    /// <summary>Whether the object and all of its parents are active.</summary>
    public bool ActiveInHierarchy { get; private set; } = true;

    /// <summary>Whether the object will be destroyed at the end of the frame.</summary>
    public bool IsDying { get; internal set; }

    public void SetActive(bool active)
    {
        if (ActiveSelf == active || IsDestroyed)
            return;

        ActiveSelf = active;
        RefreshActivity();
    }

    /// <summary>Makes the object a child of another one, or a root.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPose = true) =>
        Transform.SetParent(parent.Exists() ? parent.Transform : null, keepWorldPose);

    /// <summary>Keeps the object, or the whole tree that it belongs to, when scenes change.</summary>
    public void KeepAcrossScenes() => Runtime.Current.Scenes.MoveToScene(Transform.Root.SceneObject, Runtime.Current.Scenes.Persistent);

    internal void RefreshActivity()
    {
        var parent = Transform.Parent;
        var active = ActiveSelf && (!parent.Exists() || parent.SceneObject.ActiveInHierarchy);

        // An object that will be destroyed in this frame must not become active again.
        if (IsDying && active)
            return;

        if (active == ActiveInHierarchy && !HasSleepers(active))
            return;

        ActiveInHierarchy = active;
        if (!IsTemplate)
        {
            // A callback may attach or destroy components, so the loop runs over a copy of the list.
            var count = _components.Count;
            var snapshot = ArrayPool<Component>.Shared.Rent(count);
            _components.CopyTo(snapshot);
            for (var i = 0; i < count && ActiveInHierarchy == active; i++)
                snapshot[i].RefreshState();

            ArrayPool<Component>.Shared.Return(snapshot, clearArray: true);
        }

        Transform.ForEachChild(static child => child.SceneObject.RefreshActivity());
    }

    /// <summary>Whether a component has not run Awake yet, as after a copy was made.</summary>
    private bool HasSleepers(bool active)
    {
        if (!active || IsTemplate)
            return false;

        foreach (var component in _components)
        {
            if (!component.IsAwake)
                return true;
        }

        return false;
    }
}
