using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>A view with a canvas and a camera of its own. Views with a higher camera depth lie above others.</summary>
public partial class CanvasView : View
{
    [Field] private Canvas? _canvas;
    [Field] private Camera? _camera;

    private View? _parentView;

    public Canvas? Canvas => _canvas.Exists() ? _canvas : _canvas = GetComponent<Canvas>();
    public Camera? Camera => _camera.Exists() ? _camera : _camera = GetComponent<Camera>();
    public override View? Parent => _parentView;

    /// <summary>Whether another screen lies on top, such as the loading screen.</summary>
    public bool IsCovered => Controller is ViewController { IsFrontmost: false };

    /// <summary>The view in front of the whole screen: of the page of a tab, the one with the tab bar.</summary>
    public virtual CanvasView Front => this;

    /// <summary>The share of the window's height, from the top, that the status bar covers.</summary>
    public float CoveredHeight { get; internal set; }

    /// <summary>Camera depth of the view, relative to its parent's.</summary>
    protected virtual float StepAboveParent => 1;

    public override void AddAsSubview(View? parentView)
    {
        _parentView = parentView;
        if (parentView.Exists())
            SetDepth(parentView.GetDepth() + StepAboveParent);
    }

    public override float GetDepth() => Camera.Exists() ? Camera.Depth : 0;

    public void SetDepth(float depth)
    {
        if (Camera.Exists())
            Camera.Depth = depth;
    }

    /// <summary>Sets the parent without changing the camera depth.</summary>
    public void SetParentView(View? parentView) => _parentView = parentView;

    public void Show() => SetVisible(true);

    /// <summary>Stops drawing the screen. Its components keep running.</summary>
    public void Hide() => SetVisible(false);

    private void SetVisible(bool visible)
    {
        if (Canvas.Exists())
            Canvas.Enabled = visible;
        if (Camera.Exists())
            Camera.Enabled = visible;
    }
}

/// <summary>The page of a tab, which lies beneath its tab bar.</summary>
public partial class TabView : CanvasView
{
    public override CanvasView Front => Parent is CanvasView { Front: var front } ? front : this;

    protected override float StepAboveParent => -0.25f;
}
