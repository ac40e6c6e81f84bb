using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Drops;
using Game.Match.Players;
using Game.Match.Visibility;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Screens.Hud;

/// <summary>Lets a player with keys see who stands, and what good things lie, behind his controls: he needs no finger to find them, so they turn translucent.</summary>
public sealed partial class ClearSight : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial DroppableTitles Drops { get; }

    private const float Translucent = 0.25f;
    private const float SecondsToFade = 0.2f;
    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>Around an animal's feet, as shares of the picture.</summary>
    private static readonly Rect Body = new(-0.025f, -0.01f, 0.05f, 0.12f);

    private static readonly Rect Drop = new(-0.03f, -0.03f, 0.06f, 0.08f);

    [Field] private RectTransform[] _controls = [];

    private readonly List<Rect> _bodies = [];
    private CanvasGroup[] _groups = [];
    private bool[] _isInTheWay = [];
    private double _nextLook;

    protected override void Awake()
    {
        _groups = [.. _controls.Select(static control => control.SceneObject.GetOrAddComponent<CanvasGroup>())];
        _isInTheWay = new bool[_controls.Length];
    }

    protected override void Update()
    {
        if (Runtime.Current.Time.Now >= _nextLook)
        {
            _nextLook = Runtime.Current.Time.Now + SecondsBetweenLooks;
            Look();
        }

        var step = Runtime.Current.Time.Delta / SecondsToFade;
        for (var i = 0; i < _groups.Length; i++)
        {
            var alpha = Math.Clamp(_groups[i].Alpha + (_isInTheWay[i] ? -step : step), Translucent, 1);
            if (alpha != _groups[i].Alpha)
                _groups[i].Alpha = alpha;
        }
    }

    private void Look()
    {
        _bodies.Clear();
        if (Input.IsMouseUsed && Camera.Main is var camera && camera.Exists())
            FindBodies(camera);

        for (var i = 0; i < _controls.Length; i++)
            _isInTheWay[i] = _bodies.Count > 0 && IsInTheWay(AreaOf(_controls[i]));
    }

    private bool IsInTheWay(Rect control)
    {
        foreach (var body in _bodies)
        {
            if (control.Overlaps(body))
                return true;
        }

        return false;
    }

    /// <summary>Whoever hides is not betrayed.</summary>
    private void FindBodies(Camera camera)
    {
        if (MainPlayer is not { Behaviour: var own, VisibilityHolder.Behaviour: var eyes } || !own.Exists() || !eyes.Exists())
            return;

        foreach (var other in MainPlayer.SpawnedPlayers)
        {
            if (other.Exists() && other.ActiveSelf && other != own.SceneObject && IsInPicture(other, out var feet)
                && other.GetComponent<VisibilityController>() is { } body && body.IsVisibleBy(eyes) != VisibilityStatus.Invisible)
                _bodies.Add(new Rect(feet + Body.Min, Body.Size));
        }

        foreach (var drop in Drops.Useful)
        {
            if (IsInPicture(drop.SceneObject, out var place))
                _bodies.Add(new Rect(place + Drop.Min, Drop.Size));
        }

        bool IsInPicture(SceneObject something, out Vector2 place)
        {
            var seen = camera.WorldToViewportPoint(something.Transform.Position);
            place = seen.AsVector2();
            return seen is { X: > 0 and < 1, Y: > -0.1f and < 1, Z: > 0 };
        }
    }

    private static Rect AreaOf(RectTransform control)
    {
        var camera = control.GetComponentInParent<Canvas>()!.Camera!;
        var (low, high) = (ToPicture(control.Rect.Min), ToPicture(control.Rect.Max));
        return Rect.FromMinMax(low, high);

        Vector2 ToPicture(Vector2 corner) => camera.WorldToViewportPoint(control.TransformPoint(corner.AsVector3())).AsVector2();
    }
}
