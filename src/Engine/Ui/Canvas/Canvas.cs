using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws all graphics below its element, in the order of the tree, with a camera of its own.</summary>
public sealed partial class Canvas : Renderer, IShapeObserver
{
    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial CanvasSystem Canvases { get; }

    /// <summary>The default layer of canvas elements.</summary>
    public const int UiLayer = 5;

    [Field] public partial CanvasMode Mode { get; set; }

    /// <summary>The camera that draws the canvas. Unless it is set, a camera on the same object does.</summary>
    [Field] public partial Camera? Camera { get; set; }

    /// <summary>The distance of the canvas from its camera in world units, if the camera is on another object.</summary>
    [Field] public float PlaneDistance { get; set; } = 100;

    /// <summary>The width that the content needs, in design units. If that is less than the design's, everything is larger in square and upright windows.</summary>
    [Field] public float LeastWidth { get; set; } = ScreenScale.DesignWidth;

    public RectTransform RectTransform => Transform is RectTransform rect ? rect : SceneObject.AddComponent<RectTransform>();

    /// <summary>False for a canvas inside another one, which then draws its elements.</summary>
    public bool IsRoot => !Transform.Parent.Exists() || !Transform.Parent.GetComponentInParent<Canvas>(includeInactive: true).Exists();

    /// <summary>Screen pixels per canvas unit.</summary>
    public float ScaleFactor => ScreenScale.Of(Screen) * ScreenScale.FindGrowth(ScreenScale.SizeOf(Screen), LeastWidth);

    public override Bounds LocalBounds
    {
        get
        {
            var rect = RectTransform.Rect;
            return new Bounds(new Vector3(rect.Center, 0), new Vector3(rect.Width, rect.Height, 1));
        }
    }

    public void OnShapeChanged() => RefreshBounds();

    protected override void Awake()
    {
        base.Awake();
        if (!Camera.Exists() && Mode != CanvasMode.World && IsRoot)
            Camera = TryGetComponent<Camera>(out var own) ? own : AddCamera();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Canvases.Add(this);
        ElementsChanged();
        Fit();
    }

    protected override void OnDisable()
    {
        Canvases.Remove(this);
        RectTransform.TellCanvas();
        _mesh.Clear();
        base.OnDisable();
    }

    /// <summary>Sets size and position according to the mode and the screen.</summary>
    internal void Fit()
    {
        if (Mode == CanvasMode.World || !IsActiveAndEnabled || !IsRoot || !Camera.Exists())
            return;

        var camera = Camera;
        var size = Screen.Size / ScaleFactor;
        var rect = RectTransform;
        rect.SizeDelta = size;
        if (Mode == CanvasMode.Pixels)
        {
            camera.OrthographicSize = Screen.Height / 2f;
            rect.LocalPosition = new Vector3(Screen.Size / 2, 0);
            rect.LocalScale = new Vector3(Screen.Width / size.X);
            return;
        }

        if (camera.SceneObject != SceneObject)
            rect.SetPose(camera.Transform.Position + camera.Transform.Forward * PlaneDistance, camera.Transform.Rotation);

        rect.LocalScale = new Vector3(camera.OrthographicSize * 2 / size.Y);
    }

    partial void OnModeChanged() => Fit();
    partial void OnCameraChanged() => Fit();

    private Camera AddCamera()
    {
        var camera = AddComponent<Camera>();
        camera.Orthographic = true;
        camera.NearClip = -1000;
        camera.FarClip = 1000;
        camera.Clear = CameraClear.Depth;
        camera.CullingMask = 1 << Layer;
        camera.DrawsShadows = false;
        return camera;
    }
}
