using Game.Match.Visibility;

namespace Game.Match.Simulation;

/// <summary>Shows a networked object on clients, once the object has started and while it is in sight.</summary>
/// <remarks>Derived classes must register <see cref="Initialize"/> as a start handler of the networked component.</remarks>
[Reusable]
public abstract partial class BaseRendererController<T> : GameBehaviour, IBaseRendererController, INetworkProximityRenderer where T : BaseRenderer
{
    protected bool _localVisibility = true;

    private T? _renderer;

    /// <summary>Whether the networked component has started.</summary>
    public bool Initialized { get; private set; }

    public T? Renderer
    {
        get => _renderer;
        set
        {
            _renderer = value;
            if (!value.Exists())
                return;

            value.Transform.SetParent(Transform, keepWorldPose: false);
            ShowRenderer();
        }
    }

    public void OnSetLocalVisibility(bool visible)
    {
        _localVisibility = visible;
        Enabled = visible && Initialized;
        ShowRenderer();
        OnChangeVisibility(visible);
    }

    public abstract void DestroyRenderer();

    protected override void StartCallback()
    {
        base.StartCallback();
        Enabled = Initialized && _localVisibility;
    }

    protected void Initialize(SceneObject sceneObject)
    {
        Initialized = true;
        OnInitialized();
        Enabled = _localVisibility;
    }

    protected abstract void OnInitialized();

    protected virtual void OnChangeVisibility(bool visible)
    {
    }

    private void ShowRenderer()
    {
        if (_renderer.Exists() && _renderer.SceneObject.ActiveSelf != _localVisibility)
            _renderer.SceneObject.SetActive(_localVisibility);
    }
}
