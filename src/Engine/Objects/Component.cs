using System.Numerics;

namespace Engine;

/// <summary>A part of a scene object.</summary>
public abstract partial class Component : EngineObject
{
    [Flags]
    private enum State : byte { None = 0, Awake = 1, On = 2, Leaving = 4 }

    private State _state;

    /// <summary>The component's own switch; the component is active only while its object is active too.</summary>
    [Field] public partial bool Enabled { get; set; } = true;

    /// <summary>The scene object that this component belongs to.</summary>
    public SceneObject SceneObject { get; private set; } = null!;

    public Transform Transform => SceneObject.Transform;

    public override string Name
    {
        get => SceneObject.Name;
        set => SceneObject.Name = value;
    }

    public string Tag => SceneObject.Tag;
    public int Layer => SceneObject.Layer;

    /// <summary>Whether the component is enabled, awake and on an active object.</summary>
    public bool IsActiveAndEnabled => (_state & State.On) != 0;

    internal bool IsAwake => (_state & State.Awake) != 0;

    /// <summary>Whether the component is destroyed or being destroyed; its last callbacks may try to destroy it a second time.</summary>
    private bool IsLeaving => (_state & State.Leaving) != 0;

    public T AddComponent<T>() where T : Component, new() => SceneObject.AddComponent<T>();
    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();
    public bool TryGetComponent<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? component) where T : class =>
        (component = SceneObject.GetComponent<T>()) != null;
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetComponentInChildren<T>(includeInactive);
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class => SceneObject.GetComponentInParent<T>(includeInactive);
    public T[] GetComponents<T>() where T : class => SceneObject.GetComponents<T>();
    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetComponentsInChildren<T>(includeInactive);

    /// <summary>Runs once, inside the call that creates the component or first activates its object.</summary>
    protected virtual void Awake()
    {
    }

    protected virtual void OnEnable()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>Runs when the component is destroyed, if it was ever awake.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>Runs after content has set the component's fields, on templates too.</summary>
    protected internal virtual void OnValidate()
    {
    }

    /// <summary>
    /// Whether a destroyed component can be reused as a new one. Generated for classes marked with <see cref="ReusableAttribute"/>.
    /// </summary>
    protected internal virtual bool IsReusable => false;

    /// <summary>Resets a destroyed component to the state of a new one; the overrides are generated.</summary>
    /// <param name="fresh">An unused component of the same class, from which initial values are copied.</param>
    protected internal virtual void StartOver(Component fresh)
    {
        _state = State.None;
        LiveAgain();
    }

    /// <summary>For engine components: runs when the component becomes active or inactive, before the public callbacks.</summary>
    private protected virtual void OnStateChanged(bool on)
    {
    }

    /// <summary>Runs when the component's object is inactive or the component is destroyed, also for a disabled component.</summary>
    private protected virtual void OnInactive()
    {
    }

    partial void OnEnabledChanged() => RefreshState();

    internal void Attach(SceneObject sceneObject) => SceneObject = sceneObject;

    /// <summary>Calls the callbacks that are due after the object's activity or the component's own switch changed.</summary>
    internal void RefreshState()
    {
        if (IsLeaving || SceneObject.IsTemplate)
            return;

        if (SceneObject.ActiveInHierarchy && !IsAwake)
        {
            _state |= State.Awake;
            Call(static component => component.Awake());
            if (IsLeaving)
                return;
        }

        if (!SceneObject.ActiveInHierarchy)
            OnInactive();

        var on = Enabled && IsAwake && SceneObject.ActiveInHierarchy;
        if (on == IsActiveAndEnabled)
            return;

        _state ^= State.On;
        OnStateChanged(on);
        if (on)
            Call(static component => component.OnEnable());
        else
            Call(static component => component.OnDisable());
    }

    internal void DestroyComponent()
    {
        if (IsLeaving)
            return;

        _state |= State.Leaving;
        if (IsActiveAndEnabled)
        {
            _state &= ~State.On;
            OnStateChanged(false);
            Call(static component => component.OnDisable());
        }

        OnInactive();
        if (IsAwake)
            Call(static component => component.OnDestroy());

        IsDestroyed = true;
    }

    private void Call(Action<Component> callback)
    {
        try
        {
            callback(this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
