using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>The piece of land behind home, on which the animals of the player's team stand: <c>&lt;HomeStage land="@HomeMeadow" items="{Team.Places}"&gt;</c>.</summary>
/// <remarks>Each element inside has a place there, the first one the first, and lies on the screen where that is seen.</remarks>
public sealed partial class HomeStage : UiBehaviour, IPreviewWorld
{
    [Dependency] private static partial Screen Screen { get; }

    private const float HalfWidth = 0.75f;

    /// <summary>How high an element reaches where nobody stands yet, and above who does.</summary>
    private const float EmptyHeight = 1.4f, Headroom = 1.08f;

    /// <summary>Far from everything that other cameras look at.</summary>
    private static readonly Vector3 Home = new(-3000, 0, 0);

    [Field] private SceneObject _land = null!;

    /// <summary>What all but the player's own animal stand on.</summary>
    [Field] private SceneObject? _stand;

    /// <summary>Where the animals stand, the player's own first.</summary>
    [Field] private Vector3[] _standing = [Vector3.Zero];

    /// <summary>How much larger than in a match they are.</summary>
    [Field] private float _animalSize = 1;

    private readonly List<HomePlace> _places = [];
    private Camera[] _cameras = [];
    private float[] _depths = [];
    private SceneObject? _shown;
    private CanvasView? _view;
    private Vector2 _fitsTo;
    private float _fieldOfView;

    private Camera Eye => _cameras[^1];

    /// <summary>What stands on it may need it before the stage itself does.</summary>
    private SceneObject Land
    {
        get
        {
            if (_shown.Exists())
                return _shown;

            _shown = new SceneObject("Home");
            _shown.Transform.Position = Home;
            _land.Instantiate(_shown);
            _cameras = _shown.GetComponentsInChildren<Camera>();
            _depths = [.. _cameras.Select(static camera => camera.Depth)];
            _fieldOfView = Eye.FieldOfView;
            return _shown;
        }
    }

    /// <summary>Gives an element its place; the same one from then on.</summary>
    public IPreviewStage GetStage(UiBehaviour preview)
    {
        var element = preview.RectTransform;
        while (element.Parent is RectTransform above && above != Transform)
            element = above;

        var place = new HomePlace(this, element, _places.Count);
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

    protected override void LateUpdate()
    {
        foreach (var place in _places)
            place.ShowStand();

        // Screens learn their depth only once they are shown.
        var depth = _view.Exists() ? _view.GetDepth() : 0;
        for (var i = 0; i < _cameras.Length; i++)
            _cameras[i].Depth = depth + _depths[i];

        if (_fitsTo == Screen.Size)
            return;

        _fitsTo = Screen.Size;

        // What is designed for always fits; taller windows see more above and below.
        var share = ScreenScale.SizeOf(Screen).Y / ScreenScale.DesignHeight;
        Eye.FieldOfView = 2 * MathF.Atan(MathF.Tan(_fieldOfView * MathF.PI / 360) * share) * 180 / MathF.PI;
        foreach (var place in _places)
            place.Arrange();
    }

    /// <summary>Where a point of the land lies on the canvas, from its lower left corner.</summary>
    private Vector2 Find(Vector3 point)
    {
        var pixel = Eye.WorldToScreenPoint(point);
        return new Vector2(pixel.X, pixel.Y) / ScreenScale.Of(Screen);
    }

    /// <summary>Where one animal stands, and the element that belongs to it.</summary>
    private sealed class HomePlace(HomeStage stage, RectTransform element, int index) : IPreviewStage
    {
        private SceneObject? _floor;
        private SceneObject? _stump;
        private float _height = EmptyHeight;

        public bool Fits => true;

        public bool HasPicture => false;

        public SceneObject Open()
        {
            if (!_floor.Exists())
            {
                _floor = new SceneObject("Place", stage.Land);
                (_floor.Transform.LocalPosition, _floor.Transform.LocalScale) = (stage._standing[index], new Vector3(stage._animalSize));
                Arrange();
            }

            _floor.SetActive(true);
            return _floor;
        }

        /// <summary>There is one as long as there is the element, whether somebody stands on it or not.</summary>
        public void ShowStand()
        {
            var isThere = element.SceneObject.ActiveInHierarchy;
            if (!_stump.Exists() && isThere && index > 0 && stage._stand.Exists())
            {
                _stump = stage._stand.Instantiate(stage.Land);
                _stump.Transform.LocalPosition = stage._standing[index] with { Y = 0 };
                Arrange();
            }

            if (_stump.Exists() && _stump.ActiveSelf != isThere)
                _stump.SetActive(isThere);
        }

        /// <summary>Puts the element where the place is seen.</summary>
        public void Arrange()
        {
            var place = stage.Land.Transform.Position + stage._standing[index];
            var (feet, side, head) = (stage.Find(place), stage.Find(place + new Vector3(HalfWidth * stage._animalSize, 0, 0)), stage.Find(place + new Vector3(0, _height * stage._animalSize, 0)));
            (element.AnchorMin, element.AnchorMax, element.Pivot) = (Vector2.Zero, Vector2.Zero, new Vector2(0.5f, 0));
            (element.AnchoredPosition, element.SizeDelta) = (feet, new Vector2((side.X - feet.X) * 2, head.Y - feet.Y));
        }

        public void Film(float height)
        {
            _height = height * Headroom;
            Arrange();
        }

        public void Mark(RectTransform? part, Transform place)
        {
            if (!part.Exists())
                return;

            (part.AnchorMin, part.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            part.AnchoredPosition = stage.Find(place.Position) - element.AnchoredPosition + new Vector2(element.SizeDelta.X / 2, 0);
        }

        public void Close()
        {
            _height = EmptyHeight;
            if (_floor.Exists())
                _floor.SetActive(false);
        }

        public void Destroy()
        {
            if (_floor.Exists())
                _floor.Destroy();
            if (_stump.Exists())
                _stump.Destroy();
        }
    }
}
