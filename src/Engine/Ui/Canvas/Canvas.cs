using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws the graphics below its element, in the order of the tree, through a camera of its own.</summary>
public sealed partial class Canvas : Renderer, IShapeObserver
{
    /// <summary>The layer of canvas elements, unless they are given another one.</summary>
    public const int UiLayer = 5;

    [Field] private CanvasMode _mode;
    [Field] private Camera? _camera;
    [Field] private float _planeDistance = 100;

    public CanvasMode Mode
    {
        get => _mode;
        set
        {
            _mode = value;
            Fit();
        }
    }

    /// <summary>The camera that draws the canvas; one on the same object unless set.</summary>
    public Camera? Camera
    {
        get => _camera.Exists() ? _camera : null;
        set
        {
            _camera = value;
            Fit();
        }
    }

    /// <summary>How far in front of a camera elsewhere the canvas stands.</summary>
    public float PlaneDistance
    {
        get => _planeDistance;
        set => _planeDistance = value;
    }

    public RectTransform RectTransform => Transform is RectTransform rect ? rect : SceneObject.AddComponent<RectTransform>();

    /// <summary>False for a canvas inside another one, which draws its elements too.</summary>
    public bool IsRoot => !Transform.Parent.Exists() || !Transform.Parent.GetComponentInParent<Canvas>(includeInactive: true).Exists();

    /// <summary>Screen pixels for each unit of the canvas.</summary>
    public float ScaleFactor => ScreenScale.Of(Runtime.Current.Get<Screen>());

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
        if (!_camera.Exists() && Mode != CanvasMode.World && IsRoot)
            _camera = TryGetComponent<Camera>(out var own) ? own : AddCamera();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Runtime.Current.Get<CanvasSystem>().Add(this);
        ElementsChanged();
        Fit();
    }

    protected override void OnDisable()
    {
        Runtime.Current.Get<CanvasSystem>().Remove(this);
        RectTransform.TellCanvas();
        base.OnDisable();
    }

    /// <summary>Takes the size and the place that the mode and the screen ask for.</summary>
    internal void Fit()
    {
        if (Mode == CanvasMode.World || !IsActiveAndEnabled || !IsRoot || !_camera.Exists())
            return;

        var camera = _camera;
        var screen = Runtime.Current.Get<Screen>();
        var size = ScreenScale.SizeOf(screen);
        var rect = RectTransform;
        rect.SizeDelta = size;
        if (Mode == CanvasMode.Pixels)
        {
            camera.OrthographicSize = screen.Height / 2f;
            rect.LocalPosition = new Vector3(screen.Size / 2, 0);
            rect.LocalScale = new Vector3(screen.Width / size.X);
            return;
        }

        if (camera.SceneObject != SceneObject)
            rect.SetPose(camera.Transform.Position + camera.Transform.Forward * PlaneDistance, camera.Transform.Rotation);

        rect.LocalScale = new Vector3(camera.OrthographicSize * 2 / size.Y);
    }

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
