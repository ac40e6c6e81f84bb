using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Follows fingers or the mouse outside of UI elements, as over the scene behind a screen.</summary>
public sealed partial class TouchDrag : Behaviour
{
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial Screen Screen { get; }

    /// <summary>Elements with this tag do not block fingers.</summary>
    private const string PassedTag = "DontIgnoreDrag";

    private const int MouseId = -1;
    private const double TapSeconds = 0.2;

    private readonly List<Finger> _fingers = [];
    private readonly List<PointerHit> _hits = [];

    /// <summary>Factor for the distances that fingers move. The result is divided by the screen's DPI.</summary>
    [Field] public float DragFactor { get; set; } = 0.4f;

    /// <summary>Fingers that start in one of these areas are ignored.</summary>
    [Field] public List<RectTransform?> IgnoreRects { get; private set; } = [];

    [Field] public bool MultiTouch { get; set; }

    /// <summary>The largest distance in pixels that a finger may move during a tap.</summary>
    [Field] public float TapTolerance { get; set; } = 0.1f;

    [Field] public float MinimumPressureToFire { get; set; } = 5;

    /// <summary>Raised after a tap, with its position in pixels.</summary>
    [Field] public ObjectEvent<Vector2> TapHappened { get; private set; } = new();

    [Field] public ObjectEvent PressureHappened { get; private set; } = new();

    public bool IsDragging => _fingers.Count > 0;
    public IReadOnlyList<Finger> Fingers => _fingers;

    protected override void Update()
    {
        foreach (ref readonly var touch in Input.Touches)
            Follow(touch.Id, touch.Position, touch.Phase, touch.Pressure);

        if (Input.WasPressed(MouseButton.Left))
            Follow(MouseId, Input.MousePosition, TouchPhase.Began, 0);
        else if (Input.IsHeld(MouseButton.Left))
            Follow(MouseId, Input.MousePosition, TouchPhase.Moved, 0);
        else
            Follow(MouseId, Input.MousePosition, TouchPhase.Ended, 0);
    }

    protected override void OnDisable() => _fingers.Clear();

    private void Follow(int id, Vector2 position, TouchPhase phase, float pressure)
    {
        var finger = _fingers.Find(known => known.TrackId == id);
        if (phase == TouchPhase.Began)
        {
            if (finger != null || (!MultiTouch && _fingers.Count > 0) || IsIgnored(position) || IsOnElement(position, canPass: true))
                return;

            _fingers.Add(finger = new Finger(id, position, Runtime.Current.Time.UnscaledNow));
        }

        if (finger == null)
            return;

        if (phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            _fingers.Remove(finger);
            if (phase == TouchPhase.Ended)
                CheckTap(finger);

            return;
        }

        finger.MoveTo(position, DragFactor / Screen.Dpi, phase == TouchPhase.Moved);
        if (pressure > MinimumPressureToFire && !IsOnElement(position, canPass: false))
            PressureHappened.Invoke();
    }

    private void CheckTap(Finger finger)
    {
        var isShort = Runtime.Current.Time.UnscaledNow - finger.StartTime < TapSeconds;
        if (isShort && Vector2.Distance(finger.LastPosition, finger.StartPosition) < TapTolerance && !IsOnElement(finger.LastPosition, canPass: false))
            TapHappened.Invoke(finger.LastPosition);
    }

    private bool IsIgnored(Vector2 position) => IgnoreRects.Exists(ignored =>
        ignored.Exists() && ignored.SceneObject.ActiveInHierarchy && CanvasPoints.TryFindLocal(ignored, position, out var point) && ignored.Rect.Contains(point));

    private bool IsOnElement(Vector2 position, bool canPass)
    {
        Events.FindAll(position, _hits);
        return _hits.Exists(hit => hit.Layer == Canvas.UiLayer && !(canPass && hit.Tag == PassedTag));
    }
}

/// <summary>A finger that touches the screen.</summary>
public sealed class Finger
{
    internal Finger(int id, Vector2 position, double now) => (TrackId, StartPosition, LastPosition, StartTime) = (id, position, position, now);

    public int TrackId { get; }
    public Vector2 StartPosition { get; }
    public double StartTime { get; }
    public Vector2 LastPosition { get; private set; }

    /// <summary>The movement in this frame, independent of the screen's resolution.</summary>
    public Vector2 InputDelta { get; private set; }

    /// <summary>Whether the finger has moved since it touched the screen.</summary>
    public bool HasMoved { get; private set; }

    internal void MoveTo(Vector2 position, float scale, bool hasMoved)
    {
        (InputDelta, LastPosition) = ((position - LastPosition) * scale, position);
        HasMoved |= hasMoved && InputDelta != Vector2.Zero;
    }
}
