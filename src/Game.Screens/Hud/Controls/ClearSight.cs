using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Visibility;
using Game.Match.WorldHud;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Screens.Hud;

/// <summary>
/// Makes controls, counters and news translucent while an animal is behind them, and controls also while a useful item is. Their signs and
/// numbers fade less than their backdrops.
/// </summary>
public sealed partial class ClearSight : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial DroppableTitles Drops { get; }
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>Opacity of backdrops.</summary>
    private const float BackdropOpacity = 0.15f;

    /// <summary>Opacity of the backdrops of controls on a touch screen, where the player has to find them.</summary>
    private const float TouchedBackdropOpacity = 0.4f;

    /// <summary>Opacity of elements without a backdrop, which fade as a whole and have to stay legible.</summary>
    private const float WholeElementOpacity = 0.4f;

    private const float SecondsToFade = 0.2f;
    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>
    /// Prevents flickering while an animal runs along an edge: a translucent element stays so for this time, and within this additional distance.
    /// </summary>
    private const float SecondsOfCalm = 0.5f, ClearMargin = 0.02f;

    /// <summary>An element that covers a larger share of the picture was opened by the player, such as the map, and does not fade.</summary>
    private const float LargestCover = 0.1f;

    /// <summary>The area of an animal relative to its feet, as shares of the picture.</summary>
    private static readonly Rect AnimalArea = new(-0.04f, -0.03f, 0.08f, 0.19f);

    /// <summary>The smaller area that titles on the ground must not cover. They may touch ears and tails.</summary>
    private static readonly Rect UncoveredArea = new(-0.025f, -0.01f, 0.05f, 0.12f);

    private static readonly Rect ItemArea = new(-0.03f, -0.03f, 0.06f, 0.08f);

    [Field] private RectTransform[] _controls = [];
    [Field] private RectTransform[] _counters = [];

    /// <summary>The kill feed, whose lines are added during the match.</summary>
    [Field] private RectTransform _feed = null!;

    private readonly List<Rect> _bodies = [];
    private readonly List<Rect> _drops = [];
    private readonly List<Veil> _veils = [];
    private int _lines;
    private double _nextLook;

    protected override void Awake()
    {
        foreach (var control in _controls)
            _veils.Add(new Veil(control, control, IsControl: true));
        foreach (var counter in _counters)
            _veils.Add(new Veil(counter, counter));
    }

    protected override void Update()
    {
        var now = Runtime.Current.Time.Now;
        if (now >= _nextLook)
        {
            _nextLook = now + SecondsBetweenLooks;
            Look(now + SecondsOfCalm);
        }

        var step = Runtime.Current.Time.Delta / SecondsToFade;
        foreach (var veil in _veils)
        {
            var least = veil.Backdrops.Length == 0 ? WholeElementOpacity : Input.IsTouchUsed && veil.IsControl ? TouchedBackdropOpacity : BackdropOpacity;
            var wanted = now >= veil.ClearUntil ? 1 : least;
            if (veil.Opacity != wanted)
                veil.Show(veil.Opacity + Math.Clamp(wanted - veil.Opacity, -step, step));
        }
    }

    protected override void OnDisable() => Cover.Opponents.Clear();

    private void Look(double clearUntil)
    {
        for (; _lines < _feed.ChildCount; _lines++)
        {
            var line = _feed.GetChild(_lines).GetComponent<FeedItem>()!;
            _veils.Add(new Veil(line.RectTransform, (RectTransform)line.Group.Transform));
        }

        Cover.Opponents.Clear();
        _bodies.Clear();
        _drops.Clear();
        if (Camera.Main is var camera && camera.Exists())
            FindBodies(camera);

        if (_bodies.Count + _drops.Count == 0)
            return;

        foreach (var veil in _veils)
        {
            var area = AreaOf(veil.Area);
            if (area.Width * area.Height >= LargestCover)
                continue;

            area = veil.Opacity < 1 ? area.Expand(ClearMargin) : area;
            if (PictureCover.IsAny(_bodies, area) || (veil.IsControl && PictureCover.IsAny(_drops, area)))
                veil.ClearUntil = clearUntil;
        }
    }

    /// <summary>
    /// Finds visible animals and items. Hidden animals are left out, since a fading control would reveal them, and dead ones as well.
    /// </summary>
    private void FindBodies(Camera camera)
    {
        if (MainPlayer is not { Behaviour: var own, VisibilityHolder.Behaviour: var eyes } || !own.Exists() || !eyes.Exists())
            return;

        foreach (var other in MainPlayer.SpawnedPlayers)
        {
            if (!other.Exists() || !other.ActiveSelf || other == own.SceneObject || !IsInPicture(other, out var feet)
                || other.GetComponent<VisibilityController>() is not { } body || body.IsVisibleBy(eyes) == VisibilityStatus.Invisible
                || other.GetComponent<HealthController>() is not { } health || health.IsReallyDead())
                continue;

            _bodies.Add(new Rect(feet + AnimalArea.Min, AnimalArea.Size));
            if (!body.IsSameTeam(eyes) && !health.IsDead())
                Cover.Opponents.Add(new Rect(feet + UncoveredArea.Min, UncoveredArea.Size));
        }

        foreach (var drop in Drops.Useful)
        {
            if (IsInPicture(drop.SceneObject, out var place))
                _drops.Add(new Rect(place + ItemArea.Min, ItemArea.Size));
        }

        bool IsInPicture(SceneObject something, out Vector2 place)
        {
            var seen = camera.WorldToViewportPoint(something.Transform.Position);
            place = seen.AsVector2();
            return seen is { X: > 0 and < 1, Y: > -0.1f and < 1, Z: > 0 };
        }
    }

    private static Rect AreaOf(RectTransform cover)
    {
        var camera = cover.GetComponentInParent<Canvas>()!.Camera!;
        var (low, high) = (ToPicture(cover.Rect.Min), ToPicture(cover.Rect.Max));
        return Rect.FromMinMax(low, high);

        Vector2 ToPicture(Vector2 corner) => camera.WorldToViewportPoint(cover.TransformPoint(corner.AsVector3())).AsVector2();
    }

    /// <summary>A part of the screen that can become translucent.</summary>
    /// <param name="Area">The element whose rectangle counts.</param>
    private sealed record Veil(RectTransform Element, RectTransform Area, bool IsControl = false)
    {
        public Backdrop[] Backdrops { get; } = [.. Element.GetComponentsInChildren<Backdrop>(includeInactive: true)];

        public float Opacity { get; private set; } = 1;
        public double ClearUntil { get; set; }

        public void Show(float opacity)
        {
            Opacity = opacity;
            foreach (var backdrop in Backdrops)
                backdrop.Opacity = opacity;

            if (Backdrops.Length == 0)
                Element.SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = opacity;
        }
    }
}
