using System.Numerics;

namespace Engine;

/// <summary>A part of a scene object.</summary>
public abstract partial class Component : EngineObject
{
    [Flags]
    private enum State : byte { None = 0, Awake = 1, On = 2, Leaving = 4 }

    private State _state;

    /// <summary>The component's own switch; it works only while its object is active too.</summary>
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

    /// <summary>Enabled, on an active object, and awake.</summary>
    public bool IsActiveAndEnabled => (_state & State.On) != 0;

    internal bool IsAwake => (_state & State.Awake) != 0;

    /// <summary>Destroyed, or in the middle of it: its last callbacks may ask for its destruction once more.</summary>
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

    /// <summary>Runs when the component goes, if it ever was awake.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>Runs after content set the component's fields, on templates too.</summary>
    protected internal virtual void OnValidate()
    {
    }

    /// <summary>Whether the component, once destroyed, can become a new one. The compiler writes it for classes marked with <see cref="ReusableAttribute"/>.</summary>
    protected internal virtual bool IsReusable => false;

    /// <summary>Makes the state of a destroyed component that of a new one; the compiler writes the overrides.</summary>
    /// <param name="fresh">A component of the same class that never lived.</param>
    protected internal virtual void StartOver(Component fresh)
    {
        _state = State.None;
        LiveAgain();
    }

    /// <summary>The engine's own bookkeeping when the component starts or stops working.</summary>
    private protected virtual void OnStateChanged(bool on)
    {
    }

    /// <summary>Runs whenever the component's object is found inactive or the component goes, also for a disabled one.</summary>
    private protected virtual void OnInactive()
    {
    }

    partial void OnEnabledChanged() => RefreshState();

    internal void Attach(SceneObject sceneObject) => SceneObject = sceneObject;

    /// <summary>Brings the callbacks in line with the object's activity and the own switch.</summary>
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
