using Game.Match.Visibility;

namespace Game.Match.Simulation;

/// <summary>The part of a networked controller that only clients have: works while its object is ready and in sight.</summary>
/// <remarks>Hand <see cref="Initialize"/> to the presented controller's start.</remarks>
[Reusable]
public abstract partial class BaseRendererController<T> : GameBehaviour, IBaseRendererController, INetworkProximityRenderer where T : BaseRenderer
{
    protected bool _localVisibility = true;

    private T? _renderer;

    /// <summary>The networked controller has started.</summary>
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
