using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>The piece of land behind home, on which the player's animal and those of his team stand: <c>&lt;HomeStage land="@HomeMeadow" items="{Places}"/&gt;</c>.</summary>
/// <remarks>Each element inside has a place there, and lies where that is seen.</remarks>
public sealed partial class HomeStage : UiBehaviour, IPreviewWorld
{
    [Dependency] private static partial Screen Screen { get; }

    /// <summary>How much of an element's height an animal takes; the rest is for what stands above its head.</summary>
    private const float Headroom = 1.12f;

    private const float StandingHeight = 2.1f;
    private const float HalfWidth = 0.95f;

    /// <summary>Far from everything that other cameras look at.</summary>
    private static readonly Vector3 Place = new(-3000, 0, 0);

    [Field] private SceneObject _land = null!;

    /// <summary>Where the animals stand, the player's own first.</summary>
    [Field] private Vector3[] _standing = [Vector3.Zero];

    private readonly List<StandingPlace> _places = [];
    private Camera[] _cameras = [];
    private float[] _depths = [];
    private SceneObject? _shown;
    private CanvasView? _view;
    private Vector2 _fitsTo;
    private float _fieldOfView;

    public IPreviewStage GetStage(UiBehaviour preview)
    {
        var place = new StandingPlace(this, preview);
        _places.Add(place);
        return place;
    }

    protected override void OnEnable()
    {
        Land.SetActive(true);
        _view = GetComponentInParent<CanvasView>();
    }

    protected override void OnDisable()
    {
        if (_shown.Exists())
            _shown.SetActive(false);
    }

    protected override void OnDestroy()
    {
        if (_shown.Exists())
            _shown.Destroy();
    }

    /// <summary>Screens learn their depth only once they are shown.</summary>
    protected override void LateUpdate()
    {
        var depth = _view!.GetDepth();
        for (var i = 0; i < _cameras.Length; i++)
            _cameras[i].Depth = depth + _depths[i];

        if (_fitsTo == Screen.Size)
            return;

        _fitsTo = Screen.Size;

        // What is designed for always fits; taller windows see more above and below.
        var share = ScreenScale.SizeOf(Screen).Y / ScreenScale.DesignHeight;
        Eye.FieldOfView = 2 * MathF.Atan(MathF.Tan(_fieldOfView * MathF.PI / 360) * share) * 180 / MathF.PI;
        foreach (var place in _places)
            place.Fits = false;
    }

    private Camera Eye => _cameras[^1];

    /// <summary>What stands on it may need it before the stage itself does.</summary>
    private SceneObject Land
    {
        get
        {
            if (_shown.Exists())
                return _shown;

            _shown = new SceneObject("Home");
            _shown.Transform.Position = Place;
            _land.Instantiate(_shown);
            _cameras = _shown.GetComponentsInChildren<Camera>();
            _depths = [.. _cameras.Select(static camera => camera.Depth)];
            _fieldOfView = Eye.FieldOfView;
            return _shown;
        }
    }

    /// <summary>Where a point of the land lies on the canvas, from its lower left corner.</summary>
    private Vector2 Find(Vector3 point)
    {
        var pixel = Eye.WorldToScreenPoint(point);
        return new Vector2(pixel.X, pixel.Y) / ScreenScale.Of(Screen);
    }

    /// <summary>Where one animal stands, and the element that belongs to it.</summary>
    private sealed class StandingPlace(HomeStage stage, UiBehaviour preview) : IPreviewStage
    {
        private SceneObject? _floor;

        public bool Fits { get; set; }

        public bool HasPicture => false;

        public SceneObject Open()
        {
            if (!_floor.Exists())
                _floor = new SceneObject("Place", stage.Land);

            _floor.SetActive(true);
            return _floor;
        }

        public void Film(float height)
        {
            var index = 0;
            _floor!.Transform.LocalPosition = stage._standing[index];
            var place = _floor.Transform.Position;
            var (feet, head) = (stage.Find(place), stage.Find(place + new Vector3(0, MathF.Max(height, StandingHeight) * Headroom, 0)));
            var side = stage.Find(place + new Vector3(HalfWidth, 0, 0));
            var element = preview.RectTransform;
            (element.AnchorMin, element.AnchorMax, element.Pivot) = (Vector2.Zero, Vector2.Zero, new Vector2(0.5f, 0));
            (element.AnchoredPosition, element.SizeDelta) = (feet, new Vector2((side.X - feet.X) * 2, head.Y - feet.Y));
            Fits = true;
        }

        public void Mark(RectTransform? element, Transform place)
        {
            if (!element.Exists())
                return;

            (element.AnchorMin, element.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            element.AnchoredPosition = stage.Find(place.Position) - preview.RectTransform.AnchoredPosition + new Vector2(preview.RectTransform.Size.X / 2, 0);
        }

        public void Close()
        {
            if (_floor.Exists())
                _floor.SetActive(false);
        }

        public void Destroy()
        {
            stage._places.Remove(this);
            if (_floor.Exists())
                _floor.Destroy();
        }
    }
}
