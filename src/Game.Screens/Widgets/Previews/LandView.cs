using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Arena;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>A landscape behind a screen, whose elements are placed over points of it.</summary>
public abstract partial class LandView : UiBehaviour, IArrives
{
    [Dependency] private static partial Screen Screen { get; }

    [Field] private SceneObject _land = null!;

    /// <summary>Seconds after which the screen shows, even if parts of the landscape are missing. Slow machines need that long for the ground.</summary>
    private const double LongestWait = 12;

    private Camera[] _cameras = [];
    private float[] _depths = [];
    private SceneObject? _shown;
    private Clearing[] _clearings = [];
    private CanvasView? _view;
    private Vector2 _fitsTo;
    private float _fieldOfView;

    /// <summary>Whether the landscape is complete. Before that, only its sky shows.</summary>
    public virtual bool IsWhole => Land.Exists() && Array.TrueForAll(_clearings, static clearing => clearing.IsReady);

    public virtual bool HasArrived => IsWhole;

    /// <summary>The landscape, which is created with the first access: models on it may need it before this element is enabled.</summary>
    protected SceneObject Land
    {
        get
        {
            if (_shown.Exists())
                return _shown;

            _shown = Runtime.Current.Scenes.MakeIn(SceneObject.Scene, () => new SceneObject(GetType().Name));
            _shown.Transform.Position = Place;
            _land.Instantiate(_shown);

            // The listener moves along, since the landscape is far away from all other sounds.
            _shown.AddComponent<AudioListener>();
            _cameras = _shown.GetComponentsInChildren<Camera>();
            _depths = [.. _cameras.Select(static camera => camera.Depth)];
            _fieldOfView = Eye.FieldOfView;
            _clearings = _shown.GetComponentsInChildren<Clearing>();
            return _shown;
        }
    }

    /// <summary>The landscape's position, far from everything that other cameras see.</summary>
    protected abstract Vector3 Place { get; }

    protected bool IsCovered => _view.Exists() && _view.IsCovered;

    protected Camera Eye => _cameras[^1];

    /// <summary>Completes when the landscape is complete, or after <see cref="LongestWait"/> seconds.</summary>
    public async Task WhenWhole()
    {
        var time = Runtime.Current.Time;
        var end = time.UnscaledNow + LongestWait;
        await GameTask.Until(() => !this.Exists() || IsWhole || time.UnscaledNow > end);
        await GameTask.NextFrame();
    }

    /// <summary>Moves the elements to where their points in the landscape are visible.</summary>
    protected abstract void Arrange();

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
        // The screen's camera depth is known only once it shows.
        var depth = _view.Exists() ? _view.GetDepth() : 0;
        for (var i = 0; i < _cameras.Length; i++)
            _cameras[i].Depth = depth + _depths[i];

        // Hides the landscape while it is being created.
        Eye.Enabled = IsWhole;

        if (_fitsTo == Screen.Size)
            return;

        _fitsTo = Screen.Size;

        // The designed width always fits, and taller windows show more above and below.
        var share = ScreenScale.SizeOf(Screen).Y / ScreenScale.DesignHeight;
        Eye.FieldOfView = 2 * MathF.Atan(MathF.Tan(_fieldOfView * MathF.PI / 360) * share) * 180 / MathF.PI;
        Arrange();
    }

    /// <summary>Returns the position of a point of the landscape on the canvas, from its lower left corner.</summary>
    protected Vector2 Find(Vector3 point)
    {
        var pixel = Eye.WorldToScreenPoint(point);
        return new Vector2(pixel.X, pixel.Y) / ScreenScale.Of(Screen);
    }
}
