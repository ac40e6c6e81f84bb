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

/// <summary>Lets a player see who stands behind his controls, counters and news, and what good things lie behind the controls: they turn translucent meanwhile, their signs and numbers less than their backdrops.</summary>
public sealed partial class ClearSight : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial DroppableTitles Drops { get; }
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>For backdrops.</summary>
    private const float Sheer = 0.15f;

    /// <summary>For those that fingers have to find.</summary>
    private const float Tangible = 0.4f;

    /// <summary>What has no backdrop fades as a whole, and is still to be read.</summary>
    private const float Legible = 0.4f;

    private const float SecondsToFade = 0.2f;
    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>Whoever runs along an edge shall not make it flicker: what is clear stays so until he is further away.</summary>
    private const float SecondsOfCalm = 0.5f, Calm = 0.02f;

    /// <summary>What takes more of the picture is what the player looks at himself, as the open map.</summary>
    private const float LargestCover = 0.1f;

    /// <summary>An animal from paw to ear, around its feet, as shares of the picture.</summary>
    private static readonly Rect Body = new(-0.04f, -0.03f, 0.08f, 0.19f);

    /// <summary>Titles on the ground may touch ears and tails.</summary>
    private static readonly Rect Trunk = new(-0.025f, -0.01f, 0.05f, 0.12f);

    private static readonly Rect Drop = new(-0.03f, -0.03f, 0.06f, 0.08f);

    [Field] private RectTransform[] _controls = [];
    [Field] private RectTransform[] _counters = [];

    /// <summary>Its lines come and go.</summary>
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

        var (step, hasFingers) = (Runtime.Current.Time.Delta / SecondsToFade, !Input.IsMouseUsed && !Input.IsGamepadUsed);
        foreach (var veil in _veils)
        {
            var least = veil.Backdrops.Length == 0 ? Legible : hasFingers && veil.IsControl ? Tangible : Sheer;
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

            area = veil.Opacity < 1 ? area.Expand(Calm) : area;
            if (PictureCover.IsAny(_bodies, area) || (veil.IsControl && PictureCover.IsAny(_drops, area)))
                veil.ClearUntil = clearUntil;
        }
    }

    /// <summary>Whoever hides is not betrayed. Whoever has fallen is no opponent any more, and lies among the things that he has left.</summary>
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

            _bodies.Add(new Rect(feet + Body.Min, Body.Size));
            if (!body.IsSameTeam(eyes) && !health.IsDead())
                Cover.Opponents.Add(new Rect(feet + Trunk.Min, Trunk.Size));
        }

        foreach (var drop in Drops.Useful)
        {
            if (IsInPicture(drop.SceneObject, out var place))
                _drops.Add(new Rect(place + Drop.Min, Drop.Size));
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

    /// <summary>A part of the screen that can be seen through.</summary>
    /// <param name="Area">What it takes of the picture.</param>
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
