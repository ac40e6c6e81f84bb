using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Arena;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>A piece of the world behind a screen, on which its elements find their places.</summary>
public abstract partial class LandView : UiBehaviour, IArrives
{
    [Dependency] private static partial Screen Screen { get; }

    [Field] private SceneObject _land = null!;

    /// <summary>Slow machines need that long for the ground, and nobody waits longer for the last flower.</summary>
    private const double LongestWait = 12;

    private Camera[] _cameras = [];
    private float[] _depths = [];
    private SceneObject? _shown;
    private Clearing[] _clearings = [];
    private CanvasView? _view;
    private Vector2 _fitsTo;
    private float _fieldOfView;

    /// <summary>The land is there with everything on it; before that, only its sky shows.</summary>
    public virtual bool IsWhole => Land.Exists() && Array.TrueForAll(_clearings, static clearing => clearing.IsReady);

    public virtual bool HasArrived => IsWhole;

    /// <summary>What stands there may need the land before the element itself does.</summary>
    protected SceneObject Land
    {
        get
        {
            if (_shown.Exists())
                return _shown;

            _shown = Runtime.Current.Scenes.MakeIn(SceneObject.Scene, () => new SceneObject(GetType().Name));
            _shown.Transform.Position = Place;
            _land.Instantiate(_shown);

            // Who stands there is as far from everywhere else as the land is.
            _shown.AddComponent<AudioListener>();
            _cameras = _shown.GetComponentsInChildren<Camera>();
            _depths = [.. _cameras.Select(static camera => camera.Depth)];
            _fieldOfView = Eye.FieldOfView;
            _clearings = _shown.GetComponentsInChildren<Clearing>();
            return _shown;
        }
    }

    /// <summary>Far from everything that other cameras look at.</summary>
    protected abstract Vector3 Place { get; }

    /// <summary>Something lies on top of the screen.</summary>
    protected bool IsCovered => _view.Exists() && _view.Controller is { } screen && screen.GetTopMostViewController() != screen;

    protected Camera Eye => _cameras[^1];

    /// <summary>Ends when all of the land shows, unless that takes too long.</summary>
    public async Task WhenWhole()
    {
        var time = Runtime.Current.Time;
        var end = time.UnscaledNow + LongestWait;
        await GameTask.Until(() => !this.Exists() || IsWhole || time.UnscaledNow > end);
        await GameTask.NextFrame();
    }

    /// <summary>Puts elements where their places are seen now.</summary>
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
        // Screens learn their depth only once they are shown.
        var depth = _view.Exists() ? _view.GetDepth() : 0;
        for (var i = 0; i < _cameras.Length; i++)
            _cameras[i].Depth = depth + _depths[i];

        // Nobody sees how the land is made.
        Eye.Enabled = IsWhole;

        if (_fitsTo == Screen.Size)
            return;

        _fitsTo = Screen.Size;

        // What is designed for always fits; taller windows see more above and below.
        var share = ScreenScale.SizeOf(Screen).Y / ScreenScale.DesignHeight;
        Eye.FieldOfView = 2 * MathF.Atan(MathF.Tan(_fieldOfView * MathF.PI / 360) * share) * 180 / MathF.PI;
        Arrange();
    }

    /// <summary>Where a point of the land lies on the canvas, from its lower left corner.</summary>
    protected Vector2 Find(Vector3 point)
    {
        var pixel = Eye.WorldToScreenPoint(point);
        return new Vector2(pixel.X, pixel.Y) / ScreenScale.Of(Screen);
    }
}
